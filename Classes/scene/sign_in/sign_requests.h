#pragma once

#include <functional>
#include <optional>

#include "logic/claims.h"

// The requests of both sign-in calendars, one at a time. Each carries all counters as the game knows them and
// its reply names none, so the next may be built only when the last has been applied; and while a day's claim
// is still noted, only once the server has told what it has counted.
namespace sign_requests {

// When its turn has come, "start" makes exactly one request, with Logic::nt_newsign() or a fellow of it.
// "finish" hears how that went, whether its screen is still there or not. The goods of a day's claim are paid
// by then, and also when the answer was lost (logic/claims.h).
void send(std::function<void()> start, std::function<void(bool isConfirmed)> finish,
          std::optional<Claim> claim = {});
bool isAnyOut();

}  // namespace sign_requests
