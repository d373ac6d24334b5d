/*
 * Builds the dialog before a stage, moves the marker along the path and then replaces the scene
 * with the level. init must fill the booster picker and the path before initLevelPos or a tap on
 * btn_go uses them. That tap leads through go, which checks the network, the level and canStart;
 * the first stage also waits for the life to be confirmed, while a later one goes straight to
 * start. start pays for the boosters and closes the dialog, and launch follows a moment later.
 */
#include "Classes/scene/juice_event/action_ready_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/all_action_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "framework/views/toast.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kRevivesInALevel = 3;

std::string restAt(int stage) { return fillText("loop%d", {stage}); }

void launch(int stage, const BaseLevelInfo* level, const std::vector<int>& boosters) {
  // Only the first stage resets the level and the juice; later ones carry on with what the run has
  // so far.
  if (stage == 1) {
    logic().setCurrentLevel(1);
    logic().setJuiceCounts(0);
  }
  // Set anew for each stage, so revives left over from one stage don't add to the next.
  logic().setActionResurrection(kRevivesInALevel);
  SceneManager::getInstance()->replaceScene(GameScene::createScene(level, boosters, nullptr), kSceneLevel);
}

}  // namespace

bool ActionReadyLayer::init(int stage, int, float delay) {
  if (delay > 0) setDelay(delay);
  if (!BaseDialog::init()) return false;
  stage_ = stage;
  level_ = AllLevelInfo::getInstance()->getBaseLevelInfoById(
      AllActionInfo::getInstance()->getInfoBylevel(stage).getLevelId());
  if (stage == 1)
    logic().setJuiceCounts(0);
  else
    audio_stop_bg();

  ui_ = loadContent("ui/hd_cg_1");
  ui_.onClick("btn_guanbi", [this] {
    if (stage_ == 1) return closeLayer();
    addToScene(ActionOverLayer::create(ActionOverLayer::kQuit, 0), 0, 0);
  });
  ui_.onClick("btn_go", [this] { go(); });
  pulse(ui_.find("btn_go"));
  ui_.show("btn_go/go", stage == 1);
  ui_.show("btn_go/go_0", stage != 1);
  ui_.setText("wz/middle_txt", getzhstr(JuicePath::randomTipKey()));
  boosters_.emplace(ui_, logic().getFailCounts(stage));
  initLevelPos();
  return true;
}

void ActionReadyLayer::initLevelPos() {
  const JuicePath& path = path_.emplace(ui_, stage_);
  if (stage_ == 1) {
    path.trail()->play(0, restAt(1), true);
    return JuicePath::bob(*path.marker());
  }
  // For stage 3 the marker starts at place 2 while the trail plays loop2; after a second 2start3
  // is queued and then loop3, which repeats.
  const Vec2 from = path.markerPlace(stage_ - 1), to = path.markerPlace(stage_);
  path.marker()->setPosition(from);
  path.trail()->queue(0, restAt(stage_ - 1), false);
  // This runs after init has returned, so it takes the two points by value and reaches the path
  // through the member.
  const auto hop = [this, from, to] {
    path_->trail()->queue(0, fillText("%dstart%d", {stage_ - 1, stage_}), false);
    path_->trail()->queue(0, restAt(stage_), true);
    // The top of the hop lies 100 above the midpoint: from (100, 200) to (300, 260) it is (200,
    // 330).
    const Vec2 summit{(from.x + to.x) / 2, (from.y + to.y) / 2 + 100};
    path_->marker()->run(sequence(
        {bezierTo(1, {to, from, summit}), callWithNode([](Node* marker) { JuicePath::bob(*marker); })}));
  };
  run(sequence({wait(1), call(hop)}));
  addGuiceMotion();
}

// The juice of the stage before counts at once, and shows when it has landed.
void ActionReadyLayer::addGuiceMotion() {
  const int won = stage_ - 1;
  const std::vector<int> reward = Logic::getActivityRewardById(won);
  if (!reward.empty()) logic().setJuiceCounts(logic().getJuiceCounts() + reward.front());

  // The cell of the stage just won shows only while the juice is in the air; land hides it again.
  path_->cell(won)->setVisible(true);
  Node* juice = Image::create("ui/hdgq/hd_gz.png");
  juice->setPosition(path_->cellPlace(won) + Vec2{67, -21});
  ui_.find("page")->addChild(juice, 12);
  const auto land = [this, won](Node* landed) {
    path_->cell(won)->setVisible(false);
    ui_.find("lj/pic_beizi")->run(sequence({scaleTo(0.2f, 1), scaleTo(0.2f, 0.8f)}));
    ui_.setText("lj/txt", logic().getJuiceCounts());
    landed->removeFromParent();
  };
  juice->run(sequence({moveTo(1, {291, 655}), callWithNode(land)}));
}

// The server must not take the life for a run that then can't begin.
void ActionReadyLayer::go() {
  // The order matters: canStart dereferences level_, so the null check must come before it.
  if (!logic().ifHaveNet() || !level_ || !canStart()) return;
  if (stage_ != 1) return start();
  confirmChange(
      SubmitState::juiceEvent, [] { logic().nt_subtmitActivity(logic().ac_changeActionTime(-1)); },
      [this] {
        // Time may pass between the tap and this callback, so the check is repeated before the
        // local life count changes.
        if (!canStart()) return;
        logic().changeActionTime(-1);
        start();
      },
      this);
}

bool ActionReadyLayer::canStart() const {
  if (hasMapFile(*level_)) return boosters_->checkFruit();
  Toast::showText("File is not Eixt!");
  return false;
}

void ActionReadyLayer::start() {
  boosters_->pay("zq fruit cost");
  // Keeps a second tap from paying for the boosters twice while the scene change is pending.
  ui_.widget("btn_go")->setTouchEnabled(false);
  const auto enter = [stage = stage_, level = level_, boosters = boosters_->chosen()] {
    launch(stage, level, boosters);
  };
  // The action belongs to the running scene and holds copies of its values, since the dialog
  // closes right away and an action of its own could go with it.
  SceneManager::getInstance()->getRunningScene()->run(sequence({wait(0.215f), call(enter)}));
  closeLayer();
  if (FTUEManager& tutorial = *FTUEManager::getInstance(); tutorial.isDoingFTUE()) tutorial.finishFTUE(false);
}
