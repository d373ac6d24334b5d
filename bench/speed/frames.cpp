/*
 * Measures what frames cost on the main screen at rest and in levels while a cascade runs. Both
 * tests play through playTimed(), collect times with framesOf() and pass them to reportFrames(),
 * where the median decides. What happens outside framesOf(), such as jumps and the laying of
 * effects, goes untimed.
 */
#include <filesystem>

#include "Classes/game/game_manage.h"
#include "Classes/scene/play/game_scene.h"
#include "bench/speed/meter.h"
#include "bench/speed/roads.h"
#include "engine/base/text_format.h"
#include "host/level/autoplay.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace speed {
namespace {

constexpr double kFrameLimit = 1;

// Only the median is held against the limit; the slow tenth is just printed.
void reportFrames(const std::string& what, const Times& frames) {
  report(what, median(frames), kFrameLimit, "ms",
         engine::fillText("nine of ten below %.2f", {slowTenth(frames)}));
}

TEST(Frame, OfTheMainScreenAtRest) {
  playTimed({.passed = kVeteran, .neighbours = true}, [](Player& player) {
    main_screen::enter(player);
    for (const char* place : {"trunk", "top", "cloud"}) {
      main_screen::jumpTo(player, place);
      player.wait(1);
      reportFrames(std::string("main screen, ") + place, framesOf([&] { player.wait(3); }));
    }
  });
}

// Lays the effects that clear most onto the board, so that every move sets some of them off.
void scatterEffects(Player& player) {
  std::vector<std::pair<Cell, std::string>> effects;
  int fruits = 0;
  for (const GameObject* piece : levels::current(player).board().getAllObjects()) {
    // The counter moves for fruits only, as the test before it cuts the rest off.
    if (!piece->getTileType().isFruit() || ++fruits % 5 != 0) continue;
    // The fifth fruit gives fruit_02_03, the tenth fruit_03_04, the fifteenth fruit_04_02.
    effects.emplace_back(piece->getPos(),
                         engine::fillText("fruit_%02d_%02d", {fruits / 5 % 4 + 1, fruits / 5 % 3 + 2}));
  }
  // Laid after the walk, so that the board does not change under it.
  for (const auto& [cell, type] : effects) levels::put(player, cell, type);
}

// The last level of each mode. Only frames in which the board is at work count.
TEST(Frame, OfALevelInMidCascade) {
  playTimed({.passed = kVeteran}, [](Player& player) {
    constexpr int kMoves = 4;
    for (int mode = 1; mode <= static_cast<int>(LevelModeType::bossForward); ++mode) {
      const BaseLevelInfo& info = *levels::ofMode(static_cast<LevelModeType>(mode)).back();
      const engine::Held<BaseGameLayer> level = &levels::enter(player, info);
      Times frames;
      // This settling runs before the clock does, so a move's figure holds no remains of the one
      // before.
      for (int move = 0; move < kMoves && levels::settle(player); ++move) {
        scatterEffects(player);
        levels::crush(player, host::hintedSwap(*level).value_or(host::Swap{{4, 4}, {4, 5}}).from);
        std::ranges::copy(framesOf([&] { levels::settle(player); }), std::back_inserter(frames));
      }
      reportFrames("cascade, " + std::filesystem::path(info.getMapPathVec().at(0)).stem().string(), frames);
      leaveLevelScene();
      player.frame(2);
    }
  });
}

}  // namespace
}  // namespace speed
