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
  };

  Queue() {
    listen(Command::submitSignIn, [this] { finishFirst(true); });
    listen(Event::signedIn, [this] { dropFailed(); });
  }

  bool isAnyOut() {
    dropFailed();
    return finishOut_ != nullptr;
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
    while (finishOut_ && !Net::getInstanse()->awaits(Command::submitSignIn)) finishFirst(false);
  }

  void startNext() {
    if (finishOut_ || waiting_.empty()) return;
    Request next = std::move(waiting_.front());
    waiting_.pop_front();
    finishOut_ = std::move(next.finish);
    next.start();
  }

  void finishFirst(bool isConfirmed) {
    if (const auto finish = std::exchange(finishOut_, nullptr)) finish(isConfirmed);
    startNext();
  }

  std::function<void(bool)> finishOut_;  // of the request that is on its way
  std::deque<Request> waiting_;
};

}  // namespace

void send(std::function<void()> start, std::function<void(bool)> finish) {
  Queue::getInstance()->add({std::move(start), std::move(finish)});
}

bool isAnyOut() { return Queue::getInstance()->isAnyOut(); }

}  // namespace sign_requests
