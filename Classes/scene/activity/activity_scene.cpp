/*
 * Runs the activity's main screen: the current ranking, the countdown of the cycle, the player's
 * lives and the way into the level. init fixes whether the activity has started or ended, and
 * initUI builds everything on that. Timers then move the clock, look for a new cycle and check for
 * unclaimed rewards, while events bring in the server's data and rankings. The screen draws from
 * ranking_, a copy that takeRanking renews, and from Logic's record of the player. challenge
 * submits the spent life first and enters the level once that has succeeded.
 */
#include "Classes/scene/activity/activity_scene.h"

#include <numeric>

#include "Classes/audio/audio.h"
#include "Classes/config/all_activity_info.h"
#include "Classes/scene/activity/activity_get_life.h"
#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/activity/activity_rank_layer.h"
#include "Classes/scene/activity/cycle_reward.h"
#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/clock.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "logic/own_records.h"
#include "net/net.h"

using namespace engine;
using activity::kHour;
using activity::kPodiumPlaces;

namespace {

constexpr const char* kRowFile = "activity/ui/bfsgj_cell2";

const ActionConfig& config() { return logic().action.config; }
void open(Node* dialog) { EvtLayer::addToScene(dialog, 0, 0); }

bool wasRankedIn(int cycle) {
  const ActionRankData* ranking = logic().getHdRank(cycle);
  return ranking && ranking->getMyRankLevel() > 0;
}

const BaseLevelInfo* levelOfCycle(int cycle) {
  const std::vector<int>& levels = config().levelContent;
  // Cycle 1 plays levels[0]. A cycle without a level gives null, and challenge then stops before a
  // life is spent.
  if (cycle < 1 || cycle > std::ssize(levels)) return nullptr;
  return AllActivityInfo::getInstance()->getLevelInfoById(levels[cycle - 1]);
}

}  // namespace

Scene* ActivityScene::createScene() {
  Scene* scene = Scene::create();
  scene->addChild(create());
  return scene;
}

bool ActivityScene::init() {
  if (!EvtLayer::init()) return false;
  // The ranking and both flags have to be set before initUI, which chooses timers and buttons by
  // them.
  takeRanking();
  ended_ = logic().currentTime() >= config().getTimeEnd();
  notStarted_ = !ended_ && logic().currentTime() < config().getTimeBegin();
  initUI();
  if (logic().isHdCanPlay()) {
    scheduleOnce("act_show_ftue", 0.1f, [this] {
      FTUEManager& tutorial = *FTUEManager::getInstance();
      // The tutorial and the last ranking would lie on top of each other, so the ranking opens
      // only if no tutorial is due.
      if (!tutorial.willDoFTUE(TutorialStep::activityScreen)) return showSelfBtn();
      tutorial.showFTUE(TutorialStep::activityScreen);
    });
  }
  audio_stop_bg();
  audio_play_bg_map();
  return true;
}

void ActivityScene::initEvt() {
  listenTo({Event::activityDataReady, Event::activityRankReady, Event::activityRewardTaken});
}

int ActivityScene::evtListener(int eventId, int, int, const std::string&) {
  if (eventId == Event::activityDataReady) updateData();
  if (eventId == Event::activityRewardTaken) tipUpdate();
  if (eventId == Event::activityRankReady) {
    // The event may also announce a past cycle's list, the one showSelfBtn waits for. The table is
    // therefore rebuilt only while the current cycle's list is not held.
    if (!ranking_ || ranking_->id != logic().getHd_Id()) {
      takeRanking();
      showRanking();
    }
    showSelfBtn();
  }
  return eventId == Event::activityDataReady ? 0 : 1;
}

// --- Building

void ActivityScene::initUI() {
  activity::addBackground(*this, "activity/ui/hd/activity_bj.png");
  ui_ = Ui::load("activity/ui/bfsgj", this);
  ui_.hide("bj");
  addTable();

  onGatedClick("close", [] { SceneManager::getInstance()->popScene(); });
  onGatedClick("tbn_tz", [this] { challenge(); });
  onGatedClick("btn_gz", [] { open(ActivityOverLayer::create(ActivityOverLayer::Kind::rules, 0)); });
  onGatedClick("btn_jlsm", [] { open(ActivityOverLayer::create(ActivityOverLayer::Kind::rewards, 0)); });
  onGatedClick("btn_lsph", [] { open(ActivityRankLayer::create()); });
  const auto lower = [this](const char* name, float notch) {
    ui_.find(name)->setY(ui_.find(name)->y() - notch);
  };
  lower("close", logic().getBangHeight2());
  for (const char* button : {"btn_gz", "btn_jlsm", "btn_lsph"}) lower(button, logic().getBangHeight());
  ui_.show("btn_lsph", logic().getHd_Id() != 1 && !notStarted_);

  const LocalTime begin = localTime(config().getTimeBegin()), end = localTime(config().getTimeEnd());
  ui_.setText("txt_hdsj", fillText(getzhstr("hd_time"), {begin.month, begin.day, end.month, end.day}));

  schedule("timeUpdate", TimerPlan::every(1), [this](float) { timeUpdate(); });
  // Before the start and after the end no new cycle is looked for.
  if (!ended_ && !notStarted_) schedule("updateId", TimerPlan::every(5), [this](float) { updateId(); });
  schedule("tipUpdate", TimerPlan::every(5), [this](float) { tipUpdate(); });
  activity::dropUnusedPicturesOften(*this);
  // Called once now because the timers first fire a second or more later. timeUpdate goes first:
  // updateData needs secondsLeft_ to decide about the button.
  timeUpdate();
  tipUpdate();
  updateData();
  showRanking();
}

void ActivityScene::addTable() {
  // Centring leaves the offset both above and below, so twice the offset is the spare height. With
  // an offset of 50 the table grows from 455 to 555 and the upper pin rises from 618 to 718, while
  // the lower one stays.
  const float excess = 2 * centringOffset().y;
  Node* board = ui_.find("board");
  board->setSize({board->size().width, board->size().height + excess});

  table_ = RankTable::create({550, 455 + excess}, {542, activity::kRowHeight}, kRowFile,
                             [this](const Ui& row, int line) { setCell(row, line + kPodiumPlaces); });
  table_->setPosition(50, 204);
  ui_.root()->addChild(table_);
  const auto addPin = [this](const char* name, float y) {
    Node* pin = Ui::load(kRowFile).root();
    pin->setAnchor({0.5f, 0.5f});
    pin->setPosition(windowCentre().x + 1, y);
    ui_.root()->addChild(pin, 5, name);
    return pin;
  };
  // The lower pin covers the lowest visible row: the table's bottom at 204 plus half a row, 42.5,
  // is 246.5.
  table_->setPins({addPin("own_above", 618 + excess), addPin("own_below", 246.5f), 372 + excess, -1});
}

void ActivityScene::onGatedClick(const char* button, std::function<void()> handler) {
  ui_.onClick(button, [handler = std::move(handler)] {
    // Asked at each tap; a refused tap is dropped and not made up for later.
    if (passesTapGuard()) handler();
  });
}

// --- The ranking

void ActivityScene::takeRanking() {
  // Emptied first, so that a cycle whose list has not arrived shows no ranking instead of the old
  // cycle's.
  ranking_.reset();
  if (ActionRankData* current = logic().getHdRank(logic().getHd_Id())) {
    // Sorted before it is copied, so both Logic's list and the copy are in order.
    current->reSort();
    ranking_ = *current;
  }
}

int ActivityScene::ownPlace() const { return ranking_ ? ranking_->getMyRankLevel() : 0; }

void ActivityScene::showRanking() {
  const int rows = ranking_ ? std::max(static_cast<int>(ranking_->entries.size()) - kPodiumPlaces, 0) : 0;
  table_->reload(rows, std::max(ownPlace() - kPodiumPlaces, 0));
  ui_.show("nobody", rows == 0);
  updateTopRank();
  updateMyRank();
}

void ActivityScene::updateMyRank() {
  const int best = logic().getHd_HightScore(), place = ownPlace();
  if (place >= 1 && logic().getHd_HightRank() < place) logic().setHd_HightRank(place);
  ui_.show("Image_18", best != 0 || place != 0);
  ui_.show("AtlasLabel_21_0", place >= 1);
  ui_.show("txt_wsb", place < 1);
  ui_.setText("AtlasLabel_21_0", place);
  ui_.setText("AtlasLabel_21", best);
}

void ActivityScene::updateTopRank() {
  for (int place = 1; place <= kPodiumPlaces; ++place) {
    const auto named = [place](const char* pattern) { return fillText(pattern, {place}); };
    const ActionRankItem* entry = ranking_ ? ranking_->getDataByRank(place) : nullptr;
    ui_.show(named("tx_%d"), entry);
    ui_.show(named("df%d"), entry);
    if (entry) {
      activity::showPlayer(ui_.image(named("tx_%d")), ui_.text(named("lv%d/Label")), *entry);
      ui_.setText(named("df%d"), entry->getScore());
    } else {
      ui_.setText(named("lv%d/Label"), getzhstr("hd_vacant"));
    }
    const ItemList reward = ranking_ ? activity::rewardOfPlace(place) : ItemList{};
    // showItem shows the picture again if there is a reward with a known item; otherwise it stays
    // hidden.
    ui_.hide(named("zslj_%d"));
    if (!reward.empty()) activity::showItem(ui_, named("zslj_%d"), "", reward.front());
    // The first place's reward is drawn at 1.2, the second's at 1.1, the third's at 1.
    ui_.find(named("zslj_%d"))->setScale(1 + 0.1f * static_cast<float>(kPodiumPlaces - place));
  }
}

void ActivityScene::setCell(const Ui& row, int place) const {
  const ActionRankItem* entry = ranking_ ? ranking_->getDataByRank(place) : nullptr;
  if (!entry) return;
  activity::fillRow(row, *entry, place);
  const ItemList reward = activity::rewardOfPlace(place);
  row.show("zsbj", !reward.empty());
  row.hide("zs");
  if (reward.empty()) return;
  activity::showItem(row, "zs", "zs/sz", reward.front());
  // Must follow showItem, which makes the count visible.
  if (cycle_reward::isPrize(reward.front().id)) row.hide("zs/sz");
  row.find("zs/sz")->setScale(place <= 10 ? 0.9f : 1);
}

// --- Time

void ActivityScene::timeUpdate() {
  const int now = logic().currentTime();
  // Once set, ended_ stays set, even if the clock were to go back.
  ended_ = ended_ || (!notStarted_ && now >= config().getTimeEnd());
  if (ended_) ui_.setText("nobody/note", getzhstr("hd_is_over"));
  const bool stands = ended_ || notStarted_;
  const int before = secondsLeft_;
  secondsLeft_ =
      stands ? 0 : static_cast<int>(std::max<int64_t>(activity::endOfCycle(logic().getHd_Id()) - now, 0));
  // 3725 seconds read 01, 02, 05. Hours are not turned into days, so 90000 seconds show 25.
  ui_.setText("sj_1", fillText("%02d", {secondsLeft_ / 3600}));
  ui_.setText("sj_2", fillText("%02d", {secondsLeft_ % 3600 / 60}));
  ui_.setText("sj_3", fillText("%02d", {secondsLeft_ % 60}));
  // Nothing counts down any more, so this call, having shown zeros, is the timer's last.
  if (stands) unschedule("timeUpdate");
  if (secondsLeft_ == 0 || before == 0)
    updateData();  // the button goes with one cycle and is back with the next
}

void ActivityScene::updateId() {
  if (!logic().hdIdFlush()) return;
  logic().nt_HdDataGet();
  // This may leave the ranking empty until the new cycle's list arrives with activityRankReady;
  // the lives follow with activityDataReady.
  takeRanking();
  showRanking();
}

void ActivityScene::updateData() {
  const ActionData& data = logic().actionData;
  const int lives = data.getLife();
  const int64_t toGet = std::accumulate(data.lifeGet.begin(), data.lifeGet.end(), int64_t{0});
  // With a life left the button shows the number of lives. With none left but some still to get it
  // stays enabled, and a tap opens ActivityGetLife. With neither, or outside a running cycle, it
  // is disabled.
  const bool isActive = (lives != 0 || toGet != 0) && secondsLeft_ > 0 && !ended_ && !notStarted_;
  if (isActive && lives < 1 && toGet < 1) return;
  const Ui button = ui_.part("tbn_tz");
  ui_.button("tbn_tz")->setEnabled(isActive);
  button.show("wz_tz", isActive);
  button.show("hd", isActive && lives >= 1);
  button.show("hd_0", isActive && lives < 1);
  button.show("tzwzh", !isActive);
  button.setText("hd/sz", lives);
}

void ActivityScene::tipUpdate() {
  bool isOwed = false;
  // Looks at past cycles only and stops at the first one that ranked the player and whose reward
  // he has not taken.
  for (int cycle = 1; cycle < logic().getHd_Id() && !isOwed; ++cycle)
    isOwed = logic().currentTime() > activity::endOfCycle(cycle - 1) + kHour && wasRankedIn(cycle) &&
             !logic().actionData.rewardIfGet(cycle);
  ui_.show("hian", isOwed);
}

void ActivityScene::showSelfBtn() {
  // Looks at the last finished cycle: in cycle 4 that is cycle 3. If its list is still missing,
  // wasRankedIn is false, and the event that brings the list calls this again.
  if (logic().getHd_Id() < 2 || logic().hdRankTip() || !wasRankedIn(logic().getHd_Id() - 1)) return;
  open(ActivityRankLayer::create());
  logic().timeRec.settm_hdranktip(logic().currentTime());
  logic().savetime();
}

// --- Into the level

// The state of the submission is left as it is: after the data that came for this screen the level starts at
// once.
void ActivityScene::challenge() {
  FTUEManager::getInstance()->finishFTUE(false);
  // Added to this screen directly because ActivityGetLife refreshes its parent, which it expects
  // to be an ActivityScene.
  if (logic().actionData.getLife() < 1) return addChild(ActivityGetLife::create(), 10);
  const BaseLevelInfo* level = levelOfCycle(logic().getHd_Id());
  if (!level) return;
  // A copy of the old cycle's record would take the new one's lives.
  if (Net::getInstanse()->awaits(Command::activityData)) return showtip("net_busy");
  // The life is taken from a copy. The player's own record keeps it until start runs, so a failed
  // submission costs him nothing here.
  ActionData changed = logic().actionData;
  changed.lifeChange(-1);
  logic().nt_HdDataSubmit(changed);
  // Shared with start, which may run well after this method has returned and has to confirm this
  // very change.
  const auto change = std::make_shared<AwaitedChange>(logic(), SubmitState::activity);
  const auto start = whileOpen([this, level, change] {
    change->confirm();
    logic().actionData.lifeChange(-1);
    updateData();
    logic().dispatchEvent(Event::activityLifeSpent, 0);
    // Comes last because the steps before it still use this screen, which the new scene replaces.
    SceneManager::getInstance()->replaceScene(GameScene::createScene(level, nullptr), kSceneLevel);
  });
  logic().activityProcess(logic().activityWaitPage(nullptr), start, SubmitState::activity);
}
