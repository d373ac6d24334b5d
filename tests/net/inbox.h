#pragma once

#include <chrono>
#include <thread>
#include <vector>

#include "engine/base/post.h"
#include "framework/main_handler.h"
#include "framework/message_dispatcher.h"

// Runs posted functions, as the frames do, until the condition holds. False: it never did.
template <class Condition>
bool runUntil(Condition holds, std::chrono::seconds limit = std::chrono::seconds(20)) {
  const auto end = std::chrono::steady_clock::now() + limit;
  while (!holds() && std::chrono::steady_clock::now() < end) {
    engine::runPosted();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return holds();
}

// Gets the messages with the server's replies; not those that the game sends to itself.
class Inbox : public MessageDelegator {
 public:
  Inbox() { MessageDispatcher::getInstance()->addDelegator(this); }
  ~Inbox() override { MessageDispatcher::getInstance()->removeDelegator(this); }

  void msgHandler(Message* message) override {
    if (message->what != Message::kFuXianLife) messages.push_back(*message);
  }
  bool waitFor(size_t count) {
    return runUntil([&] { return messages.size() >= count; });
  }

  std::vector<Message> messages;
};
