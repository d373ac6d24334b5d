#include "Classes/scene/common/confirmed_change.h"

#include "logic/logic.h"

void confirmChange(int awaitedState, const std::function<void()>& send, const std::function<void()>& apply,
                   engine::Node* screen) {
  Logic& logic = *Logic::getInstance();
  logic.setActivitySumbit(SubmitState::waiting);
  send();
  logic.activityProcess(logic.activityWaitPage(screen), apply, awaitedState);
}
