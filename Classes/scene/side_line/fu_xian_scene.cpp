/*
 * Shows the side line's scrolling map with the controls that float above it. The map hangs on
 * holder_, whose y is the only thing that scrolls; dragging, flinging, centring and
 * bringIntoSight() all move it and use inRange() for its limits. What the buttons, chests and head
 * show follows from topMap(), and is drawn anew when the server's data arrives. A tap on a button,
 * or moveToNext() after a win, puts the start dialog on the parent scene.
 */
#include "Classes/scene/side_line/fu_xian_scene.h"

#include "Classes/audio/audio.h"
#include "Classes/scene/side_line/fu_xian_about.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/side_line/fu_xian_play_layer.h"
#include "Classes/scene/side_line/fu_xian_xun_zhang.h"
#include "Classes/scene/side_line/fx_rank_layer.h"
#include "Classes/scene/side_line/side_chests.h"
#include "Classes/scene/side_line/side_progress.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/stage/scene.h"
#include "framework/main_handler.h"
#include "framework/names/child_tags.h"
#include "framework/numbers.h"
#include "framework/scene_manager.h"
#include "framework/views/actions.h"
#include "logic/claims.h"
#include "logic/logic.h"

using namespace engine;
using side_line::mapCount;
using side_line::topMap;

namespace {

constexpr int kButtons = 16;  // in the map's file
constexpr float kMapHeight = 2075;
constexpr float kBelowMap = 50;  // so far it can be pulled beyond its foot
constexpr float kMarkedButtonAt = 239;
constexpr int kRankTag = 1, kMedalsTag = 2;
constexpr int kStartDialogTag = 0;  // on the scene; a reward popup has it too

struct ButtonLook {
  const char* picture;
  const char* digits;
};
constexpr ButtonLook kFinished{"ui/fuxian/fuxian_map_finish.png", "ui/fuxian/gqd_sz01.png"};
constexpr ButtonLook kNext{"ui/fuxian/fuxian_map_next.png", "ui/fuxian/gqd_sz02.png"};
constexpr ButtonLook kLocked{"ui/fuxian/fuxian_map_unlock.png", "ui/fuxian/gqd_sz03.png"};

FTUEManager& tutorial() { return *FTUEManager::getInstance(); }

// Holds the scroll between the window's height less the map's height, and 0. In a window 1000 high
// that is -1075 to 0, so 50 becomes 0 and -1200 becomes -1075.
float inRange(float y) { return std::min(std::max(y, windowSize().height - kMapHeight), 0.0f); }
// topMap() can be one above the count, and there are only so many buttons. With 12 maps, 13 gives
// 12.
int nearestMap(int map) { return std::max(std::min({map, mapCount(), kButtons}), 1); }

}  // namespace

Scene* FuXianScene::createScene() {
  Scene* scene = Scene::create();
  scene->addChild(create(), 0, ChildTag::sceneLayer);
  audio_stop_bg();
  audio_play_bg_map();
  return scene;
}

FuXianScene* FuXianScene::create() { return createWith<FuXianScene>(); }

FuXianScene::FuXianScene() = default;
FuXianScene::~FuXianScene() = default;

bool FuXianScene::init() {
  if (!EvtLayer::init()) return false;
  setTouchEnabled(true, TouchMode::allAtOnce);
  controls_ = Ui::load("ui/fu_xian_float");
  addChild(controls_.root(), 22);
  bindControls();
  showLives();

  holder_ = Node::create();
  addChild(holder_, 1, "holder");
  map_ = Ui::load("ui/fu_xian_map", holder_);
  map_.root()->setAnchor({0.5f, 0});
  // The foot lies 50 below the window's edge, so a pull to kBelowMap shows no gap under the map.
  map_.root()->setPosition(windowCentre().x, -kBelowMap);
  // The chests look up their buttons on the map at once, so it must be loaded by now.
  chests_ = std::make_unique<SideChests>(
      map_, [this](float y, std::function<void()> then) { bringIntoSight(y, std::move(then)); });
  for (int map = 1; map <= kButtons; ++map)
    levelButton(map)->setClickHandler([this, map](Widget*) { onClickLevel(map); });
  initMapAndHeadPos();

  logic().nt_FxMorePassSubmit(false);
  // Only a player who has not passed the first map gets the tutorial.
  if (tutorial().willDoFTUE(TutorialStep::sideLineMap) && topMap() < 2)
    scheduleOnce("fuxianscene_showftui", 0.05f, [] { tutorial().showFTUE(TutorialStep::sideLineMap); });
  return true;
}

void FuXianScene::bindControls() {
  const auto lower = [this](const char* name, float by) {
    controls_.find(name)->setY(controls_.find(name)->y() - by);
  };
  lower("colus", logic().getBangHeight2());
  for (const char* name : {"btn_bz", "Image_tl", "Image_bt"}) lower(name, logic().getBangHeight());

  controls_.onClick("colus", [this] {
    // The flag lets only the first tap pop a scene; a second would pop the one beneath.
    if (!std::exchange(isLeaving_, true)) SceneManager::getInstance()->popScene();
  });
  controls_.onClick("btn_phb", [this] {
    if (childByTag(kRankTag)) return;
    scheduleOnce("fxranklayer", 0, [this] {
      logic().up_click("tap_extra", "rank");
      addChild(FxRankLayer::create(), 33, kRankTag);
    });
  });
  controls_.onClick("btn_wdxz", [this] {
    if (childByTag(kMedalsTag)) return;
    logic().up_click("tap_extra", "medal");
    addChild(FuXianXunZhang::create(), 33, kMedalsTag);
  });
  controls_.onClick("btn_bz", [this] { FuXianAbout::openOn(*this, FuXianAbout::AboutType::map); });
  controls_.onClick("btn_add", [this] { addChild(FuXianEnergyTip::create(), 22); });
}

void FuXianScene::initEvt() {
  onEvent(Command::sideLineData, [this](int) {
    chests_->initBonus();
    initMapAndHeadPos();
  });
  addEvtListener(Event::claimPaid, 0, "", [this](int, int, int kind, const std::string& id) {
    // The claim's id is the chest number as text, as SideChests wrote it.
    if (kind == Claim::sideLineChest) chests_->onPaid(leadingInt(id));
    return 0;
  });
}

void FuXianScene::onEnter() {
  EvtLayer::onEnter();
  MessageDispatcher::getInstance()->addDelegator(this);
}

void FuXianScene::onExit() {
  EvtLayer::onExit();
  MessageDispatcher::getInstance()->removeDelegator(this);
}

void FuXianScene::msgHandler(Message* message) {
  if (message->what == Message::kFuXianLife) showLives();
}

void FuXianScene::showLives() { controls_.setText("Image_tl/sz", logic().fxBase.getLife()); }

// --- The maps and the player's head

Button* FuXianScene::levelButton(int map) const { return map_.button(fillText("Button_Level_%d", {map})); }

Vec2 FuXianScene::placeOver(int map) const { return levelButton(nearestMap(map))->position() + Vec2{0, 60}; }

void FuXianScene::showLevelButtons() {
  for (int map = 1; map <= kButtons; ++map) {
    // With topMap() at 4, maps 1 to 3 look finished, 4 is next and 5 onwards are locked. Once all
    // are passed, each one looks finished.
    const ButtonLook& look = map < topMap() ? kFinished : map == topMap() ? kNext : kLocked;
    Button* button = levelButton(map);
    button->setVisible(map <= mapCount());
    button->setTouchEnabled(map <= topMap());
    button->load(Button::State::normal, look.picture);
    Ui(button).find<DigitText>("AtlasLabel_Level")->setStrip({look.digits, {20, 23}});
  }
}

void FuXianScene::initMapAndHeadPos() {
  showLevelButtons();
  showHead(map_.image("Image_Tou"), logic().player.getId(), logic().player.getIdHash(), 68);
  Node* marker = map_.find("Panel_head");
  marker->stopAllActions();
  // Set outright, since a bob that was stopped halfway leaves the marker a little off its place.
  marker->setPosition(placeOver(topMap()));
  bobMarker();
  // Scrolls so that the head's button stands 239 above the holder's zero line: a button at 900
  // gives -661. For map 1 the scroll is left alone.
  if (const int map = nearestMap(topMap()); map != 1)
    holder_->setY(inRange(kMarkedButtonAt - levelButton(map)->y()));
}

void FuXianScene::bobMarker() {
  // Both moves are relative and cancel out, so the marker must be at rest in its place when this
  // starts.
  map_.find("Panel_head")->run(repeatForEver(sequence({moveBy(0.4f, {0, 5}), moveBy(0.4f, {0, -5})})));
}

void FuXianScene::moveToNext(int mapNumber, bool autoOpen) {
  // A replay of an older map moves nothing. With topMap() at 6, a win of 5 goes on and a win of 4
  // returns here.
  if (mapNumber < topMap() - 1) return;
  const int won = std::max(topMap() - 1, 1);
  const auto land = [this] {
    showLevelButtons();
    chests_->initBonus();
  };
  const auto arrive = [this, autoOpen] {
    // After the last map there is no next one to open.
    if (autoOpen && topMap() <= mapCount()) onClickLevel(topMap());
    bobMarker();
  };
  Node* marker = map_.find("Panel_head");
  marker->stopAllActions();
  marker->setPosition(placeOver(won));
  // The buttons and chests change only when the head has landed. After the last map placeOver()
  // gives the same place for start and end.
  marker->run(sequence({GhostMoveAction::create(1000, 1300, placeOver(won), placeOver(won + 1)), call(land),
                        autoOpen ? wait(0.5f) : nullptr, call(arrive)}));
}

void FuXianScene::onClickLevel(int map) {
  // One dialog at a time; as the popup shares the tag, a level can't be opened while that is up
  // either.
  if (parent()->childByTag(kStartDialogTag)) return;
  tutorial().finishFTUE(false);
  parent()->addChild(FuXianPlayLayer::create(map), 2, kStartDialogTag);
}

// --- Scrolling

// Until it lies below the title.
void FuXianScene::bringIntoSight(float y, std::function<void()> then) {
  constexpr float kRoom = 24;  // a bubble overshoots when it pops up
  stopInRange();
  // How far the point, with its room, reaches above the title's lower edge. A point at 900 under
  // an edge at 850 gives 74, and the map goes down by that, as far as inRange() allows.
  const float hidden = map_.root()->worldPoint({0, y}).y + kRoom - controls_.find("Image_bt")->worldBox().y;
  if (hidden <= 0) return then();
  holder_->run(sequence({moveTo(0.2f, {0, inRange(holder_->y() - hidden)}), call(std::move(then))}));
}

void FuXianScene::stopInRange() {
  // This also drops what was to follow a scroll: a touch during bringIntoSight() means that its
  // callback never runs.
  holder_->stopAllActions();
  holder_->setY(inRange(holder_->y()));
}

void FuXianScene::onTouchesBegan(const std::vector<Touch>&) {
  stopInRange();
  lastStep_ = 0;
  fingerY_.reset();
  chests_->hideContents();
}

void FuXianScene::onTouchesMoved(const std::vector<Touch>& touches) {
  if (tutorial().isDoingFTUE() || touches.empty()) return;
  const float y = ownPoint(touches.front().point).y;
  // The first move after a touch has no earlier height, so its step is 0 and the map doesn't jump
  // to the finger.
  float step = y - fingerY_.value_or(y);
  fingerY_ = y;

  const float wanted = holder_->y() + step;
  const bool isBeyond = wanted != inRange(wanted);
  // Beyond the limits the map follows slowly: from 0, a step of 22 moves it by 2. Such a step
  // leaves no fling, as endDrag() brings the map back.
  if (isBeyond) step /= wanted > 0 ? 11 : 13;
  lastStep_ = isBeyond ? 0 : step;
  holder_->setY(std::min(holder_->y() + step, kBelowMap));
}

void FuXianScene::onTouchesEnded(const std::vector<Touch>&) { endDrag(lastStep_); }
void FuXianScene::onTouchesCancelled(const std::vector<Touch>&) { endDrag(0); }

void FuXianScene::endDrag(float fling) {
  // Coming back into range goes before a fling, and a last step of 4 or less counts as no fling.
  if (const float rest = inRange(holder_->y()); rest != holder_->y())
    holder_->run(moveTo(0.2f, {0, rest}));
  else if (std::abs(fling) > 4)
    moveBg(fling);
  lastStep_ = 0;
  fingerY_.reset();
}

void FuXianScene::moveBg(float speed) {
  stopInRange();
  // A last step of 10 carries the map 300 further in 0.2 seconds, slowing down. The target is cut
  // to the range but the time is not, so near the limit it moves more slowly.
  holder_->run(ease::out(moveTo(std::abs(speed) / 50, {0, inRange(holder_->y() + 30 * speed)}), 2));
}
