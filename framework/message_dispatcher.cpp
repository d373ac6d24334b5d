#include "framework/message_dispatcher.h"

#include <algorithm>
#include <utility>

MessageDispatcher* MessageDispatcher::getInstance() {
  // Never destroyed: scenes that are taken down at the very end still sign off.
  static auto* instance = new MessageDispatcher;
  return instance;
}

void MessageDispatcher::addDelegator(MessageDelegator* delegator) {
  if (isDispatching_) {
    added_.push_back(delegator);
  } else if (!containsDelegator(delegator)) {
    delegators_.push_back(delegator);
  }
}

void MessageDispatcher::removeDelegator(MessageDelegator* delegator) {
  if (isDispatching_) {
    removed_.push_back(delegator);
  } else {
    std::erase(delegators_, delegator);
  }
}

bool MessageDispatcher::containsDelegator(const MessageDelegator* delegator) const {
  return std::find(delegators_.begin(), delegators_.end(), delegator) != delegators_.end();
}

void MessageDispatcher::dispatchMessage(Message* message) {
  isDispatching_ = true;
  for (MessageDelegator* delegator : delegators_) {
    // One that an earlier handler removed may not even exist any more.
    if (std::find(removed_.begin(), removed_.end(), delegator) == removed_.end())
      delegator->msgHandler(message);
  }
  isDispatching_ = false;
  for (MessageDelegator* delegator : std::exchange(removed_, {})) removeDelegator(delegator);
  for (MessageDelegator* delegator : std::exchange(added_, {})) addDelegator(delegator);
}
