/*
 * Fills the feed tab of a visit and keeps it up to date. The constructor shows both players and
 * their counts, merges the friend's messages and grabs into one sorted feed and starts each day
 * with a date row. Afterwards addDynamic() and countMyGrab() change just what is new. The list
 * widget is the only record of the rows, so isEmpty() and the check for today's row ask it.
 */
#include "Classes/scene/visit/visit_feed.h"

#include "Classes/scene/common/evt_layer.h"
#include "engine/base/clock.h"
#include "engine/widgets/list_view.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

// Marks the date row of today, so that addDynamic() can tell whether there is one.
constexpr int kTodayTag = 111;

void showPlayer(const Ui& place, const PlayerInfo& record) {
  EvtLayer::setTxtName(place.text("name1_0"), record.getName(), record.getId(), 5);
  EvtLayer::showHead(place.image("person1_0"), record.getId(), static_cast<unsigned>(record.getIdHash()), 80);
}

// The date is spelled out from two days ago on. Today and yesterday have fixed words, so
// addDynamic() can pass 0 as the time.
engine::Node* createDayRow(int daysAgo, int64_t time) {
  const Ui row = Ui::load("ui/zfliuyanban_cell_8");
  const engine::LocalTime at = engine::localTime(time);
  row.setText("Label_12", daysAgo == 0   ? EvtLayer::getzhstr("zf_tip2")
                          : daysAgo == 1 ? EvtLayer::getzhstr("zf_tip3")
                                         : engine::fillText("%d-%d-%d", {at.year, at.month, at.day}));
  if (daysAgo == 0) row.root()->setTag(kTodayTag);
  return row.root();
}

engine::Node* createEntryRow(const ZfDynamicSignalInfo& entry) {
  const Ui row = Ui::load("ui/zfliuyanban_cell_7");
  const engine::LocalTime at = engine::localTime(static_cast<int64_t>(entry.time));
  row.setPicture("Image_13",
                 entry.type == ZfDynamicSignalInfo::message ? "ui/lyb/tb_ly.png" : "ui/lyb/tb_tq.png");
  EvtLayer::setTxtName(row.text("Label_14"), entry.name, entry.id, 5);
  EvtLayer::setTxtName(row.text("Label_15"), entry.text, "", 16);
  row.setText("Label_16", engine::fillText("%02d:%02d", {at.hour, at.minute}));
  return row.root();
}

}  // namespace

VisitFeed::VisitFeed(Ui tab) : tab_(tab) {
  showPlayer(tab.part("touxiang1"), logic().hyPlayer);
  showPlayer(tab.part("touxiang2"), logic().player);
  tab.setText("vs_sz", ZfDynamicInfo::getGrabNumToMe());
  // myGrabCount_ is still 0 here, so this sets the starting count to which later grabs are added.
  countMyGrab(ZfDynamicInfo::getGrabNum());

  if (logic().getHyMessage()) logic().zfDynamic.getDataFromLyb();
  if (logic().getHyGrab()) logic().zfDynamic.getDataFromJl();
  // A copy, so sorting leaves the order in logic() alone.
  ZfDynamicInfo feed = logic().zfDynamic;
  feed.sort();
  auto* list = tab.find<engine::ListView>("list");
  std::optional<int> lastDay;
  for (const ZfDynamicSignalInfo& entry : feed.entries) {
    const auto time = static_cast<int64_t>(entry.time);
    const int day = logic().getHistoryDay(time);
    // lastDay starts empty, so the first entry gets a date row too. If today is day 20 and the
    // entries fall on 20, 20 and 18, date rows come before the first and the third, with daysAgo 0
    // and 2.
    if (std::exchange(lastDay, day) != day) list->append(createDayRow(logic().getHistoryDay(0) - day, time));
    list->append(createEntryRow(entry));
  }
}

void VisitFeed::addDynamic(const ZfDynamicSignalInfo& justNow) {
  auto* list = tab_.find<engine::ListView>("list");
  // Today's row, if there is one, is at the top. Once it is sure to be there, the new entry goes
  // in at 1, right below it and above the earlier ones.
  if (isEmpty() || list->row(0)->tag() != kTodayTag) list->insert(createDayRow(0, 0), 0);
  ZfDynamicSignalInfo entry = justNow;
  entry.id = logic().player.getId();  // stands for a player who has no name
  list->insert(createEntryRow(entry), 1);
}

void VisitFeed::countMyGrab(int fruit) {
  myGrabCount_ = sumWithin(myGrabCount_, fruit);
  tab_.setText("vs_sz_0", myGrabCount_);
}

bool VisitFeed::isEmpty() const { return tab_.find<engine::ListView>("list")->count() == 0; }
