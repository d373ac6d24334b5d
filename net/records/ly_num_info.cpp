/*
 * Keeps a count of messages left per friend, together with the day it belongs to. Nothing resets
 * the counts at midnight: lyHave() takes a count of another day as unspent, and lyUse() refills it
 * before it takes one off. Both ask Logic for the day.
 */
#include "net/records/ly_num_info.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "logic/logic.h"

READS_ITS_FIELDS(LyNum)
WRITES_ITS_FIELDS(LyNum)

namespace {

int today() { return Logic::getInstance()->getHistoryDay(Logic::getInstance()->getAutotime()); }

}  // namespace

bool LyNumInfo::parsejson(JsonValue& value) {
  JsonValue data;
  std::vector<LyNum> read;
  // Without a "data" array nothing is added, and the result is still true.
  if (getJsonArray(value, "data", data)) fields::readArray(read, data);
  for (const LyNum& count : read) counts.emplace(count.getId(), count);
  return true;
}

bool LyNumInfo::encodejson(JsonAllocator& allocator, JsonValue& object) {
  JsonValue data(rapidjson::kArrayType);
  for (auto& [id, count] : counts) fields::writeElement(count, allocator, data);
  object.AddMember("data", data, allocator);
  return true;
}

bool LyNumInfo::lyHave(const std::string& friendId) const {
  const auto found = counts.find(friendId);
  if (found == counts.end() || found->second.getDay() != today()) return true;
  const int left = found->second.getNum();
  engine::log(engine::fillText("lyid:%s,lynum:%d", {friendId, left}));
  return left > 0;
}

void LyNumInfo::lyUse(const std::string& friendId) {
  const auto [found, isNew] = counts.try_emplace(friendId);
  LyNum& count = found->second;
  if (isNew || count.getDay() != today()) {
    count.setId(friendId);
    count.setNum(Logic::getInstance()->lybGet.maxnum);
    count.setDay(today());
  }
  // Raising to 1 first keeps a spent count at 0 instead of -1.
  count.setNum(std::max(count.getNum(), 1) - 1);
  Logic::getInstance()->saveLyNum();
}
