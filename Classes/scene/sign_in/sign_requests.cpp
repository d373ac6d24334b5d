/*
 * Sends sign-in requests one at a time and tells each caller whether the server confirmed. first_
 * is the request in hand and awaited_ the command whose reply it needs; finishFirst() ends it and
 * starts the next. While an earlier claim on a calendar day is still noted, the state is fetched
 * first to learn whether that was paid. dropFailed() looks at what Net still awaits, because some
 * failures raise no event.
 */
#include "Classes/scene/sign_in/sign_requests.h"

#include <deque>

#include "logic/logic.h"
#include "net/net.h"

namespace sign_requests {
namespace {

class Queue : public CSingleton<Queue> {
 public:
  struct Request {
    std::function<void()> start;
    std::function<void(bool)> finish;
    std::optional<Claim> claim;
  };

  Queue() {
    listen(Command::submitSignIn, [this] { finishFirst(true); });
    listen(Command::signInState, [this] { startOnceTold(); });
    listen(Event::signedIn, [this] { dropFailed(); });
  }

  bool isAnyOut() {
    dropFailed();
    return first_.has_value();
  }

  void add(Request request) {
    dropFailed();
    waiting_.push_back(std::move(request));
    startNext();
  }

 private:
  void listen(int event, std::function<void()> handler) {
    Logic::getInstance()->addEventListener(event, 0, "", this,
                                           [handler = std::move(handler)](int, int, int, const std::string&) {
                                             handler();
                                             return 0;
                                           });
  }

  // A refusal raises an event, but an unreadable reply and the end of a session raise none.
  void dropFailed() {
    while (first_ && !Net::getInstanse()->awaits(awaited_)) finishFirst(false);
  }

  void startNext() {
    if (first_ || waiting_.empty()) return;
    first_ = std::move(waiting_.front());
    waiting_.pop_front();
    if (!claims::isNoted(logic(), Claim::calendarDay)) return start();
    awaited_ = Command::signInState;
    // Set up before the state is asked for, so that it is watching when the reply comes.
    if (first_->claim) noted_.emplace(logic(), *first_->claim);
    logic().nt_getSignInfo(false);
  }

  // The claim that was noted may have been the same one.
  void startOnceTold() {
    if (!first_ || awaited_ != Command::signInState) return;
    const bool isPaid = noted_ && noted_->sawPayment();
    noted_.reset();
    // After a payment this reward may have come already, and a claim still noted is unsettled; in
    // both cases the caller hears false and nothing is sent.
    isPaid || claims::isNoted(logic(), Claim::calendarDay) ? finishFirst(false) : start();
  }

  void start() {
    awaited_ = Command::submitSignIn;
    if (first_->claim) claims::note(logic(), *first_->claim);
    first_->start();
    // If the command isn't awaited after start(), nothing is on its way, so the note must not hold
    // up the next request.
    if (!Net::getInstanse()->awaits(awaited_)) claims::forget(logic(), Claim::calendarDay);
  }

  void finishFirst(bool isConfirmed) {
    // first_ is emptied before the callback, so that a request or a check made inside it doesn't
    // find the ended one.
    if (const auto ended = std::exchange(first_, std::nullopt)) ended->finish(isConfirmed);
    startNext();
  }

  std::optional<Request> first_;  // it is on its way, or waits for the state
  int awaited_ = 0;               // the command of that
  std::optional<claims::Watch> noted_;
  std::deque<Request> waiting_;
};

}  // namespace

void send(std::function<void()> start, std::function<void(bool)> finish, std::optional<Claim> claim) {
  Queue::getInstance()->add({std::move(start), std::move(finish), std::move(claim)});
}

bool isAnyOut() { return Queue::getInstance()->isAnyOut(); }

}  // namespace sign_requests
