// Signing in, the player's own tasks and his medals: the game counts, and the server keeps the counts.

#include "host/server/commands/commands.h"

namespace host {

namespace {

// Signing in twice on one day writes the same value again, so a repeat does no harm. The reply is
// an empty object.
json sign(const Call& call) {
  call.db.change("UPDATE players SET signed_day = ?2 WHERE id = ?1", {call.me, call.today()});
  return json::object();
}

// Merges the counts that the game sent into the record "signIn" and stamps the day on the calendar
// that "rtype" picks. With an "rtype" that is neither 0 nor 1 no day is stamped, but the counts
// are still kept.
json submitSignIn(const Call& call) {
  struct Calendar {
    int step;  // the "rtype" of today's signing in
    const char *count, *lastDay;
  };
  constexpr Calendar kCalendars[] = {{0, "monthcount", "monthday"}, {1, "weeklycount", "weeklyday"}};

  json kept = call.record("signIn");
  json counts =
      countsIn(call, {"monthcount", "monthrecount", "monthtime", "videocount", "weeklycount", "weeklytime"});
  // The game sends 0 with most steps, also with those of the other calendar.
  if (counts["monthtime"] == numberIn(kept, "monthtime"))
    counts["videocount"] = std::max(numberIn(counts, "videocount"), numberIn(kept, "videocount"));
  for (const Calendar& calendar : kCalendars) {
    if (call.number("rtype") != calendar.step) continue;
    const bool wasToday = numberIn(kept, calendar.lastDay) == call.today();
    // A second signing in on one day passes only with a count below the kept one. With a kept
    // "weeklycount" of 3, sending 3 or 4 again today is refused and 2 goes through. Nothing is
    // stored on a refusal, since the record is written after this loop.
    refuseUnless(!wasToday || counts[calendar.count] < numberIn(kept, calendar.count), Refusal::tooLate);
    kept[calendar.lastDay] = call.today();
  }
  // The update replaces the sent counts and leaves the other keys, so the days stamped above
  // survive it.
  kept.update(counts);
  call.keepRecord("signIn", kept);
  return {{"rtype", call.number("rtype")}};
}

// The flags are worked out at each reading and not stored, so they fall back to 0 by themselves
// when the day changes.
json signInState(const Call& call) {
  json state = call.record("signIn");
  state["monthflag"] = numberIn(state, "monthday") == call.today() ? 1 : 0;
  state["weeklyflag"] = numberIn(state, "weeklyday") == call.today() ? 1 : 0;
  return {{"body", state}};
}

json submitDailyTasks(const Call& call) {
  constexpr size_t kMost = 10;
  const json sent = call.body.value("task", json::array());
  refuseUnless(sent.is_array() && sent.size() <= kMost, Refusal::malformed);
  json tasks = json::array();
  for (const json& task : sent) {
    json& kept = tasks.emplace_back();
    // Copies just these three numbers, so whatever else the game put into a task does not reach
    // the record.
    for (const char* key : {"eventId", "targetNum", "liqu"}) kept[key] = numberIn(task, key);
  }
  call.keepRecord("dailyTasks", {{"time", numberIn(call.body, "time")}, {"task", tasks}});
  return result(kDone);
}

json dailyTasks(const Call& call) { return call.record("dailyTasks"); }

json submitTimedTask(const Call& call) {
  json task = countsIn(call, {"targetNum", "liqu1", "liqu2", "liqu3"});
  task["eventId"] = call.number("eventId");
  call.keepRecord("timedTask", task);
  return result(kDone);
}

json timedTask(const Call& call) { return call.record("timedTask"); }

// The operator's task begins again whenever it has ended.
json timedTaskConfig(const Call& call) {
  // A copy, so the update below leaves the settings as they are.
  json task = call.settings.at("timedTask");
  const Round round(call.now, task.at("days"));
  // Round number 0 goes out as event 1. A round from 1000 to 2000 is sent as 1000 to 1999, so its
  // last second does not touch the end.
  task.update({{"eventId", round.number + 1}, {"timeStart", round.begin}, {"timeEnd", round.end - 1}});
  return task;
}

json submitMedals(const Call& call) {
  call.keepRecord("medals", {{"medal", call.text("medal")}});
  return result(kDone);
}

json medals(const Call& call) { return call.record("medals"); }

constexpr Route kTasks[] = {
    {Command::sign, sign},
    {Command::submitSignIn, submitSignIn},
    {Command::signInState, signInState},
    {Command::submitDailyTasks, submitDailyTasks},
    {Command::dailyTasks, dailyTasks},
    {Command::submitTimedTask, submitTimedTask},
    {Command::timedTask, timedTask},
    {Command::timedTaskConfig, timedTaskConfig},
    {Command::submitMedals, submitMedals},
    {Command::medals, medals},
};

}  // namespace

const Routes taskRoutes = kTasks;

}  // namespace host
