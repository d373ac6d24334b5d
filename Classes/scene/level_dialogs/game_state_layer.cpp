// Which dialog a state gets, the pause and the loss, and what most of them share.

#include "Classes/scene/level_dialogs/game_state_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/rank_dock.h"
#include "Classes/scene/play/base_game_layer.h"
#include "engine/widgets/check_box.h"
#include "framework/names/ad_positions.h"
#include "logic/logic.h"

namespace {

// Tells finish to skip the gifts; the juice pause and the quit dialog pass it.
constexpr int kNoGifts = -1;

// The meaning of the value depends on the position: finish passes the level's number, buildFail
// also passes a count of failures.
void showGifts(int position, int value) {
  for (const int kind : {GiftKind::pack, GiftKind::item})
    PWManager::getInstance()->show(kind, position, value, false);
}

}  // namespace

GameStateLayer* GameStateLayer::create(BaseGameLayer* gameLayer, int state) {
  return engine::createWith<GameStateLayer>(gameLayer, state);
}

GameStateLayer::GameStateLayer() = default;
GameStateLayer::~GameStateLayer() = default;

// A false result makes create return null, so callers must be ready for that. The state is stored
// before anything is built, because showSpeech and onEnter branch on it.
bool GameStateLayer::init(BaseGameLayer* gameLayer, int state) {
  if (!BaseDialog::init()) return false;
  gameLayer_ = gameLayer;
  state_ = static_cast<State>(state);
  // Tasks are submitted when a level is paused, won or lost. An offer of more moves and the
  // question about quitting leave them alone.
  if (state_ == State::lost || state_ == State::won || state_ == State::paused) {
    logic().sumbitDailyTask();
    logic().sumbitTimeTask();
  }

  switch (state_) {
    case State::outOfMoves:
      // The offer is built before gifts and ad, so an offer that cannot be made shows neither.
      if (!buildOffer()) return false;
      finish(GiftPosition::levelPage3, "stepzero_left%d");
      showAdIfDue(AdPosition::levelLost, levelNumber());
      return true;
    case State::won:
      buildWin();
      finish(GiftPosition::levelPage1, "gamewin%d");
      return true;
    case State::paused:
      buildPause();
      showAdIfDue(AdPosition::pause, levelNumber());
      return true;
    case State::quitting:
      load("ui/yxjm_tcyx");
      finish(kNoGifts, nullptr);
      return true;
    case State::lost:
      buildFail();
      return true;
    case State::juiceOutOfMoves:
      showAdIfDue(AdPosition::juiceLevelLost, logic().getCurrentLevel());
      voice_addstep();
      activityZero();
      return true;
    case State::sideLost:
      fuxianFail();
      return true;
    case State::sideOutOfMoves:
      voice_addstep();
      fuxianZero();
      return true;
  }
  return false;
}

// In the pause and after a loss, the native ad takes the banner's place.
void GameStateLayer::onEnter() {
  if (state_ != State::paused && state_ != State::lost) return BaseDialog::onEnter();
  // Goes past BaseDialog's version to the one above it, so whatever BaseDialog adds on entering is
  // skipped for these two states.
  EvtLayer::onEnter();
  closeBanner();
}

// Must run before finish, which looks up texts, buttons and switches in ui_.
void GameStateLayer::load(const std::string& file) {
  ui_ = loadContent(file);
  ui_.root()->setName("bg");
}

int GameStateLayer::levelNumber() const { return gameLayer_->getLevelInfo().getNum(); }

void GameStateLayer::buildPause() {
  // The juice event has a pause file of its own, with no gifts, speech or native ad; initLevelPos
  // completes it once the buttons are bound.
  if (logic().getSceneJion() == SCENE_JION_JUICE_EVENT) {
    load("ui/yxjm_zt_hd");
    finish(kNoGifts, nullptr);
    return initLevelPos();
  }
  load("ui/yxjm_zt");
  ui_.fill("txt_guanka", {levelNumber()});
  // The picture's y lies within the centred content, so the centring offset is added before the
  // sum is taken from the window's height. With a height of 1136, an offset of 80 and a y of 600,
  // the ad gets 1136 - 680 + 200 = 656.
  openNativeAd({522, 326}, windowSize().height - (centringOffset().y + ui_.find("Image_1")->y()) + 200);
  if (logic().getSceneJion() == SCENE_JION_ACTIVITY) {  // its level can't be begun again
    ui_.setPicture("btn_chongwan/image", "ui/yxjm/AN_jixuyouxi1.png");
    ui_.hide("btn_resume");
  }
  finish(GiftPosition::levelPage2, nullptr);
}

void GameStateLayer::buildFail() {
  load("ui/yxjm_yxsb");
  ui_.fill("txt_guanka", {levelNumber()});
  checkLivesAfter(0.5f);
  openNativeAd(ui_.find("Image_20")->size(), windowCentre().y - 223);
  finish(GiftPosition::levelPage4, "gamefail_%d");
  // These gifts come on top of those that finish has shown for the page.
  showGifts(GiftPosition::levelFailed, gameLayer_->getAllFailCounts());
}

// The last step of a dialog whose file is loaded. The key is a pattern for the level's mode: mode
// 2 turns "gamewin%d" into "gamewin2". A file with the music switch must hold the other two as
// well, since bindSwitches looks them up without a test.
void GameStateLayer::finish(int giftPosition, const char* speechKey) {
  if (giftPosition != kNoGifts) showGifts(giftPosition, levelNumber());
  if (speechKey) showSpeech(engine::fillText(speechKey, {gameLayer_->getLevelInfo().getLevelModeType()}));
  bindButtons();
  if (ui_.tryFind("ck_music_0")) bindSwitches();
}

void GameStateLayer::showSpeech(const std::string& key) {
  if (state_ != State::outOfMoves) return ui_.setText("txt_duihua", getzhstr(key));
  const int left = gameLayer_->getLeftValue();
  const std::string singular = key + "_1";
  // An untranslated key comes back unchanged, which is how a missing singular text is noticed.
  // With 1 left in English, "stepzero_left2" becomes "stepzero_left2_1" if that text exists; with
  // 3 left the plain key is used and filled with 3.
  const bool isSingular = left == 1 && Logic::isEn() && translated(singular) != singular;
  ui_.setText("txt_duihua", engine::fillText(getzhstr(isSingular ? singular : key), {left}));
}

void GameStateLayer::bindSwitches() {
  const auto bind = [this](const char* name, bool isOn, std::function<void(bool)> store) {
    auto* box = ui_.find<engine::CheckBox>(name);
    box->setTicked(isOn);
    Ui(box).show("off", !isOn);
    // Set after the first tick, so showing the stored state does not go through store.
    box->setChangeHandler([store = std::move(store)](engine::CheckBox* changed, bool on) {
      Ui(changed).show("off", !on);
      store(on);
    });
  };
  constexpr int kLevelMusic = 2, kBossMusic = 3;
  const int music =
      gameLayer_->getLevelInfo().getLevelModeType() == LevelModeType::boss ? kBossMusic : kLevelMusic;
  // Music is stored as a number rather than a flag: 0 for off, 3 in a boss level and 2 in others.
  bind("ck_music_0", logic().isMusicOn(), [music](bool on) { logic().setMusicOnOff(on ? music : 0); });
  bind("ck_effect_0", logic().isMusicEffectOn(), [](bool on) { logic().setMusicEffectOnOff(on); });
  bind("ck_tz_0", logic().isNoticeOn(), [](bool on) { logic().setNoticeOnOff(on); });
}

void GameStateLayer::checkLivesAfter(float seconds) {
  // Lives are read when the timer fires, not when the dialog is built. With a cost of 5, a player
  // with 4 lives gets the lives dialog and one with 5 does not.
  scheduleOnce("delayEnegy", seconds, [] {
    if (!logic().isUnlimitEnegy() && logic().getenegy() < logic().getEnegyCost()) openLivesDialog();
  });
}

void GameStateLayer::showAdIfDue(const char* position, int level) {
  // The same position and level serve for the question and the showing, so the two must stay in
  // step.
  if (logic().isAd(position, level, 0)) logic().showAd(position, std::to_string(level), true);
}
