#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "net/proto_base.h"

struct Message;

// The way to the game server: one queue, of which one request at a time is on its way. Replies come
// back as messages (framework/main_handler.h), in which `what` is the reply's command and `code` its
// error, or -400 without a usable answer from the network. A reply that can't be read gives no
// message at all. The next request starts after the message was handled. Engine thread only.
class Net {
 public:
  static Net* getInstanse();

  void send(ProtoBase* request, std::function<void(int)> callback, bool showWaiting);
  void send(ProtoBase* request, std::function<void(int)> callback, std::function<void()> waitFunction,
            bool showWaiting);
  void send(int cmd, std::string envelope, int tag, std::function<void(int)> callback,
            std::function<void()> waitFunction, bool showWaiting, NET_PRORITY prority);

  // Ends all requests without a message, as when a session ends. The one that is on its way still
  // holds up later ones until the server has answered.
  void clean();
  // The player leaves, and what is queued now is all that the server will get of him: it goes out before
  // every later request, clean() spares it, and nobody hears of its answers.
  void keepQueued();
  bool awaits(int cmd) const;       // whether such a request is on its way, or still to go
  bool awaitsNewer(int cmd) const;  // the same, behind the one whose reply is being handled

  // The waiting indicator; the function is called when the player closes it.
  void showWaiting(std::function<void()> waitFunction);

  // The address of a command, with "%s" for the host and its port.
  static std::string getUrl(int cmd);

  // Keeps the transport's clock: it counts the seconds that it is told, and follows the device's
  // clock when that is more than 30 s ahead. Sending a request sets it right.
  void update(float dt);
  double clock() const { return clock_; }

  // Tests: as after a new start of the game.
  void forget();

 private:
  struct NetSend {
    int cmd;
    int tag;
    NET_PRORITY prority;
    std::string envelope;
    std::function<void(int)> callback;
    bool showWaiting;
    std::atomic<bool> cancelled{false};
    bool isKept = false;
  };
  using Request = std::shared_ptr<NetSend>;

  void startFirst();
  void complete(const Request& request, Message* message);
  void stopWaiting(const NetSend& request);

  // On the request's own thread. Null: there is nothing to tell.
  static std::unique_ptr<Message> ask(const NetSend& request, const std::string& url, int timeout);
  static std::unique_ptr<Message> read(const NetSend& request, const std::string& answer);

  std::deque<Request> queue_;  // the first one is on its way
  int waiting_ = 0;            // how many of them show the indicator
  double clock_ = 0;
};
