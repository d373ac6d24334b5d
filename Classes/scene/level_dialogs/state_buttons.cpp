// What the buttons of GameStateLayer do on the main line and in the pause, and what its videos bring.

#include "Classes/config/config_tool.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/level_dialogs/box_gift_reward.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/level_dialogs/more_moves.h"
#include "Classes/scene/play/base_game_layer.h"
#include "framework/game_tj.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"

using engine::fillText;

namespace {

// The box holds prizes of the wheel.
bool isGiftBoxOffered(const char* video) {
  // An empty wheel would leave the box without prizes, so the video isn't offered then even if an
  // ad is ready.
  return logic().isAd(video, -1, 1) && !logic().turntable.entries.empty();
}

}  // namespace

// A dialog has only some of them.
void GameStateLayer::bindButtons() {
  struct Binding {
    const char* name;
    bool pulses;
    std::function<void()> action;
  };
  // One table serves the different dialogs: a button that the loaded layout lacks is skipped
  // below. Actions that leave the dialog go through closeThen(), while the purchases and videos
  // start with the dialog still open, since they may fail or be cancelled.
  const Binding bindings[] = {
      {"btn_guanbi", false, [this] { closeThen([this] { onClose(); }); }},
      {"btn_resume", false, [this] { closeThen([this] { onClose(); }); }},
      {"btn_chongwan", false, [this] { closeThen([this] { onRetry("pause_retry"); }); }},
      {"btn_zaishiyici", false, [this] { closeThen([this] { onRetry("fail_retry"); }); }},
      {"btn_tuichu", false, [this] { closeThen([this] { onQuit(); }); }},
      {"btn_tuichuyouxi", false,
       [this] {
         closeThen([this] {
           report("pause_exit");
           closeNativeAd();
           gameLayer_->backToMain();
         });
       }},
      {"btn_xy", true, [this] { closeThen([this] { onNext(); }); }},
      {"btn_jxyx", true, [this] { closeThen([this] { useOwnMoves(); }); }},
      {"btn_jixuyouxi", true, [this] { buyMovesForDiamonds(); }},
      {"btn_jixuyouxi_0", true, [this] { buyMovesForMoney(); }},
      {"btn_shiping", false, [this] { offerVideo(AdPosition::outOfMovesVideo, "fail_video_relive"); }},
      {"btn_video", false,
       [this] {
         closeNativeAd();
         offerVideo(AdPosition::levelLostVideo, AdPosition::levelLostVideo);
       }},
      {"btn_xyg", true, [] {
         const std::string level = std::to_string(logic().getCurrentLevel());
         logic().showVedioAd(AdPosition::levelWonVideo, level);
         logic().up_click(AdPosition::levelWonVideo, level);
       }}};
  for (const Binding& binding : bindings) {
    engine::Node* button = ui_.tryFind(binding.name);
    if (!button) continue;
    ui_.onClick(binding.name, binding.action);
    if (binding.pulses) pulse(button);
  }

  // Without the video beside it, the other button takes the middle.
  const auto offerGiftBox = [this](const char* position, const char* video, const char* other,
                                   float toMiddle) {
    const bool isOffered = isGiftBoxOffered(position);
    ui_.show(video, isOffered);
    // The shift is added to the button's current x, so this must run once per loaded layout; a
    // second run would move it another 135 or 130.
    if (!isOffered) ui_.find(other)->setX(ui_.find(other)->x() + toMiddle);
  };
  if (state_ == State::lost) offerGiftBox(AdPosition::levelLostVideo, "btn_video", "btn_zaishiyici", 135);
  if (state_ == State::won) offerGiftBox(AdPosition::levelWonVideo, "btn_xyg", "btn_xy", 130);
}

// Closes the layer and leaves the action to its exit callback. The action is moved out before it
// is called, so if the callback fires again it finds nothing to run and a level can't be restarted
// or left twice.
void GameStateLayer::closeThen(std::function<void()> action) {
  closeLayer();
  setExitCallback(inThisScene([action = std::move(action)]() mutable {
    if (const auto once = std::exchange(action, nullptr)) once();
  }));
}

void GameStateLayer::report(const char* click) const {
  logic().up_click(click, std::to_string(levelNumber()));
}

// --- The ways out

void GameStateLayer::onClose() {
  // Refusing more moves leads to the failed dialog, not out of the level. Closing a won or lost
  // dialog goes back to the main scene, and in the remaining states the layer just closes and the
  // click is reported.
  if (state_ == State::outOfMoves) {
    gameLayer_->showGameFailedLayer();
    return report("relive_cancel");
  }
  closeNativeAd();
  if (state_ != State::won && state_ != State::lost) return report("pause_cancel");
  // The funnel event needs a step for this level, and step is empty for levels that have none.
  const std::optional<int> step = FunnelStep::ofLevel(levelNumber(), FunnelStep::InLevel::endSelect);
  if (state_ == State::won && gameLayer_->isMainLine() && step) logic().eventTest(*step, FunnelValue::close);
  report(state_ == State::won ? "win_cancel" : "fail_cancel");
  gameLayer_->backToMain();
}

// The main line and the side line restart the level. Elsewhere a lost level goes back to the main
// scene, and a pause does nothing beyond the closing already done by closeThen().
void GameStateLayer::onRetry(const char* click) {
  closeNativeAd();
  report(click);
  const SCENE_JION family = logic().getSceneJion();
  if (family == SCENE_JION_MAIN || family == SCENE_JION_SIDE_LINE)
    gameLayer_->restartLevel();
  else if (state_ == State::lost)  // a pause just ends
    gameLayer_->backToMain();
}

void GameStateLayer::onQuit() {
  closeNativeAd();
  // The juice event opens its own result and reports the failure, so it returns before
  // backToMain().
  if (logic().getSceneJion() == SCENE_JION_JUICE_EVENT) {
    level_screens::openJuiceResult(level_screens::JuiceEnd::quitting);
    return gameLayer_->reportFailure(gameLayer_->getLevelInfo().getId());
  }
  if (logic().getSceneJion() == SCENE_JION_MAIN) report("pause_exit");
  gameLayer_->backToMain();
}

void GameStateLayer::onNext() {
  // Only the main line goes on to a next level from here; wins elsewhere return to the main scene.
  if (logic().getSceneJion() != SCENE_JION_MAIN) return gameLayer_->backToMain();
  report("win_next");
  gameLayer_->nextLevel();
}

// --- More moves

void GameStateLayer::goOn(int moves) {
  // The juice event has its own call to make for each revival, whether it was paid for, shared or
  // earned by a video, since they all end here.
  if (state_ == State::juiceOutOfMoves) logic().activityFuhuo();
  gameLayer_->addStepGoonGame(moves, ContinueKind::bought);
  closeLayer();
}

// Runs as a closeThen() action, so unlike goOn() it doesn't close the layer. The voucher is spent
// first, which leaves the player's own five-moves items untouched.
void GameStateLayer::useOwnMoves() {
  if (more_moves::hasVoucher()) {
    logic().up_bonus("free_morestep5", 1, 0, 1, "");
    logic().addtool(Item::firstRescue, -1, false, 0);
    return gameLayer_->addStepGoonGame(more_moves::kPaid, ContinueKind::voucher);
  }
  logic().usetool(Item::fiveMoves, 1, nullptr, 0);
  gameLayer_->addStepGoonGame(more_moves::kPaid, ContinueKind::ownedItem);
}

void GameStateLayer::buyMovesForDiamonds() {
  // With too few diamonds the dialog stays open under the shop, and the callback refreshes the
  // number shown, so the player can press the button again after buying.
  if (!more_moves::canPayDiamonds())
    return openDiamondShop(whileOpen([this] { ui_.setText("txt_zs", logic().player.getDiamond()); }));
  closeThen([this] {
    // The balance is checked again because this runs after closing, and it may have changed since
    // the tap. Without the check the deduction could exceed what the player has.
    if (more_moves::canPayDiamonds()) {
      const CfgToolInfo& item = more_moves::item();
      logic().up_buytool(item.getItemid(), "normal tool", 1, item.getDiamond(), GameCurrencyType::COIN);
      logic().addcoin(Item::diamond, -static_cast<int>(item.getDiamond()));
      gameLayer_->addStepGoonGame(more_moves::kPaid, ContinueKind::bought);
    }
    report("fail_buy_relive");
  });
}

void GameStateLayer::buyMovesForMoney() {
  // The grant is prepared before the order goes out, and the callback holds it instead of this,
  // because payment may finish after the dialog is gone.
  const auto onPaid = [grant = grantingPaidMoves()](int paid) {
    // A payment for another price point grants nothing here.
    if (paid != more_moves::kPricePoint) return;
    const CfgToolInfo& item = more_moves::item();
    logic().up_paytool(item.getItemid(), Logic::getPriceById(paid, 0), item.getDiamond());
    grant();
  };
  logic().orderPay(more_moves::kPricePoint, onPaid, fillText("%d_%d", {Item::fiveMoves, 1}), 0);
  report("fail_buy_relive_money");
}

// Makes sure that paid moves aren't lost. While the dialog is open the callback sets isUsed and
// play goes on with five moves; once it has closed, the flag stays false and the player gets one
// five-moves item to keep instead.
std::function<void()> GameStateLayer::grantingPaidMoves() {
  const auto playOn = whileOpen([this](bool& isUsed) {
    isUsed = true;
    goOn(more_moves::kPaid);
  });
  return [playOn] {
    bool isUsed = false;
    playOn(isUsed);
    if (!isUsed) logic().addtool(Item::fiveMoves, 1, true, 0);
  };
}

// --- Videos

bool GameStateLayer::checkVideo() const {
  // The position depends on the state, because the juice event has its own. getVideo() on the game
  // layer rules the video out even when an ad is ready.
  const char* position =
      state_ == State::juiceOutOfMoves ? AdPosition::juiceOutOfMovesVideo : AdPosition::outOfMovesVideo;
  return !gameLayer_->getVideo() && logic().isAd(position, logic().getCurrentLevel(), 1);
}

void GameStateLayer::offerVideo(const char* position, const char* click) {
  if (logic().isAd(position, levelNumber(), 1))
    showRecordedVideo(position, levelNumber());
  else
    showtip("ad_not_ready");
  // The click is reported whether or not an ad was ready.
  report(click);
}

// Shows the video and appends the level to the list stored for its position, saved at once. A
// stored 12 becomes 12,15 after a video on level 15. The reward isn't given here but in
// evtListener(), when the video has been watched.
void GameStateLayer::showRecordedVideo(const char* position, int level) {
  logic().showVedioAd(position, std::to_string(level));
  QMUserDefault& store = *QMUserDefault::getInstance();
  const std::string key = fillText("s_%s", {position});
  store.setStringForKey(key, fillText("%s,%d", {store.getStringForKey(key), level}));
  store.save();
}

void GameStateLayer::initEvt() { listenTo({Event::videoWatched}); }

// Gives the reward for a watched video. The event carries only the position, so the state is
// checked too: moves are granted only in a dialog that offers them, and either out-of-moves
// position will do.
int GameStateLayer::evtListener(int, int, int, const std::string& position) {
  if (!isOpen()) return 0;
  const bool offersMoves = state_ == State::outOfMoves || state_ == State::juiceOutOfMoves;
  if (offersMoves &&
      (position == AdPosition::outOfMovesVideo || position == AdPosition::juiceOutOfMovesVideo)) {
    logic().up_bonus_tool(Item::threeMoves, 1, 10, "");
    goOn(more_moves::kFree);
  }
  if (position == AdPosition::levelWonVideo) openGiftBox("btn_xyg");
  if (position == AdPosition::levelLostVideo) openGiftBox("btn_video");
  return 0;
}

// The button doubles as a check that this dialog offers the box: where the layout lacks it,
// nothing opens. Disabling it stops a second video for the same level result, and its pulse ends
// with it.
void GameStateLayer::openGiftBox(const char* name) {
  auto* button = ui_.tryFind<engine::Button>(name);
  if (!button) return;
  button->setEnabled(false);
  button->stopAllActions();
  addChild(BoxGiftReward::create(), 1111);
}
