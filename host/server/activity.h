#pragma once

#include "host/server/rankings.h"

namespace host {

// The activity that runs at the time of a call. One follows the other, each with the same cycles.
struct Activity {
  explicit Activity(const Call& call)
      : cycles(call.settings.at("activity").at("cycles")),
        cycleDays(call.settings.at("activity").at("cycleDays")),
        round(call.now, cycles * cycleDays),
        cycle(static_cast<int>((call.now - round.begin) / (cycleDays * kDay)) + 1) {}

  int64_t id() const { return round.number + 1; }
  Ranking rankingOf(int someCycle) const { return {Ranking::activity, id() * 100 + someCycle}; }

  int cycles;
  int cycleDays;
  Round round;
  int cycle;  // the running one, from 1
};

}  // namespace host
