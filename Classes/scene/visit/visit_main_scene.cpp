/*
 * Builds the scene of a visit and ties its parts together by events: a scrolling tree under a menu
 * and, while the message board switch is open, a sliding panel with a swipe layer. The fruit
 * numbers come from the shared hyPlayer record and are read again on every frame, so changing the
 * record is enough to change the display. A grab that succeeds moves the panel away and starts a
 * countdown, then the success overlay opens, and its closing brings the panel back. The shared
 * records must be filled before the scene is created, since init() reads them at once.
 */
#include "Classes/scene/visit/visit_main_scene.h"

#include "Classes/audio/audio.h"
#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/common/click_sound.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/hub/gong_gao_node.h"
#include "Classes/scene/hub/main_bg_layer.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/visit/dm_layer.h"
#include "Classes/scene/visit/visit_grab_succ.h"
#include "Classes/scene/visit/visit_image_layer.h"
#include "Classes/scene/visit/visit_tree_layer.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/child_tags.h"
#include "framework/names/switches.h"
#include "framework/numbers.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

constexpr const char* kBackButton = "colus_0";

}  // namespace

engine::Scene* VisitMainScene::createScene() {
  engine::Scene* scene = engine::Scene::create();
  scene->addChild(create(), 0, ChildTag::sceneLayer);
  audio_stop_bg();
  audio_play_bg_map();
  installClickSound();
  return scene;
}

bool VisitMainScene::init() {
  if (!EvtLayer::init()) return false;
  tree_ = VisitTreeLayer::create();
  // The height for the host's level doubles as the scroll offset when getPosCurrStage() gives 0.
  const int fallbackY = tree_->updataHeight(logic().hyPlayer.getTreeLv(), false);
  scroller_ = addMapOverLandscape(*this, tree_);
  // The tree must exist by now, because the grab tip is hung on it and placed by its height.
  // Updates start after the menu is loaded, since showFruit() writes into it.
  loadMenuLayer();
  scheduleUpdate(0, 1);

  const int stageY = tree_->getPosCurrStage();
  scroller_->setOffset(static_cast<float>(stageY != 0 ? stageY : fallbackY), false, 0);
  scrollToCrown();
  if (logic().buttonControl.isOpen(Switch::messageBoard)) addFeed();
  notices_ = GongGaoNode::addTo(*this, GongGaoNode::kPlayerNotices);
  logic().pageLoading(false);
  return true;
}

void VisitMainScene::initEvt() {
  // Other results change nothing here; VisitTreeLayer hears the same command and tells the
  // refusal.
  onEvent(Command::grabFruit, [this](int result) {
    if (result == 0) onGrabbed();
  });
  onEvent(Event::grabSucceeded, [this](int) {
    scrollToCrown();
    addChild(VisitGrabSucc::create(), 100000);
  });
  onEvent(Event::grabShakeEnded, [this](int) { grabTip_->setVisible(false); });
  onEvent(Event::grabOverlayClosed, [this](int) { onGrabOverlayClosed(); });
  // The player cannot leave between the sending of a grab and the end of the crown's shake, which
  // VisitTreeCrown reports on success and refusal alike.
  onEvent(Event::grabSent, [this](int) { menu_.button(kBackButton)->setEnabled(false); });
  onEvent(Event::friendCrownShakeEnded, [this](int) { menu_.button(kBackButton)->setEnabled(true); });
  onEvent(Command::notices, [this](int) { notices_->wake(); });
}

void VisitMainScene::loadMenuLayer() {
  const PlayerInfo& host = logic().hyPlayer;
  menu_ = Ui::load("ui/main_simple", this);
  showHead(menu_.image("pic"), host.getId(), static_cast<unsigned>(genIdHash(host.getId())), 80);
  setTxtName(menu_.text("name"), host.getName(), host.getId(), 4);
  menu_.show("Image_12", logic().hyFruitInfo.cangrab >= 1);
  menu_.onClick(kBackButton, [this] { leave(); });
  showFruit();
  addGrabTip();

  // The tip has already moved from the menu to the tree, so this shift does not touch it.
  for (const auto& child : menu_.root()->children()) {
    const float notch = child->name() == kBackButton ? logic().getBangHeight2() : logic().getBangHeight();
    child->setY(child->y() + 2 * centringOffset().y - notch);
  }
}

// It floats over the crown, and moves with the map.
void VisitMainScene::addGrabTip() {
  using namespace engine;
  // The Held keeps the node alive between leaving the menu and joining the tree. After that the
  // tree owns it and the plain pointer in grabTip_ will do.
  const Held<Node> tip = grabTip_ = menu_.find("tips");
  menu_.setText("txt_tips", getzhstr("visit_tip_grab"));
  tip->removeFromParent();
  tip->setVisible(false);
  tip->setScale(1.5f);
  tip->setPosition(320, tree_->size().height + 50);
  tree_->addChild(tip.get(), 10000);

  if (!logic().buttonControl.isOpen(Switch::grabFruit)) return;
  const bool isRipe = logic().hyFruitInfo.isGrab();
  // The tip shows from 0.6 to 5.6 seconds after the start, unless the end of a grab's shake hides
  // it sooner.
  if (isRipe) tip->run(sequence({wait(0.6f), show(), wait(5), hide()}));
  logic().up_click("visit", isRipe ? "1" : "2");
}

void VisitMainScene::showFruit() {
  const PlayerInfo& host = logic().hyPlayer;
  // At least 1, because the percentage below divides by it.
  const int capacity = std::max(host.getTreeFruitMax(), 1);
  menu_.setText("cmnum", fruitTotalText(host.getFruit()));
  menu_.setText("cmnum_0", engine::fillText("%d/%d", {host.gettreeFruit(), capacity}));
  // The product is taken in 64 bits so that a large count times 100 cannot overflow. 45 fruits of
  // 60 give 4500 / 60 = 75.
  menu_.find<engine::LoadingBar>("ProgressBar_10")
      ->setPercent(static_cast<float>(int64_t{host.gettreeFruit()} * 100 / capacity));
}

void VisitMainScene::addFeed() {
  addChild(feed_ = VisitImageLayer::create(), 1, "messagelayer");
  swipes_ =
      ActionTouchLayer::create({.up = [this] { feed_->MoveUp(); }, .down = [this] { feed_->MoveDown(); }});
  addChild(swipes_, 2, "touchlayer");
  shouLy();
}

// The board reply is shared between visits, so its optid is compared with the host's id. A reply
// for somebody else adds no DmLayer and leaves the saved times alone.
void VisitMainScene::shouLy() {
  const std::string id = logic().hyPlayer.getId();
  if (logic().hyLybGet.optid != id) return;
  addChild(DmLayer::create(id), 10000, ChildTag::bulletComments);
  logic().setDmTime(id, 0);
  logic().setHyLybTime(id);
  logic().savefunctime();
}

void VisitMainScene::scrollToCrown() {
  tree_->showyezi();
  scroller_->setOffset(1, tree_->size().height - 270, true, 1);
}

void VisitMainScene::onGrabbed() {
  // addFeed() sets both pointers together, so this one check covers swipes_ too.
  if (feed_) {
    feed_->moveAway();
    swipes_->setTouch(false);
  }
  countTreeFruitDown();
}

// Takes the grabbed amount off in 20 steps of 0.1 seconds, and the last step adds the remainder.
// For 47 that is 19 steps of 2 and one of 2 + 7 = 9; for 7 the first 19 steps take nothing and the
// last takes 7. The amount is copied at the start, so a later change to fruitGrab does not disturb
// a running count.
void VisitMainScene::countTreeFruitDown() {
  constexpr int kSteps = 20;
  const int grabbed = std::max(logic().fruitGrab.numb, 0);
  schedule("count_down", engine::TimerPlan::times(kSteps, 0.1f), [this, grabbed, step = 0](float) mutable {
    const bool isLast = ++step == kSteps;
    const int part = grabbed / kSteps + (isLast ? grabbed % kSteps : 0);
    logic().hyFruitInfo.numb = sumWithin(logic().hyFruitInfo.numb, -part);
    logic().hyPlayer.addTreeFruit(-part);
    // Stored at the last step, when numb has reached its final value.
    if (isLast) logic().hyZfInfo.addFruitInfo(logic().hyFruitInfo);
    showFruit();
  });
}

void VisitMainScene::onGrabOverlayClosed() {
  if (!feed_) return;
  if (logic().fruitGrab.times == 1) showtip2(engine::fillText(getzhstr("zf_tip4"), {logic().fruitGrab.numb}));
  scheduleOnce("feed_returns", 0.5f, [this] {
    feed_->MoveDown();
    swipes_->setTouch(true);
  });
}

// The button is disabled first, so a second click cannot pop another scene. The player's own skins
// are loaded before skinChanged goes out, so its listeners find them in place. After popScene() no
// member of this scene is used.
void VisitMainScene::leave() {
  menu_.button(kBackButton)->setEnabled(false);
  Skins::getInstance()->loadSelf();
  SceneManager::getInstance()->popScene();
  logic().dispatchEvent(Event::skinChanged, 0, Skins::kAllKinds, "");
  logic().dispatchEvent(Event::backFromVisit, 0);
}
