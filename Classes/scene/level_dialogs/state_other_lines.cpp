// GameStateLayer in the levels of the juice event and of the side line.

#include <cstdlib>

#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/level_dialogs/juice_path.h"
#include "Classes/scene/level_dialogs/more_moves.h"
#include "Classes/scene/play/base_game_layer.h"
#include "engine/skeleton/skeleton.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "logic/config_revive.h"
#include "logic/logic.h"

using engine::fillText;

namespace {

constexpr int kJuiceEventOffers = 4;

}  // namespace

// --- Five more moves: for an item when the player has one, else for diamonds

void GameStateLayer::offerRevival(const char* forDiamonds, const char* forItem, const char* diamondLabel) {
  // In the juice event a tap counts only while getTouch() is true, and touchChange() is called
  // before anything is spent. The side line takes every tap.
  const auto takesTap = [this] {
    if (state_ != State::juiceOutOfMoves) return true;
    if (!logic().getTouch()) return false;
    logic().touchChange();
    return true;
  };
  ui_.onClick(forDiamonds, [this, takesTap] {
    if (takesTap()) reviveForDiamonds();
  });
  ui_.onClick(forItem, [this, takesTap] {
    // The moves are given only if usetool() succeeds, so a missing item can't buy them. takesTap()
    // must be asked first, or a refused tap would still use up the item.
    if (takesTap() && logic().usetool(Item::fiveMoves, 1, nullptr, 0)) goOn(more_moves::kPaid);
  });

  const int owned = logic().gettoolnum(Item::fiveMoves);
  // Exactly one of the two buttons shows: with 0 items the one for diamonds, with 1 or more the
  // one for the item.
  ui_.show(forDiamonds, owned < 1);
  ui_.show(forItem, owned > 0);
  ui_.part(forItem).setText("tishi_yj_1/txt", owned);
  ui_.setText("star", more_moves::kDiamondsOnOtherLines);
  pulse(ui_.find(forDiamonds));
  pulse(ui_.find(forItem));

  const auto showDiamonds = [this, diamondLabel](float) {
    ui_.setText(diamondLabel, logic().player.getDiamond());
  };
  showDiamonds(0);
  // The amount can change while the dialog is open, for instance through the shop, so it is read
  // again every 0.1 s. The direct call above fills the label without waiting for the first tick.
  schedule("diamonds", engine::TimerPlan::every(0.1f), showDiamonds);
}

void GameStateLayer::reviveForDiamonds() {
  constexpr int kPrice = more_moves::kDiamondsOnOtherLines;
  // 49 diamonds open the shop and 50 are enough. The dialog stays open in the first case, so the
  // player can tap again.
  if (logic().player.getDiamond() < kPrice)
    return openDiamondShop({}, state_ == State::sideOutOfMoves ? ChildTag::shopFromOffer : 0);
  logic().addcoin(Item::diamond, -kPrice);
  logic().up_use_tool(Item::diamond, kPrice, "fuhuo");
  goOn(more_moves::kPaid);
}

// --- The juice event

void GameStateLayer::activityZero() {
  // The layout must be loaded first, since everything below looks up its nodes.
  load("ui/hd_cg_2");
  offerRevival("btn_go", "btn_go_0", "txt_zs");
  ui_.setText("txt_sycs_suzi", logic().getActionResurrection());
  ui_.setText("txt_duihua", getzhstr("activity_fuhuo"));
  ui_.onClick("btn_guanbi", [this] {
    closeLayer();
    gameLayer_->backToMain();
  });
  initLevelPos();

  // The free way is hidden until an offer proves to have one; showFreeWay() brings the node back.
  ui_.hide("down");
  const engine::Held<CfgReviveItem> offer = ConfigRevive::getInstance()->getCanShowCfg(kJuiceEventOffers, 1);
  if (!offer || !isFreeWayOpen(*offer)) return;
  showFreeWay(*offer);
  // The id is copied because the tap comes after this method has returned. On level 7 the key is
  // hd_revive7, for both the click report and the share.
  ui_.onClick("btn_share", [this, id = offer->getId()] {
    const std::string key = fillText("hd_revive%d", {logic().getCurrentLevel()});
    logic().up_click("hd_fail_share_relive", key);
    shareForMoves(key, id);
  });
  ui_.onClick("btn_shiping", [] {
    // The moves for this video come later, through evtListener().
    showRecordedVideo(AdPosition::juiceOutOfMovesVideo, logic().getCurrentLevel());
    logic().up_click(AdPosition::juiceOutOfMovesVideo, std::to_string(logic().getCurrentLevel()));
  });
}

// Serves both the pause and the revival dialog, which differ in the trail's animation and the tip.
// For the revival, rand() % 3 + 1 picks a tip from 1 to 3: a rand() of 7 gives activity_fuhuo_2.
void GameStateLayer::initLevelPos() {
  const bool isPause = state_ == State::paused;
  const int stage = logic().getCurrentLevel();
  const JuicePath path(ui_, stage, isPause ? 43 : 0);
  path.trail()->play(0, fillText(isPause ? "loop%d" : "wrong%d", {stage}), true);
  JuicePath::bob(*path.marker());
  const std::string tip =
      isPause ? JuicePath::randomTipKey() : fillText("activity_fuhuo_%d", {std::rand() % 3 + 1});
  ui_.setText("Panel_15/middle_txt", getzhstr(tip));
}

// --- The side line

void GameStateLayer::showSideProgress() {
  // Both side-line dialogs call this right after load(), because it fills nodes of the layout just
  // loaded.
  showLevelTitle(ui_, logic().getCurrentLevel());
  ui_.setText("df_di/df_sz", gameLayer_->getScore());
  showStageProgress(ui_, percentAtStage(logic().getFxLevelInner()));
  showStageMarks(ui_, logic().getCurrentLevel(), logic().getFxLevelInner());
}

void GameStateLayer::fuxianFail() {
  load("ui/fx_zlyc");
  showSideProgress();
  ui_.onClick("btn_hq", [this] { closeThen([this] { gameLayer_->restartLevel(); }); });
  ui_.onClick("btn_guanbi", [this] { closeThen([this] { gameLayer_->backToMain(); }); });
  showAdIfDue(AdPosition::sideLevelLost, logic().getCurrentLevel());
}

void GameStateLayer::fuxianZero() {
  load("ui/fx_fhjm");
  showSideProgress();
  offerRevival("btn_hq", "btn_go", "zs/zsnum");
  ui_.onClick("zs/but_zsjia", [] { openDiamondShop(); });
  // Refusing the offer leads to the failed dialog, opened once this one has closed.
  ui_.onClick("btn_guanbi", [this] { closeThen([this] { gameLayer_->showGameFailedLayer(); }); });
}
