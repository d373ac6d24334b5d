/*
 * Stands between the play layer and the dialogs of other features, so that the code of a level
 * needs only plain numbers, callbacks and the enums of the header. A call either makes a dialog
 * and hands it back, or puts it on the running scene itself. The enums are cast to the numbers
 * that the dialog classes take, so a value may only change together with its counterpart there.
 */
#include "Classes/scene/play/level_screens.h"

#include "Classes/scene/activity/activity_account.h"
#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/friends/share_layer.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/level_dialogs/game_add_tool.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/side_line/fu_xian_game_win_layer.h"
#include "Classes/scene/side_line/fu_xian_next_map.h"
#include "Classes/scene/side_line/fu_xian_play_layer.h"

namespace level_screens {

BaseDialog* stateDialog(BaseGameLayer& level, State state) {
  return GameStateLayer::create(&level, static_cast<int>(state));
}

BaseDialog* winDialog(BaseGameLayer& level, int fruit, int energy) {
  // The score and the stars are read from the level now, so they must be final when this is
  // called; fruit and energy are worked out by the caller.
  GameStateLayer* dialog = GameStateLayer::create(&level, static_cast<int>(State::won));
  if (dialog) dialog->setWinAtt(level.getScore(), level.getStars(), fruit, energy);
  return dialog;
}

void openStart(int level) { EvtLayer::addToScene(GameReadyLayer::create(level, 1, 0), 0, 0); }

BaseDialog* boosterOffer(int tool, int kind, std::function<void()> afterShop) {
  GameAddTool* dialog = GameAddTool::create(tool, kind);
  // The callback is attached after the making. If no dialog came of it, the callback is dropped
  // and never runs.
  if (dialog) dialog->afterShopCallback = std::move(afterShop);
  return dialog;
}

engine::Node* itemShop(std::function<void()> afterShop) {
  ShopItemDialog* prompt = ShopItemDialog::createDiamondPrompt();
  prompt->shopExitFunc = std::move(afterShop);
  return prompt;
}

bool askForReview() { return MCommentLayer::show(false); }

engine::Node* shareOffer(int code, int level, int score) { return ShareLayer::create(code, level, score); }

void openSideStart(int map) { EvtLayer::addToScene(FuXianPlayLayer::create(map), 0, 0); }

void openSideNext(BaseGameLayer& level) { EvtLayer::addToScene(FuXianNextMap::create(&level), 0, 0); }

void openSideWin(BaseGameLayer& level) { EvtLayer::addToScene(FuXianGameWinLayer::create(&level), 0, 0); }

void openJuiceStart(int level) { EvtLayer::addToScene(ActionReadyLayer::create(level, 0, 0), 0, 0); }

void openJuiceResult(JuiceEnd end) {
  // allWon, for example, arrives there as 5.
  EvtLayer::addToScene(ActionOverLayer::create(static_cast<int>(end), 0), 0, 0);
}

engine::Node* activityResult(int score, ActivityNews news) {
  // betterRank arrives as show type 3 and none as 1, so none still opens a result.
  return ActivityAccount::create(score, static_cast<ActivityAccount::ShowType>(news));
}

}  // namespace level_screens
