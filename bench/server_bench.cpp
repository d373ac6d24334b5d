// Requests over the wire to a game server with its database on disk, with 10 players and with 5,000, who
// have passed 20 levels each. With the many, each may cost twice as much as with the few.
#include <benchmark/benchmark.h>

#include <map>

#include "tests/framework/data_folder.h"
#include "tests/host/server/rival.h"

namespace {

// The one who asks is in the middle of every ranking, and has four friends.
struct World {
  explicit World(int players)
      : server({.dataFile = engine::files().writableFolder() + std::to_string(players) + ".db"}),
        player(server, "Player", {.levels = 20, .score = 10000 + players / 2}) {
    for (int i = 1; i < players; ++i) {
      host::Rival other(server, "Player " + std::to_string(i),
                        {.levels = 20, .stars = 1 + i % 3, .score = 10000 + i});
      if (i <= 4) other.befriend(player.id());
    }
  }

  host::TestServer server;
  host::Rival player;
};

host::Rival& playerAmong(int64_t players) {
  static const DataFolder folder;
  static std::map<int, World> worlds;
  return worlds.try_emplace(static_cast<int>(players), static_cast<int>(players)).first->second.player;
}

void request(benchmark::State& state, int command, const host::JsonText& body) {
  host::Rival& player = playerAmong(state.range(0));
  for (auto _ : state)
    if (player.send(command, body).error != 0) state.SkipWithError("refused");
}

// Each time with something new to write.
void submission(benchmark::State& state) {
  host::Rival& player = playerAmong(state.range(0));
  static int score = 0;
  for (auto _ : state) {
    ++score;
    player.ask(Command::submitData,
               {{"fruit", score}, {"treespeed", 20}, {"passrec", "20#3#" + std::to_string(10000 + score)}});
  }
}

void fewAndMany(benchmark::internal::Benchmark* benchmark) {
  benchmark->Arg(10)->Arg(5000)->UseRealTime()->Unit(benchmark::kMicrosecond);
}

BENCHMARK_CAPTURE(request, login, Command::login, {})->Apply(fewAndMany);
BENCHMARK(submission)->Apply(fewAndMany);
BENCHMARK_CAPTURE(request, levelRankOfFriends, Command::levelRank, {{"lv", 7}, {"rtype", 0}})
    ->Apply(fewAndMany);
BENCHMARK_CAPTURE(request, levelRankOfAll, Command::levelRank, {{"lv", 7}, {"rtype", 1}})->Apply(fewAndMany);
BENCHMARK_CAPTURE(request, starRank, Command::starRank, {{"num", 99}})->Apply(fewAndMany);

}  // namespace
