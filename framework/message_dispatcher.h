#pragma once

#include <vector>

struct Message;

// Receives the messages that MainHandler delivers.
class MessageDelegator {
 public:
  virtual ~MessageDelegator() = default;
  virtual void msgHandler(Message* message) = 0;
};

// Everybody who receives messages, in the order of registration. All of them get the same object,
// so what one changes the next ones see. Engine thread only.
//
// Handlers may add and remove receivers, themselves too. A removed one gets nothing more, not even
// the running message; an added one gets the next. Who is both removed and added while a message is
// delivered, in whatever order, is registered afterwards.
class MessageDispatcher {
 public:
  static MessageDispatcher* getInstance();

  void addDelegator(MessageDelegator* delegator);
  void removeDelegator(MessageDelegator* delegator);
  bool containsDelegator(const MessageDelegator* delegator) const;

  void dispatchMessage(Message* message);
  bool isReadLocked() const { return isDispatching_; }  // whether a message is being delivered

 private:
  std::vector<MessageDelegator*> delegators_;
  std::vector<MessageDelegator*> added_;    // while a message is delivered
  std::vector<MessageDelegator*> removed_;  // while a message is delivered
  bool isDispatching_ = false;
};
