#pragma once

#include <functional>
#include <string>
#include <utility>

#include "framework/logic_evt.h"

// For requests of which several may be on their way, each to be finished by its own reply. The command's
// handler calls the callback once more, with kBeforeEvent, before the screens hear of the reply.
inline constexpr int kBeforeEvent = -1;
inline std::function<void(int)> finishingWith(std::function<void()> finish, std::function<void(int)> done) {
  return [finish = std::move(finish), done = std::move(done)](int value) {
    if (value == kBeforeEvent) return finish();
    if (done) done(value);
  };
}

// Finishes a request with what only its sender knows: runs once, with the value of the command's next event,
// before the screens hear of it. There is one such function for a command, so a newer one takes the place of
// the last; and as a failure raises no event, it then waits for the next good reply.
inline void afterReply(LogicEvt& bus, int command, std::function<void(int value)> finish) {
  constexpr int kOrder = 100;
  bus.addEventListenerSingleByorder(command, 0, "", &bus, kOrder,
                                    [finish = std::move(finish)](int, int value, int, const std::string&) {
                                      finish(value);
                                      return 1;
                                    });
}
