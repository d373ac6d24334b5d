// The signs under the house, and the show in which the tree grows.
#include "Classes/audio/audio.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "Classes/scene/tree/tree_heads.h"
#include "Classes/scene/tree/tree_info_layer.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/tree_upgrade.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "framework/views/touch_swallow_layer.h"
#include "logic/logic.h"

namespace {

// Marks the guard on the main scene, so that a second call during the show does not start another.
constexpr int kGrowthGuardTag = 7788;

// A board with a button on it, in its middle unless a height is given.
void addSign(engine::Node& top, const std::string& name, const std::string& pictures, engine::Vec2 place,
             std::optional<float> buttonHeight, std::function<void()> tapped) {
  auto* board = engine::Sprite::create(pictures + "01.png");
  if (!board) return;
  board->setPosition(place);
  top.addChild(board, 2);
  auto* button = engine::Button::create(pictures + "02.png");
  // In the board's own space, since the button becomes its child. The rank sign passes 85; the
  // tree sign leaves the height out and gets half the board's.
  button->setPosition(board->size().width / 2, buttonHeight.value_or(board->size().height / 2));
  button->setClickHandler([tapped = std::move(tapped)](engine::Widget*) { tapped(); });
  board->addChild(button, 2, name);
}

}  // namespace

void TreeLayer::addSigns() {
  addSign(*top_, "tree_sign", "ui/tree/dashushengji", {320, 380}, std::nullopt, [this] {
    if (!busy_ && !FTUEManager::getInstance()->isDoingFTUE()) addToScene(TreeInfoLayer::create(), 0, 0);
  });
  if (!logic().isEn()) {
    addSign(*top_, "rank_sign", "ui/tree/paihangbang", {85, 395}, 85, [this] {
      if (busy_ || SceneManager::getInstance()->getRunningScene()->childByName("phb")) return;
      logic().up_click("tap_map", "tree_phb");
      jumpToScene("phb");
    });
  }

  // The sign comes in two parts: the skeleton is what the player sees, and a transparent button of
  // 120 by 120 below it takes the taps.
  upGlow_ = createSkeleton("spine/shengji_Export/shengji", {});
  upGlow_->setPosition(540, 480);
  top_->addChild(upGlow_, 2);
  auto* button = engine::Button::create("ui/trans.png");
  button->stretch({120, 120});
  button->setPosition(540, 375);
  button->setClickHandler([this](engine::Widget*) { onUpgradeTapped(); });
  top_->addChild(upButton_ = button, 2, "upgrade_sign");
}

// Clearing the tracks and the pose keeps a half-played loop from showing when the sign appears
// again.
void TreeLayer::hideTreeUp() {
  upButton_->setVisible(false);
  upGlow_->setVisible(false);
  upGlow_->clearTracks();
  upGlow_->setToSetupPose();
}

// Starts from hidden, so it can be called whenever the state changes. The sign then stays hidden,
// stands still while canup() is false, or glows in a loop when the tree may rise.
void TreeLayer::initTreeUp() {
  hideTreeUp();
  if (!logic().canshowup()) return;
  upButton_->setVisible(true);
  upGlow_->setVisible(true);
  if (!logic().canup()) return;
  upGlow_->play(0, "loop", true);
  if (MainScene::is_first_entry) offerTreeUpgrade(UpgradeOffer::queued);
}

void TreeLayer::onUpgradeTapped() {
  if (busy_) return;
  // Reached by the sign that stands still: it is visible and can be tapped before the tree may
  // rise.
  if (!logic().canup()) return showtip("up_limit");
  if (FTUEManager::getInstance()->isDoingFTUE()) FTUEManager::getInstance()->finishFTUE(false);
  offerTreeUpgrade(UpgradeOffer::now);
}

void TreeLayer::startTreeUp() {
  using namespace engine;
  // The owner's head is stopped before the stages are rebuilt under it.
  heads_->stopOwner();
  if (MainScene* main = MainScene::find()) main->followGrowth(updataHeight(owner().getTreeLv(), true));
  audio_treegrouth();
  hideTreeUp();

  Scene* scene = SceneManager::getInstance()->getSceneByTag(kSceneMain);
  // A show that is already running keeps its guard and its timing; only the rebuilding above is
  // repeated.
  if (!scene || scene->childByTag(kGrowthGuardTag)) return;
  auto* guard = TouchSwallowLayer::create();
  scene->addChild(guard, 1000, kGrowthGuardTag);
  Skeleton* sparkles = createSkeleton("spine/dssj_export/dssj", {});
  sparkles->play(0, "loop2", true);
  guard->addChild(sparkles);

  // The animated rebuild left the heads where they were, so the owner's jump to the new current
  // stage happens here.
  const auto jump = whileOpen([this] { updataHeadSp(heads_->ownerId(), 0); });
  const auto celebrate = whileOpen([this] {
    resetHeadOrder();
    updataHeadPos(true);
    audio_treelvup();
    addToScene(TreeGradeSuccLayer::create(), 0, 0);
  });
  // The new stages start to pop in after 3 seconds, the head jumps at 5, and the success screen
  // comes at 6.1. The guard then removes itself, which ends its hold on touches.
  guard->run(sequence({wait(5), call(jump), wait(1.1f), call(celebrate), removeSelf()}));
}
