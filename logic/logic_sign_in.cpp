/*
 * Builds the sign-in requests. Each starts as a copy of the counters in signInfo; nt_newsign then
 * raises one of them by a step from the table, while nt_newsign_data overwrites those that its
 * caller names. Neither changes signInfo, so a second call before it is updated starts from the
 * same numbers.
 */
#include <algorithm>

#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/requests/account_requests.h"

// The server keeps the calendars, but the game does the counting: it sends all counters as they are to be.

namespace {

SignReq asItStands(const SignRspInfo& known) {
  SignReq request;
  request.monthcount = known.monthcount;
  request.monthrecount = known.monthrecount;
  request.monthtime = known.monthtime;
  request.videocount = known.videocount;
  request.weeklycount = known.weeklycount;
  request.weeklytime = known.weeklytime;
  return request;
}

struct Step {
  int rtype;
  int SignReq::*count;
  int SignReq::*begun;  // the time of its first day, where it has one
};
constexpr Step kSteps[] = {
    {0, &SignReq::monthcount, &SignReq::monthtime},
    {1, &SignReq::weeklycount, &SignReq::weeklytime},
    {2, &SignReq::monthrecount, nullptr},
    {5, &SignReq::videocount, nullptr},
};

}  // namespace

void Logic::nt_getSignInfo(bool showWaiting) { SignInfoRsp().send(showWaiting); }

void Logic::nt_sign(int day) {
  player.setIssign(1);
  player.setsignTime(static_cast<int>(getResettime()));
  // The count never falls behind the day signed: 3 with day 5 becomes 5, and 5 with day 5 becomes
  // 6.
  signInfo.monthcount = std::max(sumWithin(signInfo.monthcount, 1), day);
  Sign().send(true);
}

bool Logic::nt_newsign(int kind, bool showWaiting) {
  // False tells the caller that only the counters were asked for and the sign-in must be tried
  // again.
  if (!signInfo.isKnown) {
    nt_getSignInfo(false);
    return false;
  }
  if (kind < 0 || kind >= std::ssize(kSteps)) return true;
  // `kind` is a place in the table, not the server's rtype: kind 3 goes out as rtype 5.
  const Step& step = kSteps[kind];
  SignReq request = asItStands(signInfo);
  request.rtype = step.rtype;
  // Must come before the count is raised, since a count of 0 marks the first day.
  if (step.begun && request.*step.count == 0) request.*step.begun = serverClock;
  request.*step.count = sumWithin(request.*step.count, 1);
  request.send(showWaiting);
  return true;
}

void Logic::nt_newsign_data(bool showWaiting, int monthcount, int monthrecount, int monthtime,
                            int weeklycount, int weeklytime, int rtype) {
  const auto set = [](int& field, int value) {
    // -1 keeps the known value; 0 is a real value and resets the counter.
    if (value != -1) field = value;
  };
  SignReq request = asItStands(signInfo);
  request.rtype = 2;
  request.videocount = 0;
  set(request.rtype, rtype);
  set(request.monthcount, monthcount);
  set(request.monthrecount, monthrecount);
  set(request.monthtime, monthtime);
  set(request.weeklycount, weeklycount);
  set(request.weeklytime, weeklytime);
  request.send(showWaiting);
}
