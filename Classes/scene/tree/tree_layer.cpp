/*
 * Runs the player's own tree: builds its parts in a fixed order, then changes them as events come
 * in. evtListener() passes an event to five handlers, for progress, weather, fruit, people and
 * skins, and each acts only on the events it names. While busy_ is set, taps on seats, heads and
 * the board do nothing, and news about fruit doesn't reach the crown. The crown, cloud, house and
 * heads do their own drawing; this layer decides when.
 */
#include "Classes/scene/tree/tree_layer.h"

#include <cmath>

#include "Classes/audio/audio.h"
#include "Classes/scene/hub/main_cloud.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/stage_markers.h"
#include "Classes/scene/tree/tree_crown.h"
#include "Classes/scene/tree/tree_heads.h"
#include "Classes/scene/tree/tree_house.h"
#include "Classes/scene/tree/tree_hy_detail.h"
#include "Classes/scene/tree/tree_screens.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/stage/scene.h"
#include "framework/names/switches.h"
#include "framework/scene_manager.h"
#include "logic/claims.h"
#include "logic/logic.h"

namespace {

// The switches may arrive after the tree is built, so Command::switches leads to showBoard()
// again.
bool hasBoard() { return logic().buttonControl.isOpen(Switch::messageBoard) && !logic().isEn(); }

}  // namespace

bool TreeLayer::init() {
  if (!EvtLayer::init()) return false;
  initUI();
  setTouchDefault(false);
  scheduleUpdate(1);  // after the scroller has moved it
  return true;
}

// The order matters: initTreeFruit() uses the crown set just before it, and showCloud() needs the
// cloud.
void TreeLayer::initUI() {
  initTrunk();
  if (auto* foreground = engine::Sprite::create("ui/tree/qianjing1.png")) {
    foreground->setPosition(foreground->size().width / 2, foreground->size().height / 2 + 15);
    foreground->setScale(1.5151515f);
    addChild(foreground, 11);
  }
  initHouse();
  addSigns();
  initTreeUp();
  setCrown(ownCrown_ = TreeCrown::create());
  initTreeFruit();
  setCloud(MainCloud::create());
  // Otherwise the cloud waits for Event::cloudReady.
  if (logic().getcloudDt() == 0) showCloud();
  initHeadSp(getzhstr("ni"));
  initHyHeadSp();
}

const PlayerInfo& TreeLayer::owner() const { return logic().player; }

// No value means that the stage has no pass record, which differs from a record with 0 stars.
std::optional<int> TreeLayer::starsOf(int stage) const {
  const PassRec* result = logic().passList.findPassrec(stage);
  return result ? std::optional(result->getStar()) : std::nullopt;
}

// Hides what is far from the view, counted in trunk pieces. At a y of -3000 inView is 2, so pieces
// up to number 5 are shown. The top appears only from two pieces below the view upwards: with
// inView at 10, the tree must have reached level 8.
void TreeLayer::update(float) {
  constexpr float kPieceHeight = 1492;
  const int inView = static_cast<int>(std::abs(y()) / kPieceHeight);
  for (const auto& piece : trunk_->children())
    piece->setVisible(std::abs(piece->tag() - kFirstPieceTag - inView) <= 3);
  markers_->showOnlyAround(inView);
  top_->setVisible(owner().getTreeLv() >= inView - 2);
}

// The markers pop in one after another, but their numbers all wait for the same moment. Returns
// the seconds until those have faded in, with the delay included, so a caller can time what
// follows.
float TreeLayer::runStageNodeAction(int treeLevel, float delay) {
  const float numbersShow = delay + StageMarkers::kNumbersFollow;
  for (int i = 0; i < kStagesOfTreeLevel; ++i)
    markers_->popIn(firstStageOf(treeLevel) + i, delay + StageMarkers::kPopInStep * static_cast<float>(i),
                    numbersShow);
  return numbersShow + StageMarkers::kNumbersFade;
}

// Works on the level the owner has now, so a pop-in started for another level isn't ended here.
void TreeLayer::stopStageNodeAction() {
  for (int i = 0; i < kStagesOfTreeLevel; ++i) markers_->endPopIn(firstStageOf(owner().getTreeLv()) + i);
}

// --- People ---

// A player without friends has those for company whom the server proposes.
void TreeLayer::initHyHeadSp() {
  const FriendsList& list = logic().friends.playerMap.empty() ? logic().autoFriends : logic().friends;
  // An empty list doesn't set the flag, so a later event can try again. Once a list has been used,
  // further calls add no heads, even if proposed players came first and real friends follow.
  if (friendHeadsBuilt_ || list.playerMap.empty()) return;
  friendHeadsBuilt_ = true;
  heads_->addFriends(list);
  updataHeadPos(true);
}

void TreeLayer::onOwnerRested() { heads_->hideBubbles(); }

// A change of house skin comes through here too, so the board has to be set up anew. It starts as
// none because showBoard() returns early when there is no board.
void TreeLayer::initHouse() {
  TreeMap::initHouse();
  house_->showBoard(TreeHouse::Board::none);
  showBoard(logic().haveNewMessage() != 0);
}

void TreeLayer::initTreehy() {
  std::vector<std::string> ids = logic().getHySortList();
  // With nobody in the list, the player sits in the first window himself.
  if (ids.empty()) ids = {owner().getId()};
  house_->seat(ids, [this](const std::string& id, int seat, engine::Vec2 point) {
    if (!busy_) addToScene(TreeHyDetail::create(id, seat, point), 1000, 0);
  });
}

// Can be called as often as the news changes, since the house accepts only one button.
void TreeLayer::showBoard(bool hasNews) {
  if (!hasBoard()) return;
  house_->addBoardButton([this] { openBoard(); });
  house_->showBoard(hasNews ? TreeHouse::Board::news : TreeHouse::Board::plain);
}

void TreeLayer::openBoard() {
  // The search by name keeps a second tap from opening the board again while it is in the scene.
  if (busy_ || FTUEManager::getInstance()->isDoingFTUE() ||
      SceneManager::getInstance()->getRunningScene()->childByName("lybscene"))
    return;
  logic().up_click("tap_map", "tree_messageboard");
  jumpToScene("lyb");
}

// --- Crown and cloud ---

void TreeLayer::initTreeFruit() { ownCrown_->setFruit(owner().gettreeFruit()); }

void TreeLayer::showCloud() {
  cloud_->setVisible(true);
  cloud_->initCloud();
  audio_cloud();
}

void TreeLayer::stopRainSound() {
  // Zero means that no rain is heard. The handle is cleared as it is used, so a second stop does
  // nothing.
  if (rainSound_ != 0) audio_stop(std::exchange(rainSound_, 0));
}

// Redoes only the part whose skin changed, or all three for kAllKinds.
void TreeLayer::applySkins(int kind) {
  const auto concerns = [kind](int part) { return kind == Skins::kAllKinds || kind == part; };
  if (concerns(Skins::kTrunk)) updataHeight(owner().getTreeLv(), false);
  if (concerns(Skins::kFruit)) ownCrown_->setSkin();
  if (concerns(Skins::kHouse)) initHouse();
}

// --- Events ---

void TreeLayer::initEvt() {
  listenTo({Event::treeUpgradeAvailable, Event::treeUpgraded, Event::treeUpgradeDialogClosed,
            Event::backFromLevel, Event::stageRewardClosed});
  listenTo({Event::cloudReady, Event::rainStarted, Event::rainEnded, Event::lightning, Event::stopRainSound});
  listenTo({Event::treeFruitChanged, Event::treeFruitRefreshed, Command::harvest, Event::harvestFailed,
            Event::stopCrown, Event::stopCrownSound});
  // An earlier harvest has come to light; the crown shows what has grown since.
  addEvtListener(Event::claimPaid, 0, "", [this](int, int paidBy, int kind, const std::string&) {
    if (kind == Claim::harvest && paidBy == claims::serversState) ownCrown_->stopRotate();
    return 0;
  });
  listenTo({Command::login, Command::friendList, Command::proposedFriends, Command::deleteFriends,
            Event::friendsDeleted, Event::starCountChanged, Event::headDownloaded, Event::headTapped,
            Event::closeHeadBubbles});
  listenTo({Event::skinChanged, Event::skinsMerged, Event::skinScreenOpened, Event::skinScreenClosed});
  listenTo({Command::switches, Event::boardHasNews, Event::boardRead});
}

// No event is named by two handlers, so their order doesn't matter.
int TreeLayer::evtListener(int event, int value, int param, const std::string& text) {
  followProgress(event, param);
  followWeather(event);
  followFruit(event, value);
  followPeople(event, param, text);
  followSkins(event, param);
  return event == Command::proposedFriends;  // only the first list counts
}

void TreeLayer::followProgress(int event, int param) {
  switch (event) {
    case Event::treeUpgradeAvailable:
      return initTreeUp();
    case Event::treeUpgraded:
      logic().treeUpMsgBack();
      logic().nt_fruitinfo("");
      return startTreeUp();
    case Event::treeUpgradeDialogClosed:
      return openCurrentStageSoon();
    case Event::backFromLevel:
      return updatePassHeight(showanim(), param);
    case Event::stageRewardClosed:
      return onStageRewardClosed();
  }
}

void TreeLayer::followWeather(int event) {
  switch (event) {
    case Event::cloudReady:
      return showCloud();
    case Event::rainStarted:
      if (MainScene* main = MainScene::find()) main->rain();
      // Ends the sound of an earlier rain first; its handle would be overwritten by the new one
      // and could no longer be stopped.
      stopRainSound();
      rainSound_ = audio_rain();
      return;
    case Event::rainEnded:
      cloud_->runEndAction();
      if (MainScene* main = MainScene::find()) main->stopRain();
      stopRainSound();
      // Counted when the rain has ended, not when it starts.
      return logic().dailyTaskCout(1, 8, "");
    case Event::stopRainSound:
      return stopRainSound();
    case Event::lightning:
      cloud_->showlight();
      audio_thunder();
      return;
  }
}

void TreeLayer::followFruit(int event, int value) {
  switch (event) {
    case Event::treeFruitChanged:
    case Event::treeFruitRefreshed:
      // A new count would disturb the fruit that is falling or the preview of a skin. Closing the
      // skin screen reads the current count, so a change skipped during the preview shows up then.
      if (!busy_ && !ownCrown_->isFalling()) initTreeFruit();
      return;
    case Command::harvest:
      // The fruit falls only for the value 0 and with busy_ unset. In other cases the crown just
      // stops turning.
      return value == 0 && !busy_ ? ownCrown_->startFall() : ownCrown_->stopRotate();
    case Event::harvestFailed:
      showtip("net_busy");
      [[fallthrough]];
    case Event::stopCrown:
      return ownCrown_->stopRotate();
    case Event::stopCrownSound:
      return ownCrown_->stopVideo();
  }
}

void TreeLayer::followPeople(int event, int param, const std::string& text) {
  switch (event) {
    case Command::login:
      initTreehy();
      // The login may have brought another id, so the owner's head is filed under it and gets its
      // picture anew.
      return heads_->renameOwner(owner().getId());
    case Command::friendList:
      // An empty list leaves the seats as they are, and the heads wait for the proposed players.
      if (logic().friends.playerMap.empty()) return;
      initTreehy();
      return initHyHeadSp();
    case Command::proposedFriends:
      return initHyHeadSp();
    case Command::deleteFriends:
    case Event::starCountChanged:
      return initTreehy();
    case Event::friendsDeleted:
      return heads_->keepOnly(logic().friends);
    case Event::headDownloaded:
      return onHeadDownloaded(text);
    case Event::headTapped:
      // Taps count only on the main scene. The event's param is the stage whose stack is to
      // spread.
      if (busy_ || SceneManager::getInstance()->getRunningSceneTag() != kSceneMain) return;
      return heads_->showBubbles(param,
                                 [](const std::string& id) { return treeScreens::headDetail(id, nullptr); });
    case Event::closeHeadBubbles:
      return heads_->hideBubbles();
    case Command::switches:
      return showBoard(logic().haveNewMessage() != 0);
    case Event::boardHasNews:
    case Event::boardRead:
      return showBoard(event == Event::boardHasNews);
  }
}

void TreeLayer::followSkins(int event, int param) {
  switch (event) {
    case Event::skinChanged:
      return applySkins(param);
    case Event::skinsMerged:
      // The merged skins are loaded before the event goes out, as its handling comes back to
      // applySkins(), which redraws from them.
      Skins::getInstance()->loadSelf();
      return logic().dispatchEvent(Event::skinChanged, 0, Skins::kAllKinds, "");
    case Event::skinScreenOpened:
    case Event::skinScreenClosed:
      busy_ = event == Event::skinScreenOpened;
      ownCrown_->setPreview(busy_);
      // The preview shows a crown with the maximum of fruit; closing the screen brings back the
      // real count.
      return ownCrown_->setFruit(busy_ ? logic().fruitInfo.max : owner().gettreeFruit());
  }
}
