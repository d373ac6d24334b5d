#include "framework/main_handler.h"
#include "logic/logic.h"

// A reply reaches its event's listeners first and then whoever asked for it. Failed requests, and
// replies that carry nothing, end here.
void Logic::msgHandler(Message* message) {
  constexpr int kFirstCommand = 1000;
  constexpr int kLastCommand = 1114;
  if (!message || message->what < kFirstCommand || message->what > kLastCommand) return;
  if (message->code == 0 && message->obj) {
    dispatchEvent(message->what, 0);
    if (message->callback) message->callback(0);
  }
  message->obj = nullptr;
  message->callback = nullptr;
}
