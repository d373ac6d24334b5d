/*
 * Plays the game by looking and touching. playThrough() glances at the screen in a loop and lets
 * answerScreen() deal with whatever is on top; it taps the next level when nothing has needed an
 * answer for a while, and ends once the goal is reached and the screen stays quiet. answerScreen()
 * hands lessons to follow(), dialogs to answer() or dismiss(), and a running level to move(). The
 * goal is kept in goal_, which decides whether a level dialog is accepted or closed.
 */
#include "tests/Classes/scene/first_hour/newcomer.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/tutorial/ft_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/scene_manager.h"
#include "host/level_report/bot.h"
#include "logic/logic.h"
#include "tests/story/levels.h"

namespace {

constexpr float kGlance = 0.5f;     // seconds between two looks
// 14 glances of 0.5 s make 7 seconds with nothing to answer.
constexpr int kGlancesAtRest = 14;  // longer than the walk to the next level, with the tree's growth
constexpr int kMostGlances = 1000;  // for one level, with all its tries

int passed() { return Logic::getInstance()->player.getToplv(); }

}  // namespace

void Newcomer::playThrough(int level) {
  goal_ = level;
  int atRest = 0;
  for (int glances = 0, known = passed(); passed() < level || atRest < kGlancesAtRest; ++glances) {
    if (std::exchange(known, passed()) != known) glances = 0;
    if (glances == kMostGlances) player_.fail("he gets no further than level " + std::to_string(passed()));
    atRest = answerScreen() ? 0 : atRest + 1;
    // Quiet, but the goal is not reached: he begins the next level himself, so with 3 levels
    // passed he taps stage4. A goal of 0 does not lead here, which is why comeToRest() starts no
    // level.
    if (atRest == kGlancesAtRest && passed() < level) {
      tap("stage" + std::to_string(passed() + 1));
      atRest = 0;
    }
    player_.wait(kGlance);
  }
}

// He does not know whether a button listens yet, or still. If nothing comes of it he taps again.
void Newcomer::tap(const std::string& name) { player_.tapAt(Player::middleOf(player_.node(name))); }

bool Newcomer::answerScreen() {
  // The order follows what lies on top. Were the level asked first, he would make moves behind an
  // open lesson or dialog.
  if (const auto* lesson = player_.showing<FTLayer>()) {
    follow(*lesson);
  } else if (player_.showing<CommonRewardLayer>() || player_.showing<GameTargetTip>()) {
    player_.tapAt(windowCentre());
  } else if (auto* dialog = player_.showing<BaseDialog>()) {
    // Kept alive through the wait, so that the comparison after it is with a dialog that still
    // exists. If something else has come up meanwhile, this glance is spent and the next one looks
    // afresh.
    const engine::Held<BaseDialog> alive = dialog;
    player_.wait(dialog->getDelay() + kGlance);
    if (player_.showing<BaseDialog>() != dialog || player_.showing<FTLayer>()) return true;
    if (const auto* state = dynamic_cast<GameStateLayer*>(dialog)) {
      answer(*state);
    } else if (const auto* ready = dynamic_cast<GameReadyLayer*>(dialog)) {
      // With a goal of 12 he starts level 12 but closes the dialog of level 13.
      tap(ready->levelNumber() <= goal_ ? "btn_kaishi" : "btn_guanbi");
    } else {
      dismiss(*dialog);
    }
  } else if (player_.sees("btn_xyyx")) {  // the offer to share lies over the win, and is no dialog
    tap("btn_guanbi");
  } else if (auto* level = player_.showing<BaseGameLayer>()) {
    move(*level);
  } else {
    // Rest needs a map and no lesson running; another scene counts as busy, so the quiet glances
    // start again from 0.
    const SceneTag scene = SceneManager::getInstance()->getRunningSceneTag();
    const bool isOnMap = player_.showing<MainScene>() || scene == kSceneFuXian || scene == kSceneActivity;
    return !isOnMap || FTUEManager::getInstance()->isDoingFTUE();
  }
  return true;
}

void Newcomer::follow(const FTLayer& lesson) {
  // A copy, because the lesson may be gone after the wait below; the check of the id then leaves
  // before anything is touched.
  const FTUIData step = lesson.step();
  const int id = FTUEManager::getInstance()->currentStep()->id;
  lessons_.insert(id);
  player_.wait(1);
  if (!FTUEManager::getInstance()->isDoingFTUE(id)) return;

  std::vector<Cell> movable;
  for (const auto& [touchEnable, cell] : step.touchMap)
    if (touchEnable) movable.push_back({static_cast<int>(cell.x), static_cast<int>(cell.y)});
  const auto hole = std::ranges::find_if(step.widgets, &FTWidgetData::touchEnable);
  if (player_.sees("btn_zdl")) {
    tap("btn_zdl");
  } else if (hole != step.widgets.end()) {
    player_.press({hole->x, hole->y});
    // The rain step needs a long press, the others a short touch.
    player_.wait(id == TutorialStep::rain ? 2.2f : 0.05f);
    player_.lift();
  } else if (movable.size() == 2) {
    levels::swap(player_, movable[0], movable[1]);
  } else if (movable.size() == 1) {
    levels::tapCell(player_, movable[0]);
  } else {
    player_.tapAt(windowCentre());
  }
}

void Newcomer::move(BaseGameLayer& level) {
  if (!level.hasBegun() || !level.waitsForMove() || level.getLeftValue() == 0) return;
  if (const auto swap = host::bestSwap(level)) levels::swap(player_, swap->from, swap->to);
}

void Newcomer::answer(const GameStateLayer& dialog) {
  using level_screens::State;
  if (dialog.state() != State::won) return tap("btn_guanbi");
  player_.wait(3);  // the stars
  tap(player_.sees("btn_xyyx") ? "btn_guanbi" : "btn_xy");
}

// He lets the tree grow where it can, and closes the rest.
void Newcomer::dismiss(engine::Node& dialog) {
  for (const char* name : {"btn_sj1", "btn_sj_lan", "btn_get", "btn_guanbi", "btn_guanbi_0", "btn_close",
                           "btn_gb", "close", "close_0", "btn_x", "btn_qd", "btn_action"}) {
    engine::Node* button = Ui(&dialog).tryFind(name);
    // A dialog can contain a button that is not on show, so it must also be among those the player
    // finds.
    if (button && std::ranges::count(player_.all(name), button) > 0)
      return player_.tapAt(Player::middleOf(button));
  }
  player_.tapAt(windowCentre());
}
