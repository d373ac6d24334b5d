#include "tests/ledger/home.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/Classes/scene/first_hour/newcomer.h"
#include "tests/story/main_screen.h"

namespace {

// One step on the way; false when he is there.
bool goOn(Player& player, const Ledger& ledger) {
  if (player.showing<MergeUserTip>()) return tapIfThere(player, {"btn_qd"});
  if (player.showing<LoadDataScene>() || player.showing<CommonRewardLayer>()) return true;
  if (SceneManager::getInstance()->getRunningSceneTag() == kSceneTitle) {
    tapIfThere(player, {ledger.account().empty() ? "btn_ykdl" : "btn_wxdl"});
    return true;
  }
  if (FTUEManager::getInstance()->isDoingFTUE()) {
    Newcomer(player).comeToRest();
    return true;
  }
  if (player.showing<MainScene>()) return false;
  // Out of a level, or of another screen
  if (!tapIfThere(player, {"btn_tuichu", "btn_1", "btn_guanbi", "btn_xy", "colus", "close"}))
    player.pressBack();
  return true;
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
  constexpr int kMostSteps = 150, kUntilCredited = 3;
  int stepsAtHome = 0;  // while what a level has won flies to its counter
  for (int steps = 0;; ++steps) {
    stepsAtHome = goOn(player, ledger) ? 0 : stepsAtHome + 1;
    if (stepsAtHome > (logic().getStageEnegy() > 0 ? kUntilCredited : 0)) break;
    if (steps == kMostSteps) player.fail("there is no way back to the main screen");
    player.letPass(1);
  }
  main_screen::clearPopups(player);
  ledger.noteAccount(logic().player.getWxId());
}
