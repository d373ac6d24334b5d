/*
 * Reads, writes and resets a player record and changes its balances within their limits. The tools
 * exist twice, as toolsText for the JSON and as toolList for use: parsejson() fills the list from
 * the text, encodejson() the text from the list. Limits come from Logic and from the tree table.
 * Only the three currencies save the record and raise an event; the other changes here do neither.
 */
#include "net/records/player_info.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "Classes/config/config_tree.h"
#include "framework/names/events.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "source/pelora/core/dates.h"

namespace {

// The order of the save files
constexpr const char* kWriteOrder[] = {"id",
                                       "name",
                                       "wxid",
                                       "wxhead",
                                       "toplv",
                                       "star",
                                       "treelv",
                                       "treelength",
                                       "treeage",
                                       "treespeed",
                                       "issign",
                                       "gold",
                                       "fruit",
                                       "diamond",
                                       "tools",
                                       "treefruit",
                                       "enegy",
                                       "helperlimit",
                                       "bindreward",
                                       "starreward",
                                       "loginTime",
                                       "housefull",
                                       "hearty",
                                       "swmusic",
                                       "sweffect",
                                       "swnotice",
                                       "signtime",
                                       "signdays",
                                       "lastlogintime",
                                       "isnewfriend",
                                       "createDay",
                                       "contsign",
                                       "lastAutoOpenContinue",
                                       "lastAutoOpenLogin",
                                       "fxtoplv",
                                       "lybtime",
                                       "tellphone"};

// isfullZdEnegy() in the header tests for more than 2 and has to change together with this.
constexpr int kMostZdEnegy = 3;

}  // namespace

bool PlayerInfo::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value)) return false;
  treelv = std::max(treelv, 1);
  treelength = std::max(treelength, 1);
  treeage = std::max(treeage, 1);
  toolList.parse(toolsText);
  return true;
}

bool PlayerInfo::encodejson(JsonAllocator& allocator, JsonValue& object) {
  static constexpr auto inOrder = fields::inOrder<PlayerInfo>(kWriteOrder);
  // Must come before the fields are written, or changes to toolList since the last encoding would
  // be missing from the save.
  encodetools();
  fields::writeJson(inOrder, this, allocator, object);
  object.AddMember("sessionkey", "", allocator);  // the key itself would open the player's session
  object.AddMember("iswxfd", iswxfd, allocator);
  return true;
}

void PlayerInfo::clearPlayerData() {
  // Both are zeroed first, since the call below carries them over.
  enegy = 0;
  zdenegy = 0;
  clearPlayerDataExcEnegy();
}

void PlayerInfo::clearPlayerDataExcEnegy() {
  PlayerInfo cleared;
  // Copies the base part only, so that the assignment at the end gives it back unchanged instead
  // of replacing it with a new one.
  static_cast<ModelBase&>(cleared) = *this;
  cleared.head = head;
  cleared.zdenegy = zdenegy;
  cleared.enegy = enegy;
  cleared.lastlogintime = lastlogintime;
  cleared.logindays = logindays;
  cleared.npcdays = npcdays;
  cleared.grabnpcday = grabnpcday;
  *this = std::move(cleared);
}

bool PlayerInfo::isfullEnegy() const { return enegy >= Logic::getInstance()->getEnegyMax(); }

void PlayerInfo::addEnegy(int n) {
  const int most = Logic::getInstance()->getEnegyMax();
  // The lower bound follows a negative limit down, so that it never lies above the upper one.
  enegy = sumWithin(enegy, n, std::min(0, most), most);
}

void PlayerInfo::addZdEnegy(int n) { zdenegy = sumWithin(zdenegy, n, 0, kMostZdEnegy); }

void PlayerInfo::addGold(int n) { addCurrency(gold, n); }
void PlayerInfo::addFruit(int n) { addCurrency(fruit, n); }
void PlayerInfo::addDiamond(int n) { addCurrency(diamond, n); }

void PlayerInfo::addCurrency(int& balance, int n) {
  balance = sumWithin(balance, n);
  Logic::getInstance()->dispatchEventDelay(Event::goodsChanged, 0);
  Logic::getInstance()->saveplayer();
}

int PlayerInfo::getTreeFruitMax() const {
  const CfgTreeinfo* level = ConfigTree::getInstance()->getTreeinfo(treelv);
  return level ? level->getFruitelimit() : 1;
}

bool PlayerInfo::addTreeFruit(int n) {
  const CfgTreeinfo* level = ConfigTree::getInstance()->getTreeinfo(treelv);
  // Without a table row the limit is 0 here, not the 1 of getTreeFruitMax(), and the result is
  // then true for every n.
  const int limit = level ? std::max(level->getFruitelimit(), 0) : 0;
  // Taken in 64 bits and before the clamping, as the result depends on the unclamped sum. With a
  // limit of 10 and 8 fruits, adding 5 stores 10 and gives true; taking 9 stores 0 and gives true;
  // taking 8 also stores 0 but gives false.
  const int64_t sum = int64_t{treefruit} + n;
  treefruit = sumWithin(treefruit, n, 0, limit);
  return sum < 0 || sum >= limit;
}

bool PlayerInfo::lvup() {
  if (treelv >= Logic::getInstance()->getLvLimit()) return false;
  treelv += 1;
  return true;
}

int PlayerInfo::getIdHash() const { return std::max(genIdHash(id), 0); }

std::string PlayerInfo::getCreateDayDate() const {
  // Some text must follow the ten characters of the date; anything shorter counts as unknown.
  if (createDay.size() < 11) return pelora::getTodayString();
  std::string date = createDay.substr(0, 10);
  std::erase(date, '-');
  return date;
}

// The id "20457" gives 457, while "12" is read whole.
int genIdHash(const std::string& id) { return leadingInt(id.size() > 3 ? id.substr(id.size() - 3) : id); }
