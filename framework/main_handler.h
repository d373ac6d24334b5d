#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/counted.h"

// News for the engine thread: a server's reply, or something that happened in the game.
struct Message {
  // What local messages say; all other numbers are commands of the server.
  static constexpr int kTaskDone = 100003;       // obj: the TaskItemInfo
  static constexpr int kTaskStageDone = 100004;  // the same, and further stages wait
  static constexpr int kFuXianLife = 100123;     // the lives of the side-line levels changed

  int what = 0;
  engine::Held<engine::Counted> obj;  // a reply's record, null when the request failed
  int code = 0;                       // of a reply: 0, the server's error, or -400 without network
  int64_t extra = 0;
  std::function<void(int)> callback;  // what the sender of the request wants to be called
};

// Hands messages from any thread to the engine thread. Each is delivered in a later frame, in the
// order of sending, to everybody who is registered with MessageDispatcher, and then destroyed
// with all that it still holds.
class MainHandler {
 public:
  static std::unique_ptr<Message> obtainMessage(int what, int code, int64_t extra, engine::Counted* obj);
  static void sendMessage(std::unique_ptr<Message> message);
  static void sendEmptyMessage(int what);
};
