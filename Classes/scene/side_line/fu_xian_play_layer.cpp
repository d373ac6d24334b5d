/*
 * Lets the player start a map for one life, in step with the server. A tap on play sends the
 * lowered number of lives and moves phase_ from idle to awaitingServer, while the local record
 * stays as it was. The answer leads to doPlayAction(), which takes the life locally and changes
 * the scene. A failure leads to stopWaiting(), which returns to idle and sends the unchanged
 * record.
 */
#include "Classes/scene/side_line/fu_xian_play_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/side_line/fu_xian_lv_rank_layer.h"
#include "Classes/scene/side_line/side_progress.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "net/net.h"
#include "net/requests/event_requests.h"

using namespace engine;

FuXianPlayLayer* FuXianPlayLayer::create(int map) { return createWith<FuXianPlayLayer>(map); }

FuXianPlayLayer::FuXianPlayLayer() = default;
// A dialog destroyed while it waits must still send the record again. In the other phases this
// does nothing.
FuXianPlayLayer::~FuXianPlayLayer() { stopWaiting(); }

bool FuXianPlayLayer::init(int map) {
  if (map < 1 || !BaseDialog::init()) return false;
  // When all maps are passed, topMap() is one above the count; the cap then opens the last map.
  map_ = std::min(map, side_line::mapCount());
  level_ = side_line::levelOf(map_, 1);

  ui_ = loadContent("ui/fx_ks");
  showLevelTitle(ui_, map_, "_");
  showStageProgress(ui_, 0);
  showStageMarks(ui_, map_, 1);
  ui_.onClick("btn_guanbi", [this] { onClickClose(); });
  ui_.onClick("btn_kaishi", [this] { onClickPlay(); });
  pulse(ui_.find("btn_kaishi"));

  Node* picture = Image::create("ui/fxgk/fx_bjt.png");
  if (level_) picture = createModeHost(level_->getLevelModeType(), 10);
  ranks_ = FuXianLvRankLayer::dockAt(ui_, picture, map_, LevelRankBoard::kNoScore, 315);
  ranks_->isBusy = [this] { return phase_ != Phase::idle; };
  return true;
}

void FuXianPlayLayer::initEvt() {
  onEvent(Command::submitSideLineData, [this](int) {
    const bool isOfAnother = Net::getInstanse()->awaitsNewer(Command::submitSideLineData);
    // The start needs both: this dialog is waiting, and no newer submission is still to be
    // answered. Otherwise an answer to something else would start the level.
    if (phase_ == Phase::awaitingServer && !isOfAnother) doPlayAction();
  });
  onEvent(Event::sideLineSubmitFailed, [this](int value) {
    if (value == -1) stopWaiting();
  });
}

void FuXianPlayLayer::onClickClose() {
  // While the server is asked, or the start is under way, the dialog can't be closed by its
  // button.
  if (phase_ != Phase::idle) return;
  phase_ = Phase::leaving;
  closeLayer();
  if (SceneManager::getInstance()->getRunningSceneTag() != kSceneLevel) return;
  if (BaseGameLayer* level = GameScene::playLayer()) level->backToMain();
}

void FuXianPlayLayer::onClickPlay() {
  logic().setCurrentLevel(map_);
  logic().setFxLevelInner(1);
  if (phase_ != Phase::idle || !level_ || !hasMapFile(*level_)) return;
  if (FTUEManager::getInstance()->isDoingFTUE()) FTUEManager::getInstance()->finishFTUE(false);

  const int lives = logic().fxBase.getLife();
  if (lives < 1) {
    FuXianEnergyTip* offer = FuXianEnergyTip::create();
    // A life gained in the offer repeats the whole tap, with all its checks.
    offer->afterLife = [this] { onClickPlay(); };
    return addChild(offer, 22);
  }
  if (!Logic::ifHaveNet()) return showtip("net_busy");
  phase_ = Phase::awaitingServer;
  // With 3 lives, 2 are sent and fxBase keeps 3 until doPlayAction() lowers it.
  nt_FxDataSubmit(lives - 1);
}

void FuXianPlayLayer::nt_FxDataSubmit(int life) {
  side_line::submissionOf(life).send(std::function<void()>(whileOpen([this] { stopWaiting(); })), true);
}

// The life may have been taken all the same, or still be. So the record goes out again, with it.
void FuXianPlayLayer::stopWaiting() {
  if (phase_ != Phase::awaitingServer) return;
  phase_ = Phase::idle;
  logic().nt_FxDataSubmit(false);
}

void FuXianPlayLayer::doPlayAction() {
  // Set first, so that neither a second answer nor the destructor's stopWaiting() acts on this
  // start.
  phase_ = Phase::leaving;
  logic().fxBase.setLife(logic().fxBase.getLife() - 1);
  logic().nt_FxDataSubmit(false);  // the record may have gone out once more meanwhile, with that life
  ranks_->stopFilling();
  audio_enegy(0);

  Node* life = addPicture(*content(), "ui/fxgk/fx_cgtb.png", kLifeCounter, 2);
  life->setScale(0.5f);
  life->run(sequence({lifeFlightTo(*ui_.find("btn_kaishi"), {104, 0}).move, wait(0.2f), call([this] {
                        closeLayer();
                        Scene* scene = GameScene::createScene(level_, std::vector<int>(), nullptr);
                        SceneManager::getInstance()->replaceScene(scene, kSceneLevel);
                      })}));
}
