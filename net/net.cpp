/*
 * Queues requests on the engine thread and lets the first one travel on a thread of its own.
 * send() puts a request in its place; startFirst() gives the front one to a thread, where ask()
 * posts the envelope and read() unpacks the answer, and the resulting message goes back to
 * complete() on the engine thread. There it is dispatched, the request leaves the queue and the
 * next one starts. Unless forget() empties the queue, a request thus stays in front until
 * complete() has run, even when cancelled. Both threads hold the same request, so its cancelled
 * flag is atomic.
 */
#include "net/net.h"

#include <rapidjson/document.h>
#include <zlib.h>

#include <algorithm>
#include <optional>
#include <ranges>
#include <string_view>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/background_work.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "framework/launch_switches.h"
#include "framework/main_handler.h"
#include "framework/message_dispatcher.h"
#include "framework/names/commands.h"
#include "logic/screen_hooks.h"
#include "net/command_table.h"
#include "net/net_settings.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"

namespace {

constexpr int kNoReply = -400;

// Unpacks what a server sent, zlib or gzip; nothing when that is damaged or too long.
std::optional<std::string> unzip(const std::string& packed) {
  constexpr size_t kTooLong = 524288;
  // Adding 32 makes zlib tell from the header which of the two formats it has.
  constexpr int kAnyHeader = 32 + MAX_WBITS;
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = static_cast<uInt>(packed.size());
  if (inflateInit2(&stream, kAnyHeader) != Z_OK) return std::nullopt;
  std::string text;
  int state = Z_OK;
  // Input that is cut ends the loop too: inflate() can't go on and returns Z_BUF_ERROR, so the
  // text is refused below. The size is checked between pieces, so at most 4095 bytes beyond the
  // limit are gathered.
  while (state == Z_OK && text.size() < kTooLong) {
    char piece[4096];
    stream.next_out = reinterpret_cast<Bytef*>(piece);
    stream.avail_out = sizeof piece;
    state = inflate(&stream, Z_NO_FLUSH);
    text.append(piece, sizeof piece - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END || text.size() >= kTooLong) return std::nullopt;
  return text;
}

}  // namespace

// Never destroyed: requests may be on their way when the process ends.
Net* Net::getInstanse() {
  static Net& instance = *new Net;
  return &instance;
}

std::string Net::getUrl(int cmd) { return commandUrl(cmd); }

void Net::send(ProtoBase* request, std::function<void(int)> callback, bool showWaiting) {
  send(request, std::move(callback), {}, showWaiting);
}

void Net::send(ProtoBase* request, std::function<void(int)> callback, std::function<void()> waitFunction,
               bool showWaiting) {
  send(request->getCmd(), request->toString(), request->getTag(), std::move(callback),
       std::move(waitFunction), showWaiting, request->getPrority());
}

void Net::send(int cmd, std::string envelope, int tag, std::function<void(int)> callback,
               std::function<void()> waitFunction, bool showWaiting, NET_PRORITY prority) {
  clock_ = static_cast<double>(engine::wallSeconds());
  const Request request(
      new NetSend{cmd, tag, prority, std::move(envelope), std::move(callback), showWaiting});
  if (showWaiting) {
    ++waiting_;
    this->showWaiting(std::move(waitFunction));
  }

  // Behind the requests of the same or a higher priority at the front of the queue, but never before
  // the one that is on its way, nor before what is kept.
  auto place = queue_.end();
  if (queue_.size() >= 2) {
    place = std::find_if(queue_.begin(), queue_.end(),
                         [&](const Request& queued) { return queued->prority < prority; });
    // Starting at the second place keeps the front one where it is. With priorities 2, 2, 0 queued
    // and none kept, a new 1 goes to index 2; with 0, 0 queued, a new 3 would get index 0 and is
    // moved to 1.
    place = std::max(place, std::find_if(queue_.begin() + 1, queue_.end(),
                                         [](const Request& queued) { return !queued->isKept; }));
  }
  queue_.insert(place, request);
  // Only a request that found the queue empty starts here; the others are started by complete().
  if (queue_.size() == 1) startFirst();
}

bool Net::awaits(int cmd) const {
  return std::ranges::any_of(
      queue_, [cmd](const Request& queued) { return queued->cmd == cmd && !queued->cancelled; });
}

bool Net::awaitsNewer(int cmd) const {
  // While a reply is handled, its request is still in front, so that one is left out. The
  // cancelled flag needs no look, as only the front request ever gets it.
  return std::ranges::any_of(queue_ | std::views::drop(1),
                             [cmd](const Request& queued) { return queued->cmd == cmd; });
}

void Net::showWaiting(std::function<void()> waitFunction) {
  screenHooks().startIndicator(std::move(waitFunction));
}

void Net::startFirst() {
  if (queue_.empty()) return;
  Request request = queue_.front();
  const NetSettings& settings = netSettings();
  const auto& [host, port] = LaunchSwitches::isEn() ? settings.serverEn : settings.server;
  const std::string url = engine::fillText(getUrl(request->cmd), {host + ":" + std::to_string(port)});
  // The thread's function has already taken the local request when the constructor throws, so the
  // handler below fetches it from the queue again.
  try {
    std::thread([request = std::move(request), url, timeout = settings.timeout,
                 work = engine::BackgroundWork()]() mutable {
      std::shared_ptr<Message> message = ask(*request, url, timeout);
      // Moved, not copied: the engine thread must drop the last reference, since callbacks may hold what
      // only it may destroy.
      engine::post([request = std::move(request), message = std::move(message)] {
        // Called for a null message as well, since the queue would stand still otherwise.
        getInstanse()->complete(request, message.get());
      });
    }).detach();
  } catch (const std::system_error&) {
    // The phone has no thread to spare. That counts as a server that does not answer.
    engine::post([request = queue_.front()] {
      // The temporary message lives until complete() has returned.
      getInstanse()->complete(request, MainHandler::obtainMessage(request->cmd, kNoReply, 0, nullptr).get());
    });
  }
}

std::unique_ptr<Message> Net::ask(const NetSend& request, const std::string& url, int timeout) {
  if (request.cancelled) return nullptr;
  engine::log(engine::fillText("Net::send cmd = %d tag = %d", {request.cmd, request.tag}));
  const pelora::http::response response = pelora::http::post(url, pelora::base64Encode(request.envelope),
                                                             pelora::http::options{.timeout = timeout});
  // The engine thread may have cancelled the request while the post was blocking this one.
  if (request.cancelled) return nullptr;
  if (response.status == 200 && !response.body.empty()) return read(request, response.body);
  engine::log("Net::recv error empty");
  return MainHandler::obtainMessage(request.cmd, kNoReply, 0, nullptr);
}

std::unique_ptr<Message> Net::read(const NetSend& request, const std::string& answer) {
  const std::string packed = pelora::base64Decode(answer);
  const std::optional<std::string> text = unzip(packed);
  if (!text) {
    constexpr size_t kEnoughToSee = 1000;
    const std::string_view start = std::string_view(packed).substr(0, kEnoughToSee);
    engine::log(engine::fillText("Net::recv unzip fail %s", {start}));
    return nullptr;
  }
  rapidjson::Document reply;
  const int parseError = parseJsonText(*text, reply);
  if (parseError != 0 || !reply.IsObject()) {
    engine::log(engine::fillText("Net::recv ParseError %d\n", {parseError}));
    return nullptr;
  }

  int cmd = 0, error = -1;
  Serialization::getJsonValue(reply, TAG_cmd, cmd);
  Serialization::getJsonValue(reply, TAG_error, error);
  if (!isKnownCommand(cmd) && !isSessionError(cmd))
    engine::log(engine::LogLevel::warning, "game",
                engine::fillText("Reply to %d with an unknown command, %d", {request.cmd, cmd}));
  engine::Held<ModelBase> record;
  // A refusal or a session error gives a message without a record, so receivers must look at the
  // code first.
  if (error == 0 && !isSessionError(cmd)) record = parseProto(cmd, reply);
  auto message = MainHandler::obtainMessage(cmd, error, 0, record.get());
  // Only an answer that could be read gets the callback; the messages with kNoReply are made
  // without it.
  message->callback = request.callback;
  return message;
}

// The message comes first, so that the game has handled a reply before the next request starts; and
// none comes after a clean(), however late the reply was.
void Net::complete(const Request& request, Message* message) {
  // What a handler sends from here only joins the queue, because the handled request still stands
  // in front. isKept may be a plain bool, as it is read and written on the engine thread alone.
  if (message && !request->cancelled && !request->isKept)
    MessageDispatcher::getInstance()->dispatchMessage(message);
  // A forgotten request must not go on: it would take away a newer one's place and count waiting_
  // down below zero.
  if (queue_.empty() || queue_.front() != request) return;  // forgotten
  stopWaiting(*request);
  queue_.pop_front();
  startFirst();
}

void Net::stopWaiting(const NetSend& request) {
  if (request.showWaiting && --waiting_ == 0) screenHooks().cancelIndicator();
}

void Net::clean() {
  if (queue_.empty()) return;
  // The front one is only marked, since its thread is still at work; complete() removes it later
  // and stops its indicator then.
  if (!queue_.front()->isKept) queue_.front()->cancelled = true;
  const auto rest = std::stable_partition(queue_.begin() + 1, queue_.end(),
                                          [](const Request& queued) { return queued->isKept; });
  // Copied out first, so that the queue is already in its final state when the indicator is
  // cancelled.
  const std::vector<Request> ended(rest, queue_.end());
  queue_.erase(rest, queue_.end());
  for (const Request& request : ended) stopWaiting(*request);
}

void Net::keepQueued() {
  for (const Request& request : queue_) request->isKept = true;
}

void Net::forget() {
  // The late answer of this request then gives no message, and complete() no longer finds it in
  // front.
  if (!queue_.empty()) queue_.front()->cancelled = true;
  queue_.clear();
  waiting_ = 0;
  clock_ = 0;
}

void Net::update(float dt) {
  const double now = static_cast<double>(engine::wallSeconds());
  // From 1000 with a dt of 0.5, a device clock at 1031 is taken over, while one at 1030 or 990
  // gives 1000.5. A device clock that was set back is thus not followed until the next send().
  clock_ = now > clock_ + 30 ? now : clock_ + dt;
}
