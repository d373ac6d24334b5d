#pragma once

#include <functional>

// The requests of both sign-in calendars, one at a time. Each carries all counters as the game knows them and
// its reply names none, so the next may be built only when the last has been applied.
namespace sign_requests {

// When its turn has come, "start" makes exactly one request, with Logic::nt_newsign() or a fellow of it.
// "finish" hears how that went, whether its screen is still there or not.
void send(std::function<void()> start, std::function<void(bool isConfirmed)> finish);
bool isAnyOut();

}  // namespace sign_requests
