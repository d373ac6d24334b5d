/*
 * Builds the feed of a visited tree from the newest page of its message board and of its grab
 * records, both held by Logic, and sums the fruit grabbed this week. The two loaders append in
 * page order, so sort has to follow before the feed reads newest first. clearData belongs between
 * two visits, because a loader does nothing while entries already holds its type. The weekly sums
 * read Logic's records directly and do not depend on entries.
 */
#include "net/records/zf_dynamic_info.h"

#include <algorithm>

#include "engine/base/text_format.h"
#include "framework/common_util.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

constexpr int kNewestPage = 1;

std::string grabSentence(int numb) {
  constexpr size_t kLongest = 255;
  return engine::fillText(CommonUtil::getInstance()->getString("zf_tip1"), {numb}).substr(0, kLongest);
}

// Weeks begin on Monday.
bool isThisWeek(uint64_t time) {
  // On a Wednesday the weekday is 3, so differences of 0, 1 and 2 days pass, while 3, the Sunday
  // before, does not.
  const Logic& logic = *Logic::getInstance();
  return logic.getHistoryDay(0) - logic.getHistoryDay(static_cast<int64_t>(time)) < logic.getWeekDay(0);
}

int grabbedThisWeek(const GrabRecordRsp& page, const std::string& playerId) {
  int sum = 0;
  for (const GrabRecordItem& grab : page.entries)
    if (grab.id == playerId && isThisWeek(grab.time)) sum = sumWithin(sum, grab.numb);
  return sum;
}

}  // namespace

void ZfDynamicInfo::getDataFromLyb() {
  Logic& logic = *Logic::getInstance();
  const LybGetRsp& page = logic.hyLybPages[kNewestPage];
  if (has(ZfDynamicSignalInfo::message)) return;
  // An entry whose priv is not 0 is taken only if the player wrote it himself.
  for (const LybItem& item : page.entries)
    if (item.priv == 0 || item.id == logic.player.getId())
      entries.push_back(
          {ZfDynamicSignalInfo::message, item.id, item.name, item.wxhead, item.time, item.info});
}

void ZfDynamicInfo::getDataFromJl() {
  // When no page has arrived, this lookup inserts an empty one, which getGrabNum steps over.
  const GrabRecordRsp& page = Logic::getInstance()->hyGrabRecordPages[kNewestPage];
  if (has(ZfDynamicSignalInfo::grab)) return;
  for (const GrabRecordItem& item : page.entries)
    entries.push_back(
        {ZfDynamicSignalInfo::grab, item.id, item.name, item.wxhead, item.time, grabSentence(item.numb)});
}

ZfDynamicSignalInfo ZfDynamicInfo::getSigalFromLyb(const std::string& name, const std::string& text,
                                                   uint64_t time) {
  return {ZfDynamicSignalInfo::message, "", name, "", time, text};
}

ZfDynamicSignalInfo ZfDynamicInfo::getSigalFromJl(const std::string& name, int numb, uint64_t time) {
  return {ZfDynamicSignalInfo::grab, "", name, "", time, grabSentence(numb)};
}

void ZfDynamicInfo::sort() { std::ranges::sort(entries, std::greater(), &ZfDynamicSignalInfo::time); }

bool ZfDynamicInfo::has(ZfDynamicSignalInfo::Type type) const {
  // One entry of the type is enough, even one the screen added from a getSigal method, and it
  // keeps the page from being loaded.
  return std::ranges::count(entries, static_cast<int>(type), &ZfDynamicSignalInfo::type) > 0;
}

int ZfDynamicInfo::getGrabNum() {
  const Logic& logic = *Logic::getInstance();
  const auto& pages = logic.hyGrabRecordPages;
  int sum = 0;
  // The pages go back in time, so the first one that begins before this week is the last to matter.
  for (auto page = pages.find(kNewestPage); page != pages.end(); page = pages.find(page->first + 1)) {
    const auto& records = page->second.entries;
    if (records.empty()) continue;
    if (!isThisWeek(records.front().time)) break;
    sum = sumWithin(sum, grabbedThisWeek(page->second, logic.player.getId()));
  }
  return sum;
}

int ZfDynamicInfo::getGrabNumToMe() {
  const Logic& logic = *Logic::getInstance();
  return grabbedThisWeek(logic.grabRecord, logic.hyPlayer.getId());
}
