#include "framework/main_handler.h"

#include <utility>

#include "engine/base/post.h"
#include "framework/message_dispatcher.h"

std::unique_ptr<Message> MainHandler::obtainMessage(int what, int code, int64_t extra, engine::Counted* obj) {
  auto message = std::make_unique<Message>();
  message->what = what;
  message->obj = obj;
  message->code = code;
  message->extra = extra;
  return message;
}

void MainHandler::sendMessage(std::unique_ptr<Message> message) {
  if (!message) return;
  // The engine's queue keeps the order and takes functions from any thread, so it is the list of
  // waiting messages too. Its functions can be copied, hence the shared pointer.
  engine::post([message = std::shared_ptr<Message>(std::move(message))] {
    MessageDispatcher::getInstance()->dispatchMessage(message.get());
  });
}

void MainHandler::sendEmptyMessage(int what) { sendMessage(obtainMessage(what, 0, 0, nullptr)); }
