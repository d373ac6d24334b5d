#include "tests/ledger/home.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/commands.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "net/net.h"
#include "tests/Classes/scene/first_hour/newcomer.h"
#include "tests/ledger/wins.h"
#include "tests/story/main_screen.h"

namespace {

// One step on the way; false when he is there.
bool goOn(Player& player, Ledger& ledger) {
  if (player.showing<MergeUserTip>()) return tapIfThere(player, {"btn_qd"});
  if (player.showing<LoadDataScene>() || player.showing<CommonRewardLayer>()) return true;
  if (SceneManager::getInstance()->getRunningSceneTag() == kSceneTitle) {
    tapIfThere(player, {ledger.account().empty() ? "btn_ykdl" : "btn_wxdl"});
    return true;
  }
  if (FTUEManager::getInstance()->isDoingFTUE()) {
    const int next = logic().player.getToplv() + 1;
    Newcomer(player).comeToRest();  // the lesson may lead him through a level
    noteWins(ledger, next);
    return true;
  }
  if (player.showing<MainScene>()) return false;
  // While an answer is held, what the last event owes can't be confirmed, and that dialog would stay.
  if (player.server().heldRequests() > 0 && player.showing<ActionExchange>())
    return tapIfThere(player, {"btn_guanbi"});
  // Out of a level, or of another screen
  if (!tapIfThere(player, {"close_0", "btn_get", "btn_tuichu", "btn_1", "btn_guanbi", "btn_xy", "colus",
                           "close", "btn_close"}))
    player.pressBack();
  return true;
}

// What a level has won flies to its counter, the reward for binding covers the screen, and the team's tasks
// open theirs.
bool isMoreToCome() {
  const Net& net = *Net::getInstanse();
  return logic().getStageEnegy() > 0 || net.awaits(Command::bindReward) || net.awaits(Command::teamTasks);
}

}  // namespace

bool tapIfThere(Player& player, std::initializer_list<const char*> buttons) {
  for (const char* button : buttons) {
    if (!player.sees(button)) continue;
    player.tapAt(Player::middleOf(player.all(button).back()));
    return true;
  }
  return false;
}

void comeHome(Player& player, Ledger& ledger) {
  constexpr int kMostSteps = 150, kUntilPopups = 3, kUntilAllIsThere = 40;
  int stepsAtHome = 0;
  for (int steps = 0;; ++steps) {
    stepsAtHome = goOn(player, ledger) ? 0 : stepsAtHome + 1;
    if (stepsAtHome > (isMoreToCome() ? kUntilAllIsThere : kUntilPopups)) break;
    const bool isCutOff = !Logic::ifHaveNet() || player.server().heldRequests() > 0;
    const bool waitsAtTitle = logic().player.getId().empty() && isCutOff;
    if (steps == kMostSteps && waitsAtTitle) return;
    if (steps == kMostSteps) player.fail("there is no way back to the main screen");
    player.letPass(1);
  }
  main_screen::clearPopups(player);
  ledger.noteWhoHeIs();
}

void leave(Player& player, Ledger& ledger, int seconds) {
  constexpr int kDay = 86400;
  if (seconds >= kDay) ledger.noteNewDay();
  player.leaveFor(seconds);
}
