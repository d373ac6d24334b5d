/*
 * Plays each run in a child process over one temporary folder, which is how saves and server data
 * pass from run to run. The clock travels the same way: the constructor writes it as a note, a run
 * reads it when it begins and writes it back when it ends, and away() moves it in between.
 */
#include "tests/story/story.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/clock.h"
#include "engine/files/disk_sync.h"
#include "tests/story/child_process.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story_run.h"

namespace {

constexpr long long kBeginning = 1772589600'000;  // ms since 1970
constexpr long long kUptimeAtBeginning = 86400'000;

}  // namespace

Story::Story() : folder_(std::filesystem::temp_directory_path() / "game-story-XXXXXX") {
  // mkdtemp fills in the X's in place and wants them at the very end, so the slash can be added
  // only afterwards.
  if (!::mkdtemp(folder_.data())) std::abort();
  folder_ += '/';
  engine::setSyncing(false);  // its thread must not live when a run begins
  remember("clock", std::to_string(kBeginning));
}

Story::~Story() {
  std::error_code ignored;
  std::filesystem::remove_all(folder_, ignored);
}

void Story::play(const Start& start, const Run& run) {
  if (testing::Test::HasFailure()) return;  // later runs stand on what the earlier ones left
  const std::string ending = runInChild([&] { runHere(start, run); });
  if (!ending.empty()) ADD_FAILURE() << "the run " << ending;
  away(5);
}

void Story::runHere(const Start& start, const Run& run) const {
  const long long now = std::stoll(recall("clock"));
  // Uptime keeps step with the wall clock: an hour after the beginning it is 86,400,000 +
  // 3,600,000 ms.
  engine::setTestClock(now, kUptimeAtBeginning + now - kBeginning);
  std::filesystem::create_directories(dataFolder(start.device));

  StoryRun game(start, folder_, dataFolder(start.device));
  Player player(game);
  try {
    if (!game.launch()) player.fail("the launch failed");
    player.frame();
    if (!start.atTitle) logInAndPrepare(player, start);
    run(player);
    player.frame();
    game.end();
    // Read after end(), so that warnings from the shutdown count too.
    for (const std::string& complaint : game.takeComplaints()) ADD_FAILURE() << "in the log: " << complaint;
  } catch (const RunEnds&) {
  }
  remember("clock", std::to_string(engine::wallMillis()));
  leaveChild();
}

void Story::away(int seconds) {
  remember("clock", std::to_string(std::stoll(recall("clock")) + seconds * 1000LL));
}

void Story::remember(const std::string& name, const std::string& text) const {
  std::ofstream(folder_ + name + ".note") << text;
}

// A name that was never remembered gives the empty text.
std::string Story::recall(const std::string& name) const {
  std::ifstream file(folder_ + name + ".note");
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string Story::dataFolder(const std::string& device) const { return folder_ + device + '/'; }
