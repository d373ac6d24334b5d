/*
 * Shows a page for each cycle, with a table of its own that is filled when the page is first
 * needed and its list is there. takeNewLists copies finished lists from Logic, at the start and
 * then every second, since they may arrive late. Tabs go straight to updateRqBtn, swipes go
 * through slideTo, which ends in it too. While a slide runs, canMove_ is false and holds back
 * whatever else would redraw the page; its end catches up on that.
 */
#include "Classes/scene/activity/activity_rank_layer.h"

#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/common/rank_table.h"
#include "engine/base/clock.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr const char* kRowFile = "activity/ui/bfsgj_sph_cell";
constexpr int kDots = 7;
constexpr Size kView{600, 610};

// A cycle's end is the first moment of the next one, so a day is taken off: an end at midnight on
// 8 May gives 7 May.
LocalTime lastDayOf(int cycle) { return localTime(activity::endOfCycle(cycle) - 24 * activity::kHour); }

}  // namespace

bool ActivityRankLayer::canGetRank(int cycle) {
  return logic().getAutotime() > activity::endOfCycle(cycle) + activity::kHour;
}

bool ActivityRankLayer::init() {
  const int cycles = logic().action.config.getHdTime();
  if (logic().getHd_Id() < 2 || cycles < 1 || !BaseDialog::init()) return false;
  pages_.resize(cycles);
  // Starts on the latest finished cycle: page 3 while cycle 4 runs. The minimum keeps the page in
  // range should the number run past the last cycle.
  curPage_ = std::min(logic().getHd_Id() - 1, cycles);
  takeNewLists();
  initUI();
  updateRqBtn(curPage_);
  schedule("rankInfoUpdate", TimerPlan::every(1), [this](float) {
    // takeNewLists stands first so that lists are taken even during a slide. updateRqBtn fills in
    // the arriving page at the end of it.
    if (takeNewLists() && canMove_) updateRqBtn(curPage_);
  });
  activity::dropUnusedPicturesOften(*this);
  return true;
}

// The answer to a claim may come late, and the phone number for a prize later still.
void ActivityRankLayer::initEvt() {
  for (const int event : {int{Event::claimPaid}, int{Command::bindPhone}})
    onEvent(event, [this](int) {
      // A slide has hidden the claim; showing it now would put it over moving tables. The slide's
      // end calls showClaim anyway.
      if (canMove_) showClaim();
    });
}

void ActivityRankLayer::initUI() {
  using cycle_reward::Mode;
  ui_ = loadContent("activity/ui/bfsgz_lsph");
  ui_.root()->setName("activityRankLayer");
  ui_.onClick("close", [this] { closeLayer(); });
  const Mode mode = cycle_reward::mode();
  ui_.show("lqjlwz", mode != Mode::afterShare);
  ui_.show("lqbfx", mode == Mode::afterShare);
  ui_.onClick("btn_lqjl", [this, mode] { getReward(mode); });

  Node* window = ui_.find("tables");
  for (int cycle = 1; cycle <= cycleCount(); ++cycle) {
    RankTable* table =
        RankTable::create(kView, {524, activity::kRowHeight}, kRowFile,
                          [this, cycle](const Ui& row, int place) { setCell(row, place, cycle); });
    table->setPosition(Vec2{50, 305} - window->position());
    window->addChild(table, 0, cycle);
    page(cycle).table = table;
  }
  touchLayer_ = ActionTouchLayer::create({.left = [this] { moveLeft(); }, .right = [this] { moveRight(); }});
  addChild(touchLayer_, 5);
}

// Logic asks the server for each list that it lacks.
bool ActivityRankLayer::takeNewLists() {
  bool isShownOneNew = false;
  for (int cycle = 1; cycle < logic().getHd_Id() && cycle <= cycleCount(); ++cycle) {
    // The checks come before getHdRank because that call may send a request: nothing is asked for
    // a list already held or not yet final.
    const ActionRankData* list = !page(cycle).list && canGetRank(cycle) ? logic().getHdRank(cycle) : nullptr;
    if (!list) continue;
    // The page keeps a copy, which its table's rows read from then on.
    page(cycle).list = *list;
    isShownOneNew = isShownOneNew || cycle == curPage_;
  }
  return isShownOneNew;
}

// --- A page

void ActivityRankLayer::updateRqBtn(int cycle) {
  curPage_ = cycle;
  fillTable(cycle);
  // After a slide both tables are visible, and this hides the one that left.
  for (int other = 1; other <= cycleCount(); ++other) page(other).table->setVisible(other == cycle);
  const LocalTime date = lastDayOf(cycle);
  ui_.setText("txt_pmri", fillText(getzhstr("hd_rank_rq"), {date.month, date.day}));
  // Also shown while the list is still missing, since entries() is 0 then too.
  ui_.show("wz_wxx", page(cycle).entries() == 0);
  ui_.show("pins");
  showDots();
  showClaim();
  showDateTabs();
}

void ActivityRankLayer::fillTable(int cycle) {
  Page& shown = page(cycle);
  // Without a list the page is not marked as filled, so a later call can still fill it.
  if (shown.isFilled || !shown.list) return;
  shown.isFilled = true;
  const auto addPin = [this](const char* name, float y) {
    Node* pin = Ui::load(kRowFile, ui_.find("pins")).root();
    pin->setName(name);
    pin->setAnchor({0.5f, 0.5f});
    pin->setPosition(321, y);
    return pin;
  };
  // The pins cover the lowest and the highest visible row. The table's bottom is at 305 and half a
  // row is 42.5, which gives 305 + 42.5 = 347.5 and 305 + 610 - 42.5 = 872.5. A player without a
  // place gets no pins.
  if (shown.ownPlace() > 0)
    shown.table->setPins(
        {addPin("own_above", 872.5f), addPin("own_below", 347.5f), kView.height - activity::kRowHeight, 0});
  shown.table->reload(shown.entries(), shown.ownPlace());
}

void ActivityRankLayer::setCell(const Ui& row, int place, int cycle) {
  // The list can be used unchecked because fillTable gives a table its rows only when the page has
  // one.
  activity::fillRow(row, *page(cycle).list->getDataByRank(place), place);
  const bool hasMedal = place <= activity::kPodiumPlaces;
  row.show("sz", !hasMedal);
  row.show("img", hasMedal);
  if (hasMedal) row.setPicture("img", fillText("activity/ui/hd/jp%d.png", {place}));

  const ItemList reward = activity::rewardOfPlace(place);
  row.show("zsbj_1", reward.size() == 1);
  row.show("zsbj_2", reward.size() == 2);
  // More than two items do not fit the row, so one sign stands for them all.
  row.show("several", reward.size() > 2);
  if (reward.size() == 1) activity::showItem(row.part("zsbj_1"), "zs", "zs/sz", reward[0]);
  if (reward.size() == 2) {
    activity::showItem(row.part("zsbj_2"), "sgtb", "", reward[0]);
    activity::showItem(row.part("zsbj_2"), "zs", "zs/sz", reward[1]);
  }
}

void ActivityRankLayer::showDots() {
  for (int i = 1; i <= kDots; ++i) {
    Node* dot = ui_.find(fillText("ldian%d", {i}));
    dot->setVisible(i <= cycleCount());
    // Each missing dot moves the row right by 11, half the spacing, which keeps it centred: 7 dots
    // run from -74 to 58, 5 dots from -52 to 36, both around -8.
    dot->setPosition(static_cast<float>(22 * (i - 1) - 74 + (kDots - cycleCount()) * 11), 6);
    ui_.show(fillText("andian%d", {i}), i == curPage_);
  }
}

void ActivityRankLayer::showClaim() {
  const bool isRanked = page(curPage_).ownPlace() > 0;
  const bool isTaken =
      isRanked && cycle_reward::isSettled(curPage_, activity::rewardOfPlace(page(curPage_).ownPlace()));
  ui_.show("btn_lqjl", isRanked && !isTaken);
  // A ranked player sees either the button or the note that the reward is taken. An unranked one
  // sees the note that he has no place, but not before the list is there.
  ui_.show("txt_ylqjl", isTaken || (!isRanked && page(curPage_).entries() > 0));
  ui_.setText("txt_ylqjl", getzhstr(isRanked ? "hd_rewardget" : "hd_norank"));
}

void ActivityRankLayer::showDateTabs() {
  Node* tabs = ui_.find("tabs");
  tabs->removeAllChildren();
  // A plain tab takes 29 + 35 = 64 and the shown one 39 + 45 = 84. Each missing tab moves the
  // start by 32, half a plain tab, so the row stays centred.
  Vec2 place{static_cast<float>((kDots - cycleCount()) * 32 + 89), ui_.find("dian")->y() - 27};
  for (int cycle = 1; cycle <= cycleCount(); ++cycle) {
    const bool isShown = cycle == curPage_;
    const Ui tab = Ui::load(isShown ? "activity/ui/bfsgz_rq2" : "activity/ui/bfsgz_rq1", tabs);
    place.x += isShown ? 39 : 29;
    tab.root()->setAnchor({0.5f, 1});
    tab.root()->setPosition(place);
    place.x += isShown ? 45 : 35;
    tab.onClick("btn_rqdj", [this, cycle] {
      if (canMove_) updateRqBtn(cycle);
    });
    const LocalTime date = lastDayOf(cycle);
    tab.setText("sz_r", date.day);
    tab.setText("sz_y", date.month);
  }
}

void ActivityRankLayer::slideTo(int cycle) {
  if (cycle < 1 || cycle > cycleCount() || !canMove_) return;
  canMove_ = false;
  touchLayer_->setTouch(false);
  // updateRqBtn brings back those of these parts that suit the new page.
  for (const char* name : {"pins", "wz_wxx", "txt_ylqjl", "btn_lqjl"}) ui_.hide(name);

  // Filled before it moves, so that the table slides in with its rows.
  fillTable(cycle);
  RankTable *leaving = page(curPage_).table, *coming = page(cycle).table;
  const Vec2 home = leaving->position();
  // A later cycle comes in from the right: at a width of 640, way is -640, the new table starts
  // 640 right of home, and both move left.
  const Vec2 way{cycle > curPage_ ? -windowSize().width : windowSize().width, 0};
  const auto arrive = [this, cycle, leaving, home] {
    touchLayer_->setTouch(true);
    // The next slide takes home from the position of the table then shown, so each table has to be
    // put back in its place.
    leaving->setPosition(home);
    updateRqBtn(cycle);
    canMove_ = true;
  };
  coming->setVisible(true);
  coming->setPosition(home - way);
  coming->run(moveTo(0.2f, home));
  // Both moves last 0.2 seconds; the short wait lets the other table reach home before arrive
  // runs.
  leaving->run(sequence({moveBy(0.2f, way), wait(0.02f), call(arrive)}));
}

void ActivityRankLayer::getReward(cycle_reward::Mode mode) {
  // The answer may come after the player has turned to another page. showClaim reads curPage_ at
  // that time, so it redraws the page in view.
  cycle_reward::claim(curPage_, activity::rewardOfPlace(page(curPage_).ownPlace()), mode, whileOpen([this] {
                        if (canMove_) showClaim();
                      }));
}
