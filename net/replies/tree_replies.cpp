/*
 * Reads the server's replies about the fruit trees and keeps the numbers that change between
 * replies. FruitInfo is read on its own or as part of a harvest reply, and grows through add()
 * until it is full or ripe. TreeTimeRsp finds friends by id and counts their times down locally.
 */
#include "net/replies/tree_replies.h"

#include <rapidjson/document.h>

#include <algorithm>

READS_ITS_FIELDS(TreeFriendReportRsp)
READS_ITS_FIELDS(TreeState)
READS_ITS_FIELDS(TreeFruitRsp)
READS_ITS_FIELDS(FruitGrabRsp)
READS_ITS_FIELDS(RainRsp)
READS_ITS_FIELDS(TreeTime)
READS_ITS_FIELDS(TreeTimeRsp)

bool TreeStateRsp::parsejson(JsonValue& value) {
  std::vector<TreeState> read;
  if (!fields::readArray(read, value)) return false;
  for (const TreeState& seat : read) {
    // A negative position becomes a huge one here, so the single comparison below refuses it along
    // with 3 and above.
    const auto pos = static_cast<size_t>(seat.pos);
    if (pos >= seats.size()) return false;
    seats[pos] = seat;
  }
  return true;
}

bool FruitInfo::parsejson(JsonValue& value) {
  static constexpr auto tree = fields::inOrder<FruitInfo>({"optid", "raintime"});
  static constexpr auto growth = fields::inOrder<FruitInfo>({"cangrab", "max", "numb", "time", "speed"});
  // Without an "info" object the growth values are looked for beside "optid".
  JsonValue* nested = findMember(value, "info");
  return fields::readJson(tree, this, value) && fields::readJson(growth, this, nested ? *nested : value);
}

bool FruitInfo::encodejson(JsonAllocator& allocator, JsonValue& object) {
  static constexpr auto tree = fields::inOrder<FruitInfo>({"optid", "raintime"});
  static constexpr auto growth = fields::inOrder<FruitInfo>({"cangrab", "max", "numb", "time"});
  JsonValue info(rapidjson::kObjectType);
  fields::writeJson(growth, this, allocator, info);
  // AddMember() moves info into object and leaves it null, so the growth has to be written before.
  object.AddMember("info", info, allocator);
  fields::writeJson(tree, this, allocator, object);
  return true;
}

bool FruitInfo::add(int n) {
  if (isGrab()) return false;
  // Summed in 64 bits against overflow. With max 50 and numb 48, adding 5 stores 50 and returns
  // true; adding 1 stores 49 and returns false.
  const bool isFull = int64_t{numb} + n >= max;
  numb = isFull ? max : numb + n;
  return isFull;
}

bool FruitShouRsp::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  JsonValue* tree = findMember(value, "info");
  return tree && info.parsejson(*tree);
}

TreeTime* TreeTimeRsp::getItem(const std::string& id) {
  // The pointer leads into entries, so it holds only until that vector is changed.
  const auto found = std::ranges::find(entries, id, &TreeTime::id);
  return found == entries.end() ? nullptr : &*found;
}

void TreeTimeRsp::setItem(const std::string& id, int state, int time) {
  TreeTime* item = getItem(id);
  if (!item) return;
  item->state = state;
  item->time = time;
}

void TreeTimeRsp::update(float dt) {
  for (TreeTime& item : entries)
    item.time = static_cast<int>(std::max(static_cast<double>(item.time) - dt, 0.0));
}
