/*
 * Schedules the repeat before the first send, so that an answer that comes at once finds a timer
 * to unschedule.
 */
#include "logic/until_answered.h"

#include "engine/stage/node.h"
#include "logic/logic.h"

void sendUntilAnswered(Logic& logic, const char* name, Sender send) {
  const auto ask = [&logic, name, send = std::move(send)] {
    send([&logic, name](int) { logic.timerNode->unschedule(name); });
  };
  logic.timerNode->schedule(name, engine::TimerPlan::every(60), [ask](float) { ask(); });
  ask();
}
