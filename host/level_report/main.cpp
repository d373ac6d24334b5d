// Lets a bot play the shipped levels, and prints how it fared. scripts/level-report builds and runs this.

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <climits>
#include <cstdio>
#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <thread>
#include <utility>

#include "Classes/config/all_level_info.h"
#include "engine/files/file_source.h"
#include "host/level_report/bot_game.h"

namespace {

using host::GameResult;
using Levels = std::vector<const BaseLevelInfo*>;

constexpr char kUsage[] = R"(level-report [OPTIONS] [LEVELS]
  LEVELS      main, side, juice or team; side:3 or side:3-8; 12 or 1-10 of the main line. Default: all
  --games N   for each level (50)
  --seed N    of the first game (1)
  --jobs N    levels at a time (one for each core)
  --fps N     frames in a second of the game (10). The game has 60, which takes longer and ends alike
  --each      a line for each game in place of the table: id, seed, moves, score, stars
  --check     stop at a level's first win, and fail when a level has none
)";

struct Options {
  int games = 50;
  int seed = 1;
  // The library may answer 0 when it cannot tell the number of cores.
  int jobs = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
  int fps = 10;
  bool each = false;
  bool check = false;
  // Borrowed from AllLevelInfo, which keeps the levels.
  Levels levels;
};

const char* lineOf(const BaseLevelInfo& level) {
  constexpr const char* kLines[] = {"main", "team", "juice", "side"};
  // The classify values count from 1 in the order of this array, so a level with another value
  // must not come here.
  return kLines[static_cast<int>(level.getClassify()) - 1];
}

// Those of activities have no goal, and stand in another table.
Levels levelsNamed(const std::string& name) {
  // The first digit splits the name: "side:3-8" gives the line "side" and the numbers 3 to 8, and
  // "12" starts with a digit and so means the main line. Without digits this is the end of the
  // name.
  const size_t numbers = std::min(name.find_first_of("0123456789"), name.size());
  const std::string line = numbers == 0 ? "main" : name.substr(0, name.find(':'));
  int first = 1, last = INT_MAX;
  // One number read means a single level, so last follows first. With none read, as for "side",
  // both keep their defaults and the whole line is taken.
  if (std::sscanf(name.c_str() + numbers, "%d-%d", &first, &last) == 1) last = first;
  Levels found;
  for (const auto& level : AllLevelInfo::getInstance()->levels())
    if (lineOf(*level) == line && level->getNum() >= first && level->getNum() <= last)
      found.push_back(level.get());
  return found;
}

std::optional<Options> readOptions(const std::vector<std::string>& words) {
  Options options;
  // The pointers lead into the options above, so a number is stored as soon as it is read.
  const std::map<std::string, int*> numbers{{"--games", &options.games},
                                            {"--seed", &options.seed},
                                            {"--jobs", &options.jobs},
                                            {"--fps", &options.fps}};
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (const auto number = numbers.find(*word); number != numbers.end()) {
      // A missing value is refused, and so are zero, negative numbers and words, for which atoi
      // gives 0.
      if (++word == words.end() || (*number->second = std::atoi(word->c_str())) < 1) return std::nullopt;
    } else if (*word == "--each" || *word == "--check") {
      (*word == "--each" ? options.each : options.check) = true;
    } else {
      // An unknown option lands here as well, matches no line and so brings up the usage. A level
      // named twice is played twice.
      const Levels named = levelsNamed(*word);
      if (named.empty()) return std::nullopt;
      options.levels.insert(options.levels.end(), named.begin(), named.end());
    }
  }
  if (options.levels.empty())
    for (const auto& level : AllLevelInfo::getInstance()->levels()) options.levels.push_back(level.get());
  return options;
}

// --- Playing. The game runs once in a process, so each job is one, and takes level after level.

// Lies in memory that the processes share, and lasts as long as the program.
template <class Item>
std::span<Item> makeShared(size_t count) {
  void* memory =
      ::mmap(nullptr, count * sizeof(Item), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) std::abort();
  // Fresh pages hold zeros, but the default values must be built: a GameResult has to start with
  // kNever, so that a game which was not played counts as not won.
  std::uninitialized_value_construct_n(static_cast<Item*>(memory), count);
  return {static_cast<Item*>(memory), count};
}

// What the jobs and the parent share. It must be made before the first fork, since the children
// inherit the mappings. Each level has its own row of results, with one place for each seed.
struct Work {
  explicit Work(const Options& options) : isDone(makeShared<bool>(options.levels.size())) {
    for (size_t level = 0; level < isDone.size(); ++level)
      results.push_back(makeShared<GameResult>(static_cast<size_t>(options.games)));
  }

  std::atomic<size_t>& nextLevel = makeShared<std::atomic<size_t>>(1).front();
  std::span<bool> isDone;
  std::vector<std::span<GameResult>> results;
};

[[noreturn]] void runJob(const Options& options, Work& work, const std::string& folder) {
  bool isLaunched = false;
  // The atomic step gives each index to one job only. The level is marked as done in the loop's
  // last part, which a break skips, so a level that threw stays undone.
  for (size_t index; (index = work.nextLevel++) < options.levels.size(); work.isDone[index] = true) {
    const BaseLevelInfo& level = *options.levels[index];
    auto seed = static_cast<unsigned>(options.seed);
    try {
      // Launched at the first level, so a job that finds none left never starts the game. A launch
      // that throws ends the job like a failed game.
      if (!std::exchange(isLaunched, true)) host::launchHeadless(folder, options.fps);
      for (GameResult& result : work.results[index]) {
        result = host::playGame(level, seed);
        // The remaining results stay at kNever, which does no harm, as a check asks only for the
        // best.
        if (options.check && result.moves <= level.getStep()) break;
        ++seed;
      }
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s %d, seed %u: %s\n", lineOf(level), level.getNum(), seed, error.what());
      break;
    }
  }
  std::_Exit(EXIT_SUCCESS);  // without destructors: the game's threads are at work
}

// A job that ends early leaves its level undone, and another takes its place.
void playAll(const Options& options, Work& work, const std::string& folder) {
  // Fills the free places, then waits for one job to end. The number started only grows, so each
  // job has its own folder, even one that replaces another.
  for (int started = 0, running = 0;; --running) {
    for (; running < options.jobs && work.nextLevel < options.levels.size(); ++running, ++started) {
      const pid_t job = ::fork();
      // runJob never returns, so the child does not go on with this loop.
      if (job == 0) runJob(options, work, folder + "/" + std::to_string(started) + "/");
      // When no process can be had, the next try comes after a running job has ended.
      if (job < 0) break;
    }
    // No children are left: every level was handed out, or no job could be started.
    if (::wait(nullptr) < 0) return;
  }
}

// --- The table

void printRow(const BaseLevelInfo& level, std::span<const GameResult> games) {
  std::vector<int> moves, scores;
  int withStars[4] = {};
  for (const GameResult& game : games) {
    moves.push_back(game.moves);
    // A win with lent moves counts among the moves needed, but not among the wins, scores or
    // stars.
    if (game.moves > level.getStep()) continue;
    scores.push_back(game.score);
    ++withStars[game.stars];
  }
  std::printf("%-5s %3d  %7d  %5d  %3zu %%  ", lineOf(level), level.getNum(), level.getId(), level.getStep(),
              100 * scores.size() / games.size());
  for (std::vector<int>* values : {&moves, &scores}) {
    std::ranges::sort(*values);
    // Picks from the sorted values by rank: of 50 games those at 5, 25 and 45, of 7 wins those at
    // 0, 3 and 6. Games never won are 999 and sort last, so a high percentile may show that
    // number.
    for (const size_t percent : {10u, 50u, 90u})
      std::printf(values == &moves ? "%5d" : "%8d",
                  values->empty() ? 0 : (*values)[values->size() * percent / 100]);
  }
  std::printf("  %4d%4d%4d%4d\n", withStars[0], withStars[1], withStars[2], withStars[3]);
}

// False when a check finds no win.
bool report(const BaseLevelInfo& level, const Options& options, std::span<const GameResult> games) {
  if (options.check) {
    // Games left out after the first win hold kNever and cannot be the smallest.
    if (std::ranges::min(games, {}, &GameResult::moves).moves <= level.getStep()) return true;
    std::printf("%s %d: not won in %d games\n", lineOf(level), level.getNum(), options.games);
    return false;
  }
  if (!options.each) return printRow(level, games), true;
  for (int seed = options.seed; const GameResult& game : games)
    std::printf("%d %d %d %d %d\n", level.getId(), seed++, game.moves, game.score, game.stars);
  return true;
}

bool reportAll(const Options& options, const Work& work) {
  if (!options.each && !options.check)
    std::puts(
        "                                     moves needed          score of a win    wins by stars\n"
        "level           id  moves    won    10%  50%  90%     10%     50%     90%     0   1   2   3");
  bool good = true;
  for (size_t index = 0; index < options.levels.size(); ++index) {
    const BaseLevelInfo& level = *options.levels[index];
    if (!work.isDone[index]) std::printf("%s %d: the game broke off\n", lineOf(level), level.getNum());
    // A level that broke off is not reported, since its results may be incomplete, and it makes
    // the program fail in every mode. The others are still reported after a failure.
    good &= work.isDone[index] && report(level, options, work.results[index]);
  }
  return good;
}

}  // namespace

int main(int argc, char** argv) {
  const std::optional<Options> options = readOptions({argv + 1, argv + argc});
  if (!options) return std::fputs(kUsage, stderr), EXIT_FAILURE;
  std::string folder = std::filesystem::temp_directory_path() / "level-report-XXXXXX";
  // Writes the real name over the X's in the string itself.
  if (!::mkdtemp(folder.data())) return std::perror("mkdtemp"), EXIT_FAILURE;
  Work work(*options);
  playAll(*options, work, folder);
  // playAll returns when no child is left, so no job still writes here.
  engine::removeFolder(folder);
  return reportAll(*options, work) ? EXIT_SUCCESS : EXIT_FAILURE;
}
