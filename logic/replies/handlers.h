#pragma once

#include <optional>
#include <span>
#include <type_traits>

#include "framework/main_handler.h"
#include "logic/after_reply.h"

class Logic;

// What each reply of the game server changes, by family. Logic::msgHandler (dispatch.cpp) looks a command up
// here. A good reply without a handler only raises its event; a failure without one does nothing at all.
namespace replies {

// The value of the command's event, after which the request's callback runs.
using Ending = std::optional<int>;
inline constexpr Ending kDone = 0;
inline constexpr Ending kQuiet = std::nullopt;  // neither the event nor the callback

struct Handler {
  int command;
  Ending (*apply)(Logic&, Message&);
};

// The error is the server's, -400 without an answer, and 0 for an answer that carries no record.
struct FailureHandler {
  int command;
  void (*apply)(Logic&, int error);
};

struct Family {
  std::span<const Handler> good;
  std::span<const FailureHandler> failed;
};

Family ofLogin();
Family ofAccount();
Family ofFriends();
Family ofTrees();
Family ofTasks();
Family ofShops();
Family ofRanks();
Family ofEvents();

// Tells the sender of a request that may be one of several that its own reply was good.
inline void tellRequest(const Message& message) {
  if (message.callback) message.callback(kBeforeEvent);
}

// Makes a Handler's function of one that takes the reply's record. Without a result it ends with kDone. So it
// does with a bool, whether the server has agreed: the request hears of that before the screens do.
template <auto kApply>
Ending with(Logic& logic, Message& message) {
  return [&]<class Result, class Reply>(Result (*apply)(Logic&, Reply&)) -> Ending {
    Reply* reply = dynamic_cast<Reply*>(message.obj.get());
    if (!reply) return kQuiet;
    if constexpr (std::is_void_v<Result>) {
      apply(logic, *reply);
      return kDone;
    } else if constexpr (std::is_same_v<Result, bool>) {
      if (apply(logic, *reply)) tellRequest(message);
      return kDone;
    } else {
      return apply(logic, *reply);
    }
  }(kApply);
}

}  // namespace replies
