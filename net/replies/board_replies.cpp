/*
 * Reads the replies about a tree's board and its grabs, and picks the board messages that fly over
 * a visited tree. Reading drops entries with impossible times first and then sorts the board, so
 * the selections can walk it from the newest message down. What counts as new depends on read
 * times that Logic and its player hold, not on the reply.
 */
#include "net/replies/board_replies.h"

#include <algorithm>

#include "logic/logic.h"
#include "source/pelora/core/encoding.h"

READS_ITS_FIELDS(GrabRecordItem)
READS_ITS_FIELDS(GrabItem)
READS_ITS_FIELDS(GrabRankRsp)

namespace {

// Later than that is no time of this game.
constexpr uint64_t kLastTime = 9999999998;

template <class Item>
void dropWrongTimes(std::vector<Item>& items) {
  // The limit itself passes: 9999999998 stays, 9999999999 goes.
  std::erase_if(items, [](const Item& item) { return item.time > kLastTime; });
}

}  // namespace

bool LybItem::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  const std::string text = pelora::base64Decode(info);
  // An info that decodes to nothing stays as it arrived.
  if (!text.empty()) info = infoProcess(text);
  return true;
}

std::string LybItem::infoProcess(const std::string& text) {
  // Both markers are nine characters long, so "#modelzj#12" looks up "12" in textMapA. A bare
  // marker has no key, and an unknown key gives back the whole text, marker included.
  constexpr size_t kMarker = 9;
  if (text.size() <= kMarker) return text;
  const Logic& logic = *Logic::getInstance();
  const std::string key = text.substr(kMarker);
  if (text.starts_with("#modelzj#")) return logic.textMapA.find(key).value_or(text);
  if (text.starts_with("#modelhy#")) return logic.textMapB.find(key).value_or(text);
  return text;
}

bool LybGetRsp::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value)) return false;
  dropWrongTimes(entries);
  std::ranges::sort(entries, std::greater(), &LybItem::time);
  return true;
}

std::vector<LybItem> LybGetRsp::getTalkB() const {
  const auto seen = static_cast<uint64_t>(Logic::getInstance()->getHyLybTime(optid));
  std::vector<LybItem> talk;
  // A message from exactly the seen time counts as seen.
  for (const LybItem& item : entries)
    if (item.id == optid && item.time > seen) talk.push_back(item);
  return talk;
}

std::vector<LybItem> LybGetRsp::getTalkA() const {
  Logic& logic = *Logic::getInstance();
  std::vector<LybItem> talk;
  for (const LybItem& item : entries) {
    if (item.id == optid || item.time <= logic.player.getLybTime()) continue;
    talk.push_back(item);
    logic.player.setLybTime(item.time);
    logic.saveplayer();
  }
  return talk;
}

bool GrabRecordRsp::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value)) return false;
  dropWrongTimes(entries);
  return true;
}

void GrabRankRsp::sort() { std::ranges::sort(entries, std::greater(), &GrabItem::numb); }
