/*
 * Fills and moves a sliding panel that holds three ranking tables, one of them visible at a time.
 * An event marks a list as stale; the list is then copied from Logic at once if its tab is in
 * front, or else when its tab is next tapped. setCell draws the cells from that copy, so the rows
 * must be in place before the table reloads. Where the panel stands is read from the arrow picture
 * on btn_down, which changes only when a slide has arrived.
 */
#include "Classes/scene/juice_event/action_rank_layer.h"

#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/rank_row.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "engine/stage/actions.h"
#include "framework/names/child_tags.h"
#include "logic/juice_event.h"
#include "logic/logic.h"

using namespace engine;
using enum ActionRankLayer::RANK_TYPE;

namespace {

constexpr ActionRankLayer::RANK_TYPE kAllLists[] = {kFriends, kNation, kChannel};

// The header has two tabs, or three in a sales channel with a ranking of its own. The names of the first two
// are each other's.
struct Tab {
  const char* button;
  ActionRankLayer::RANK_TYPE list;
  // Indexed by the channel after MenuCallBack has clamped it. In channel 1, for example,
  // btn_hyph_0, btn_qgph_0 and btn_qdph_1 are shown and the other three hidden.
  bool inChannel[3];  // by Logic::isSpecialPck()
};
constexpr Tab kTabs[] = {
    {"btn_qgph", kFriends, {true, false, false}},   {"btn_hyph", kNation, {true, false, false}},
    {"btn_hyph_0", kFriends, {false, true, true}},  {"btn_qgph_0", kNation, {false, true, true}},
    {"btn_qdph_1", kChannel, {false, true, false}}, {"btn_qdph_2", kChannel, {false, false, true}}};

bool isOwn(const ActivityRankInfo& entry) { return entry.getUserid() == logic().player.getId(); }
std::string ownPlaceLabel(int kind) { return fillText("txt_wdpm_num%d", {kind}); }

// Has Logic's list sorted first and then returns a reference to that list, not a copy. updateList
// copies it into rows, so that a table keeps the entries it was built from.
const std::vector<ActivityRankInfo>& sortedRanking(ActionRankLayer::RANK_TYPE kind) {
  ActivityRankList& ranks = logic().activityRanks;
  if (kind == kFriends) ranks.hysort();
  if (kind == kNation) ranks.qgsort();
  if (kind == kChannel) ranks.spsort();
  return kind == kFriends ? ranks.friends : kind == kNation ? ranks.country : ranks.channel;
}

}  // namespace

bool ActionRankLayer::init() {
  setCountsAsOpen(false);
  if (!BaseDialog::init()) return false;
  hideblack();
  ui_ = Ui::load("ui/hd_phb", this);
  ui_.root()->setPosition(0, centringOffset().y);
  for (const RANK_TYPE kind : kAllLists) {
    RankTable* table =
        RankTable::create({550, 604}, rank_row::kSize, "ui/hd_phb_cell",
                          [this, kind](const Ui& row, int place) { setCell(row, place, kind); });
    table->setPosition(Vec2{47, 325} + centringOffset());
    ui_.root()->addChild(list(kind).table = table, 1);
  }
  showTotalJuice();
  schedule("totalJuice", TimerPlan::every(1), [this](float) { showTotalJuice(); });
  MenuCallBack();
  // showTab finds the rows still empty and so shows "nobody"; updateList hides it again if the
  // ranking has entries. Both need the tables made above.
  showTab(kNation);
  updateList(kNation);
  openLastReward();
  return true;
}

void ActionRankLayer::MenuCallBack() {
  // The value is an index into inChannel, so anything outside 0 to 2 falls to the nearer end: 5
  // becomes 2.
  const int channel = std::clamp(Logic::isSpecialPck(), 0, 2);
  for (const Tab& tab : kTabs) {
    ui_.show(tab.button, tab.inChannel[channel]);
    ui_.onClick(tab.button, [this, kind = tab.list] {
      showTab(kind);
      // The reload is kept out of the tap itself, after the tab has switched, and is skipped when
      // the list is up to date. Each list has a job name of its own, list1 to list3, so quick taps
      // on two tabs ask for two separate jobs.
      scheduleOnce(fillText("list%d", {static_cast<int>(kind)}), 0, [this, kind] {
        if (list(kind).isStale) updateList(kind);
      });
      if (isResting()) MoveUp();
    });
  }
  ui_.onClick("btn_down", [this] { isResting() ? MoveUp() : MoveDown(); });
  ui_.onClick("btn_tjhy", [] {
    if (passesTapGuard()) HyAddScene::open();
  });
  ui_.onClick("btn_phjl", [this] {
    // tab_ is read when the button is tapped, not when the handler is bound, so the page fits the
    // tab then in front.
    const int page = tab_ == kChannel ? ActionOverLayer::kChannelReward : ActionOverLayer::kRankRewards;
    if (passesTapGuard()) addToScene(ActionOverLayer::create(page, 0), 0, ChildTag::juiceRankReward);
  });
}

void ActionRankLayer::showTab(RANK_TYPE shown) {
  tab_ = shown;
  // Two buttons stand for each list, and both are set here, though MenuCallBack leaves at most one
  // of them visible in a given channel. The shown list's button is off, so it can't be tapped
  // again.
  for (const Tab& tab : kTabs) ui_.widget(tab.button)->setEnabled(tab.list != shown);
  for (const RANK_TYPE kind : kAllLists) {
    list(kind).table->setVisible(kind == shown);
    ui_.show(ownPlaceLabel(kind), kind == shown);
  }
  ui_.show("btn_tjhy", shown == kFriends);
  ui_.show("btn_phjl", shown != kFriends);
  ui_.show("nobody", list(shown).rows.empty());
}

void ActionRankLayer::showTotalJuice() { ui_.setText("total/num_leiji", logic().actionInfo.getTotalJuice()); }

// A list behind another tab is only marked, and several changes in a row then cost it a single
// reload, when its tab is tapped.
void ActionRankLayer::listChanged(RANK_TYPE kind) {
  list(kind).isStale = true;
  if (kind == tab_) updateList(kind);
}

// An empty ranking leaves the rows as they were.
void ActionRankLayer::updateList(RANK_TYPE kind) {
  const std::vector<ActivityRankInfo>& ranking = sortedRanking(kind);
  const auto own = std::ranges::find_if(ranking, isOwn);
  // Places count from 1: if the player is the third entry, own - begin is 2 and the place 3. When
  // the player isn't listed the number is one past the end, and the text below doesn't use it.
  const int place = static_cast<int>(own - ranking.begin()) + 1;
  ui_.setText(ownPlaceLabel(kind), own == ranking.end() ? getzhstr("activity_rank_1")
                                                        : fillText(getzhstr("activity_rank_2"), {place}));
  showTotalJuice();
  // The list stays stale here, so the next tap on its tab tries again. The player's place and the
  // total have been refreshed all the same.
  if (ranking.empty()) return;
  list(kind).rows = ranking;
  list(kind).isStale = false;
  list(kind).table->reload(static_cast<int>(ranking.size()));
  // Judged by the tab in front and not by kind, since one label serves all three lists.
  ui_.show("nobody", list(tab_).rows.empty());
}

void ActionRankLayer::setCell(const Ui& row, int place, RANK_TYPE kind) {
  constexpr float kCupX = 372, kJuiceX = 394;  // as in the file
  // The place counts from 1, the rows from 0; at() throws if the table asks for a place beyond the
  // copied rows.
  const ActivityRankInfo& entry = list(kind).rows.at(static_cast<size_t>(place - 1));
  const bool own = isOwn(entry);
  row.setPicture("di", rank_row::face(own));
  rank_row::showPlace(row, place, own);
  rank_row::showPlayer(row, entry.getUserid(), own ? getzhstr("hy_myself") : entry.getUsername(), "head", 98);

  const int medal = Logic::getMedalLevel(entry.getMedal());
  row.show("medal", medal > 0);
  row.setPicture("medal", juice_event::medalPicture(medal));

  // Without the rewards' column the juice has more room.
  const bool hasJuice = entry.getNum() > 0;
  // Among friends, an entry with juice puts its number at 394 + 30 = 424, one without at 394 - 30
  // = 364; the national list keeps 394. The sum starts from the constants and not from the present
  // position, so filling the same row twice doesn't move it twice.
  const float shift = kind == kNation ? 0 : hasJuice ? 30 : -30;
  row.show("Image_20", hasJuice);
  row.setText("num_leiji", hasJuice ? std::to_string(entry.getNum()) : getzhstr("activity_hy"));
  for (const auto& [name, x] : {std::pair{"Image_20", kCupX}, {"num_leiji", kJuiceX}})
    row.find(name)->setPosition(x + shift, row.find(name)->position().y);

  const ItemList reward =
      kind == kNation ? pairItems(Logic::getActivityRewardId(place), Logic::getActivityRewardNum(place))
                      : ItemList{};
  row.show("Image_28", !reward.empty());
  if (reward.empty()) return;
  row.setPicture("Image_28", own ? "ui/hdgq/phb_zs_2.png" : "ui/hdgq/phb_zs_1.png");
  activity::showItem(row, "Image_49", "txt_jg", reward.front());
  // Must come after showItem, which is given the same label. A single item goes without its count.
  if (reward.front().count < 2) row.setText("txt_jg", "");
}

void ActionRankLayer::openLastReward() {
  if (!owesRankReward(logic())) return;
  run(sequence({wait(1), call([] {
                  addToScene(ActionOverLayer::create(ActionOverLayer::kRankRewards, 0), 10,
                             ChildTag::juiceRankReward);
                })}));
}

// Also calls off a reward page or a refresh that is still to come.
void ActionRankLayer::MoveUp() {
  stopAllActions();
  // In a window 1280 units high the root comes to rest at 1280 / 2 - 55 = 585.
  slideTo(windowSize().height / 2 - 55, false);
}

void ActionRankLayer::MoveDown() { slideTo(centringOffset().y, true); }

// The button is off while the panel moves, and until arrive swaps the arrows isResting() still
// gives the old end. A new slide drops the one under way together with its arrive, so its own
// arrive has to turn the button on again. The slide runs on the root, so the stopAllActions in
// MoveUp, which acts on the layer, doesn't touch it.
void ActionRankLayer::slideTo(float y, bool rests) {
  const auto arrive = [this, rests] {
    ui_.show("btn_down/up", rests);
    ui_.show("btn_down/down", !rests);
    ui_.widget("btn_down")->setEnabled(true);
  };
  ui_.widget("btn_down")->setEnabled(false);
  ui_.root()->stopAllActions();
  ui_.root()->run(sequence({ease::backOut(moveTo(0.7f, {0, y})), call(arrive)}));
}

void ActionRankLayer::initEvt() {
  listenTo({Event::juiceFriendsRankReady, Event::juiceNationalRankReady, Event::juiceChannelRankReady,
            Event::juiceRankMoveUp, Event::juiceRankMoveDown, Event::juiceGranted});
}

int ActionRankLayer::evtListener(int eventId, int, int, const std::string&) {
  switch (eventId) {
    case Event::juiceFriendsRankReady:
      listChanged(kFriends);
      break;
    case Event::juiceChannelRankReady:
      listChanged(kChannel);
      break;
    case Event::juiceNationalRankReady:
      listChanged(kNation);
      if (tab_ == kNation) openLastReward();
      break;
    case Event::juiceRankMoveUp:
      MoveUp();
      break;
    case Event::juiceRankMoveDown:
      MoveDown();
      break;
    case Event::juiceGranted:
      run(sequence({wait(1.5f), call([this] {
                      for (const RANK_TYPE kind : kAllLists) listChanged(kind);
                    })}));
      break;
    default:
      break;
  }
  return 1;
}
