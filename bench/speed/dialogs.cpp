#include "bench/speed/meter.h"
#include "engine/base/text_format.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/story/dialog_table.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace speed {
namespace {

using dialog_table::Dialog;

constexpr int kOpenings = 5;
constexpr int kFramesWatched = 24;  // some dialogs fill themselves only when the server has answered

// With the making.
double longestFrame(Player& player, const Dialog& dialog, Clock clock = Clock::processor) {
  const std::vector<engine::Held<engine::Node>> before = player.scene()->children();
  const double making = timeOf([&] { dialog_table::show(player, dialog); }, clock);
  Times frames = framesOf([&] { player.frame(kFramesWatched); }, clock);
  frames[0] += making;
  dialog_table::closeAllBut(player, before);
  return std::ranges::max(frames);
}

// On coming back from a level, the main screen lets go of all pictures that it does not show. Then the
// dialog waits for its own, so that only the clock tells how long it takes.
double longestFrameAfterALevel(Player& player, const Dialog& dialog) {
  SceneManager& scenes = *SceneManager::getInstance();
  scenes.pushScene(engine::Scene::create(), kSceneLevel);
  player.frame(2);
  scenes.popScene();
  player.wait(3);
  main_screen::clearPopups(player);
  return longestFrame(player, dialog, Clock::wall);
}

// The figure is the dialog's longest frame, with the screen below it. The first round fills the caches. In
// each round all have their turn, so that none finds the processor warm from itself.
void measure(Player& player, const std::vector<Dialog>& dialogs, bool alsoAfterALevel = false) {
  std::vector<Times> longest(dialogs.size());
  for (int round = 0; round <= kOpenings; ++round)
    for (size_t i = 0; i < dialogs.size(); ++i) longest[i].push_back(longestFrame(player, dialogs[i]));
  for (size_t i = 0; i < dialogs.size(); ++i) {
    std::string remark = engine::fillText("the first time %.0f", {longest[i].front()});
    if (alsoAfterALevel)
      remark += engine::fillText(", after a level %.0f by the clock",
                                 {longestFrameAfterALevel(player, dialogs[i])});
    report(dialogs[i].name, median({longest[i].begin() + 1, longest[i].end()}), 8, "ms", remark);
  }
}

TEST(Dialogs, OverTheMainScreen) {
  playTimed(dialog_table::kStart, [](Player& player) {
    dialog_table::fillWorld(player);
    main_screen::enter(player);
    measure(player, dialog_table::ofMainScreen(), true);
  });
}

TEST(Dialogs, OverALevel) {
  playTimed(dialog_table::kStart, [](Player& player) {
    dialog_table::fillWorld(player);
    Logic::getInstance()->nt_lvrank(12, 0);
    measure(player, dialog_table::ofMainLevel(&levels::enter(player, levels::mainLine(12))));
    measure(player, dialog_table::ofSideLevel(&levels::enter(player, levels::sideLine(1, 1))));
  });
}

}  // namespace
}  // namespace speed
