/*
 * Reads, writes and orders two rankings: scores in one level, and players by stars. The declared
 * fields drive the general reader and writer; the methods here add what those leave open, such as
 * places counted from the order of the lines. Reading leaves a star ranking in the order it came.
 * Sort() is a separate step that first brings in the player's present values from Logic.
 */
#include "net/replies/rank_replies.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <tuple>

#include "logic/logic.h"

READS_ITS_FIELDS(LvRank)
WRITES_ITS_FIELDS(LvRank)
READS_ITS_FIELDS(RankInfo)
WRITES_ITS_FIELDS(RankInfo)

bool RankList::parsejson(JsonValue& value) {
  return !findMember(value, "type") || fields::readJson(*this, value);
}

// --- LvRankRsp ---

bool LvRankRsp::parsejson(JsonValue& value) {
  JsonValue lines;
  const bool hasLines = getJsonArray(value, "info", lines);
  if (!fields::readJson(*this, value)) return false;
  if (!hasLines) return true;
  int place = 0;
  for (JsonValue& line : lines.GetArray()) {
    LvRank& entry = entries.emplace_back();
    // Set before the line is read, so that a rankid in it wins. Lines with a rankid of their own
    // use up a place too: the third line without one gets 3.
    entry.rankid = ++place;  // unless the line says otherwise
    entry.parsejson(line);
  }
  return true;
}

bool LvRankRsp::encodejson(JsonAllocator& allocator, JsonValue& object) {
  return !(entries.empty() && rank.id.empty()) && fields::writeJson(*this, allocator, object);
}

// --- RankInfo, RankList ---

void RankInfo::initWithInfo(const PlayerInfo& player, int place) {
  id = player.getId();
  name = player.getName();
  wxhead = player.getWxHead();
  wxid = player.getWxId();
  toplv = player.getToplv();
  star = player.getStar();
  rank = place;
}

int RankInfo::getIdHash() const { return std::max(genIdHash(id), 0); }

bool RankList::encodejson(JsonAllocator& allocator, JsonValue& object) {
  if (entries.empty()) return true;
  // A bare array is the root that parselocal() insists on, so type is not saved.
  object.SetArray();
  for (RankInfo& entry : entries) fields::writeElement(entry, allocator, object);
  return true;
}

bool RankList::parselocal(const std::string& text) {
  rapidjson::Document document;
  return parseRoot("RankList::parselocal", text, rapidjson::kArrayType, document) &&
         fields::readArray(entries, document);
}

void RankList::Sort() {
  constexpr size_t kLongest = 100;
  if (entries.empty()) return;
  const PlayerInfo& player = Logic::getInstance()->player;
  const auto own = std::ranges::find(entries, player.getId(), &RankInfo::id);
  if (own == entries.end()) {
    entries.emplace_back().initWithInfo(player, 0);
  } else {
    own->setToplv(player.getToplv());
    own->setStar(player.getStar());
  }
  // Stars decide and toplv breaks ties: (30, 12) comes before (30, 9), and that before (29, 50).
  // The rank fields are not renumbered.
  std::ranges::sort(entries, std::greater(),
                    [](const RankInfo& entry) { return std::tuple(entry.getStar(), entry.getToplv()); });
  if (entries.size() > kLongest) entries.resize(kLongest);
}
