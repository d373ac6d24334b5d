#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <map>

#include "Classes/scene/play/game_scene.h"
#include "bench/speed/meter.h"
#include "bench/speed/roads.h"
#include "engine/base/text_format.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace speed {
namespace {

// All frames count, also those in which the dialog flies off. The main screen frees the levels' pictures
// each time, so every start reads them anew.
TEST(Start, OfALevel) {
  playTimed({.passed = kVeteran}, [](Player& player) {
    constexpr int kStarts = 3;
    std::map<LevelModeType, int> lastOfMode;
    for (int level = 1; level <= kVeteran; ++level)
      lastOfMode[levels::mainLine(level).getLevelModeType()] = level;

    main_screen::enter(player);
    for (const auto& [mode, level] : lastOfMode) {
      Times starts, longestFrames;
      for (int start = 0; start < kStarts; ++start) {
        openStartDialog(player, level);
        const Times frames = framesOf([&] { tapStart(player); });
        starts.push_back(sum(frames));
        longestFrames.push_back(std::ranges::max(frames));
        leaveLevelScene();
        player.wait(1);
        main_screen::clearPopups(player);
      }
      report(engine::fillText("from the tap on start to level %d", {level}), median(starts), 100, "ms",
             engine::fillText("the first time %.0f; longest frame %.0f", {starts[0], median(longestFrames)}));
    }
  });
}

// The desktop program writes its first frame into a pipe. It is not asked to finish that.
double secondsToFirstPicture(const std::string& folder) {
  const std::string pipe = folder + "picture";
  ::mkfifo(pipe.c_str(), 0600);
  pollfd picture{::open(pipe.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC), POLLIN, 0};
  const char* words[] = {GAME_DESKTOP, "--data",  folder.c_str(), "--shot",
                         pipe.c_str(), "--after", "0.02",         nullptr};

  const auto start = std::chrono::steady_clock::now();
  pid_t game = 0;
  if (::posix_spawn(&game, words[0], nullptr, nullptr, const_cast<char**>(words), environ) != 0)
    throw std::runtime_error("the game does not start");
  constexpr int kPatience = 30'000;
  EXPECT_EQ(::poll(&picture, 1, kPatience), 1) << "no picture came";
  const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;

  ::kill(game, SIGKILL);
  ::waitpid(game, nullptr, 0);
  ::close(picture.fd);
  return took.count();
}

// By the clock, with Java, the local servers and the GL driver: it needs a machine that has nothing else to
// do.
TEST(Start, OfTheProgram) {
  Times fresh, again;
  for (int start = 0; start < 5; ++start) {
    const Story story;
    std::filesystem::create_directories(story.dataFolder());
    fresh.push_back(secondsToFirstPicture(story.dataFolder()));
    again.push_back(secondsToFirstPicture(story.dataFolder()));
  }
  report("to the title's first picture, first start", median(fresh), 1, "s");
  report("to the title's first picture, later start", median(again), 1, "s");
}

}  // namespace
}  // namespace speed
