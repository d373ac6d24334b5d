// The main screen's map: where it scrolls, and the rain over it.
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/hub/main_bg_layer.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/tree_upgrade.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// How far above the tree's top the view ends
constexpr float kCrownView = 100;
// Both are added to the tree's height like kCrownView. They end the view far above the crown, in
// the sky.
constexpr float kCloudView = 900;
constexpr float kGrowthView = 800;

constexpr float kJumpSeconds = 0.5f;

}  // namespace

void MainScene::buildMap() {
  treelayer_ = TreeLayer::create();
  // The height comes from the player's tree level and is set before the tree is put into its
  // scrolling map.
  treeHeight_ = treelayer_->updataHeight(logic().player.getTreeLv(), false);
  scrollLayer_ = addMapOverLandscape(*this, treelayer_);
}

// The server's results have replaced those of the device.
void MainScene::rebuildTree() {
  // Tree level and player id may both differ now, so height, heads, stage animation and upgrade
  // state are all set again. The scroll layer measures its content after that, and the jump to the
  // current stage comes last because it relies on the new measures.
  treeHeight_ = treelayer_->updataHeight(logic().player.getTreeLv(), false);
  treelayer_->updataHeadSp(logic().player.getId(), 0);
  treelayer_->resetHeadOrder();
  treelayer_->stopStageNodeAction();
  treelayer_->initTreeUp();
  scrollLayer_->updataContent();
  skiptotrunk(true, kJumpSeconds);
  // A record of level 1 means that this player is past the welcome, although the device still had
  // the tutorial running.
  if (!isInTutorial() || !logic().passList.findPassrec(1)) return;
  dropWelcome();
  finishTutorialStep();
}

void MainScene::scrollToTop(float aboveTree, float seconds) {
  // The share 1 lays the given y on the view's upper edge. With a tree layer 2000 high, 100 above
  // the tree gives 2100, and the skin tabs' -400 gives 1600, which is below the top.
  scrollLayer_->setOffset(1, treelayer_->size().height + aboveTree, true, seconds);
}

// The share 0.5 puts y in the middle of the view.
void MainScene::scrollToMiddle(float y, float seconds) { scrollLayer_->setOffset(0.5f, y, true, seconds); }

float MainScene::skiptotrunk(bool animated, float duration) {
  // Without animation the map jumps at once, yet the method still returns the full duration, so a
  // caller that waits for it waits just as long.
  scrollToMiddle(orTreeHeight(treelayer_->getPosCurrStage()), animated ? duration : 0);
  // The heads' bubbles close one second after the start, whatever the duration is.
  scrollLayer_->run(
      sequence({wait(1), call([] { logic().dispatchEventDelay(Event::closeHeadBubbles, 0); })}));
  return duration;
}

float MainScene::skiptotop(float duration) {
  treelayer_->showyezi();
  scrollToTop(kCrownView, duration);
  return duration;
}

float MainScene::skiptocloud() {
  scrollToTop(kCloudView, kJumpSeconds);
  return kJumpSeconds;
}

float MainScene::skipbytreeup() {
  // The way up takes 0.3 seconds and the way down starts at 0.4, which leaves a tenth of a second
  // at the top. The caller is told 3.4 seconds for the whole trip.
  constexpr float kInTheSky = 0.4f, kWayDown = 3;
  scrollToTop(kGrowthView, 0.3f);
  treelayer_->showyezi();
  run(sequence({wait(kInTheSky), call([this] { skiptotrunk(true, kWayDown); })}));
  return kInTheSky + kWayDown;
}

float MainScene::followGrowth(int treeHeight) {
  treeHeight_ = treeHeight;
  // The content has to be measured again before the jump, since the view is about to go above the
  // new top.
  scrollLayer_->updataContent();
  return skipbytreeup();
}

void MainScene::glideToFirstLevel() {
  const float seconds = skiptotrunk(true, 3);
  // A touch would stop the map half way, and a newcomer doesn't know yet where to drag it.
  scrollLayer_->setTouchEnabled(false);
  // Uses the same seconds as the scroll, so the map can be dragged again just when it has arrived.
  scheduleOnce("glide_ends", seconds, [this] { scrollLayer_->setTouchEnabled(true); });
  // runStageNodeAction returns how long its animation takes. The heads appear after that, and are
  // then placed.
  run(sequence({wait(treelayer_->runStageNodeAction(logic().player.getTreeLv(), seconds)), call([this] {
                  treelayer_->setAllHeadVisable(true);
                  treelayer_->updataHeadPos(true);
                })}));
}

// The tutorial makes sure that there is something to see at the end of these two jumps.
void MainScene::jumpToCloud() {
  skiptocloud();
  // Sent as the scroll begins, without waiting for it to arrive.
  if (isInTutorial()) logic().dispatchEventDelay(Event::cloudReady, 0);
}

void MainScene::jumpToCrown() {
  constexpr int kFruitToTeachWith = 200;
  skiptotop(kJumpSeconds);
  // Tops the fruit up to 200 and no further: a player with 150 gets 50. With 200 or more nothing
  // is added and no event is sent.
  const int missing = kFruitToTeachWith - logic().player.gettreeFruit();
  if (!isInTutorial() || missing <= 0) return;
  logic().player.addTreeFruit(missing);
  logic().dispatchEventDelay(Event::treeFruitChanged, 0);
}

void MainScene::listenForMap() {
  on({Event::starRewardRowTapped}, [this](const Heard& event) {
    // A level without a place on the tree gives no positive y and leaves the map where it is. The
    // share 0.3 shows the spot somewhat below the middle.
    if (const float y = treelayer_->getPosByLv(event.param); y > 0)
      scrollLayer_->setOffset(0.3f, y, true, 0.2f);
  });
  on({Event::showStage}, [this](const Heard& event) {
    scrollToMiddle(orTreeHeight(treelayer_->getPosByStage(event.param)), kJumpSeconds);
  });
  on({Event::treeUpgradeDialogClosed},
     [this] { scrollToMiddle(orTreeHeight(treelayer_->getPosCurrStage()) + 10, kJumpSeconds); });
  // Negative distances end the view below the tree's top, so that the crown, the house or the
  // trunk comes into sight while its tab is open.
  on({Event::skinCrownTabChosen}, [this] { scrollToTop(-200, kJumpSeconds); });
  on({Event::skinHouseTabChosen}, [this] { scrollToTop(-400, kJumpSeconds); });
  on({Event::skinTrunkTabChosen}, [this] { scrollToTop(-1500, kJumpSeconds); });
  // The scroll waits for the book to close, as the player would miss its beginning otherwise.
  constexpr float kTaskBookCloses = 0.3f;
  on({Event::scrollToCrown}, [this] {
    run(sequence({wait(kTaskBookCloses), call([this] { skiptotop(kJumpSeconds); })}));
  });
  on({Event::scrollToCloud}, [this] {
    run(sequence({wait(kTaskBookCloses), call([this] { skiptocloud(); })}));
  });
  on({Event::rainNotNeeded}, [] { showtip("no_need_rain"); });
  on({Event::upgradeTreeWithStars}, [] {
    // The event goes out when upgradeTree reports success; its listeners may take the higher level
    // for granted.
    if (upgradeTree()) logic().dispatchEvent(Event::treeUpgraded, 0);
  });
}

void MainScene::rain() {
  constexpr int kRain = 666;  // its tag and its track
  isRaining_ = true;
  Skeleton* drops =
      SkeletonAnimationEx::getInstance()->create("spine/dian/ld.json", "spine/dian/ld.atlas", 1);
  drops->setPosition(windowCentre().x, 200);
  addChild(drops, 15, kRain);
  drops->play(kRain, "yu", true);
  drops->setCompleteListener([this, drops](int, int) {
    // Clearing isRaining_ doesn't cut the animation off. The loop that is running plays to its
    // end, and this listener then finds the flag down.
    if (isRaining_) return;
    drops->clearTracks();
    // Removal waits a tenth of a second so that the skeleton isn't destroyed inside its own
    // callback.
    drops->run(sequence({wait(0.1f), removeSelf()}));
  });
  if (!isInTutorial()) return;
  // In the tutorial the rain is a step of its own: the player is shown the crown, and the step is
  // done.
  skiptotop(kJumpSeconds);
  finishTutorialStep();
}
