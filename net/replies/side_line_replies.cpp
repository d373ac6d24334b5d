/*
 * Keeps the player's side-line state, the level scores and the rankings as the server tells them.
 * FxInfoGet fills an FxBaseInfo, partly by the field reader and partly by hand for lists that come
 * as "#" texts. Scores are merged into a map by level, and a ranking is a list of shared entries,
 * so a change made through getMyRank() shows in the list itself. hySort() relies on that.
 */
#include "net/replies/side_line_replies.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "Classes/config/config_fu_xian.h"
#include "engine/base/log.h"
#include "framework/csv_parser.h"
#include "framework/main_handler.h"
#include "logic/logic.h"

READS_ITS_FIELDS(FxLvScore)
WRITES_ITS_FIELDS(FxLvScore)
READS_ITS_FIELDS(FxRankBaseInfo)
WRITES_ITS_FIELDS(FxRankBaseInfo)

bool FxLvSubmitRsp::parsejson(JsonValue& value) {
  return getJsonValue(value, TAG_result, result) && fields::readJson(*this, value);
}

// --- The player's state ---

void FxBaseInfo::setLife(int n) {
  life_ = n;
  // Sent after life_ is set, so that a receiver who asks getLife() finds the new number.
  MainHandler::sendMessage(MainHandler::obtainMessage(Message::kFuXianLife, 1, 0, nullptr));
}

int FxBaseInfo::getDiamondPrice() const {
  if (diamondLife <= 0 || diamondPrices.empty()) return -1;
  // diamondLife counts from 1, and the last price holds for every life beyond the list. With the
  // prices 10, 20, 30, a diamondLife of 2 costs 20 and one of 5 costs 30.
  return diamondPrices[std::min(static_cast<size_t>(diamondLife), diamondPrices.size()) - 1];
}

bool FxBaseInfo::giftCanGet(int chest) const {
  return chest >= 1 && static_cast<size_t>(chest) <= chests.size() && chests[static_cast<size_t>(chest) - 1];
}

void FxBaseInfo::giftGet(int chest) {
  if (chest < 1) return;
  const auto count = static_cast<size_t>(chest);
  // Grows the list with zeros where needed and never shortens it: collecting chest 3 when only one
  // is listed leaves chest 2 at 0.
  chests.resize(std::max(chests.size(), count));
  chests[count - 1] = 1;
}

bool FxInfoGet::parsejson(JsonValue& value) {
  fields::readJson(info, value);
  int life = 0;
  std::string text;
  // Through the setter, not by assignment, so that the life message goes out. A key that is absent
  // leaves its old value in place.
  if (getJsonValue(value, "life", life)) info.setLife(life);
  if (getJsonValue(value, "diamondbuy", text)) info.diamondPrices = CSVParser::getIntArrayByString(text, '#');
  if (getJsonValue(value, "giftget", text)) info.chests = CSVParser::getIntArrayByString(text, '#');
  info.setFlag(true);
  return true;
}

// --- The levels ---

bool FxLvData::parsejson(JsonValue& value) {
  engine::log("Fxlog text:FxDataParse!");
  if (!getJsonValue(value, TAG_result, result)) return false;
  JsonValue data;
  std::vector<FxLvScore> scores;
  if (getJsonArray(value, "data", data)) fields::readArray(scores, data);
  // emplace() keeps a level that is already in the map. With 500 stored for level 4, a line with
  // 300 or 900 for it changes nothing; of two lines for one new level, the first counts.
  for (const FxLvScore& level : scores) levels.emplace(level.lv, level);
  return true;
}

bool FxLvData::encodejson(JsonAllocator& allocator, JsonValue& object) {
  JsonValue data(rapidjson::kArrayType);
  for (auto& [lv, level] : levels) fields::writeElement(level, allocator, data);
  // parsejson() refuses a reply without a result, so the written form needs one as well.
  object.AddMember("result", result, allocator);
  object.AddMember("data", data, allocator);
  return true;
}

// --- Rankings ---

bool FxRank::parsejson(JsonValue& value) {
  return !findMember(value, "lv") || fields::readJson(*this, value);
}

bool FxRank::encodejson(JsonAllocator& allocator, JsonValue& object) {
  // The result is not among the saved fields.
  static constexpr auto saved = fields::inOrder<FxRank>({"lv", "type", "time", "data"});
  if (entries.empty()) return false;
  fields::writeJson(saved, this, allocator, object);
  return true;
}

engine::Held<FxRankBaseInfo> FxRank::getMyRank() const {
  const auto own = std::ranges::find(entries, Logic::getInstance()->player.getId(), &FxRankBaseInfo::id);
  return own == entries.end() ? nullptr : *own;
}

void FxRank::hySort() {
  const PlayerInfo& player = Logic::getInstance()->player;
  const auto maps = static_cast<int>(ConfigFuXian::getInstance()->getLvMaps().size());
  // Has to come before the sort, which goes by toplv alone. The value is capped at the number of
  // maps: 41 with 40 maps counts as 40. Without an own entry, the list is just sorted.
  if (const auto own = getMyRank()) own->setTopLv(std::min(player.getFxtoplv(), maps));
  std::ranges::sort(entries, std::greater(), &FxRankBaseInfo::toplv);
}
