/*
 * Keeps the player's state in the juice event and the rankings built on it. Changes are made to
 * the ActionInfo in Logic and raise dataChange; encode and parse carry a short form of it as local
 * text, and ActivityGetRsp fills a separate ActionInfo from the server. The rankings take the
 * player's juice and medals from Logic at each sort, so they show local progress that the server's
 * list may not have yet.
 */
#include "net/replies/activity_replies.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "Classes/config/config_event.h"
#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "logic/logic.h"

READS_ITS_FIELDS(ActivityRankInfo)

namespace {

constexpr int kLowest = std::numeric_limits<int>::min();

}  // namespace

// --- ActionInfo ---

void ActionInfo::initData() {
  const ConfigEvent& settings = *ConfigEvent::getInstance();
  juice = 0;
  time = 0;
  life = settings.getDefaultTimes();
  diamondTime = settings.getDiamondTimes();
  fruitTime = settings.getFruitTimes();
  shareTime = settings.getShareTimes();
  videoTime = 0;
  rewardLevel = 0;
  newHand = 1;
  dataChange = false;
  fruitBuyPrice = 0;
  diamondBuyPrices.clear();
}

bool ActionInfo::encode(std::string& text) {
  // The order must match the one in parse, which assigns by position.
  text = engine::fillText("%d#%d#%d#%d#%d#%d#%d#%d", {juice, time, life, diamondTime, fruitTime, shareTime,
                                                      videoTime, static_cast<int>(joinBuy)});
  return true;
}

bool ActionInfo::parse(const std::string& text) {
  const std::vector<int> numbers = splitNumbers(text, "#");
  // Any other count of numbers is refused before a field is touched.
  if (numbers.size() != 8) return false;
  int next = 0;
  for (int* number : {&juice, &time, &life, &diamondTime, &fruitTime, &shareTime, &videoTime})
    *number = numbers[next++];
  // joinBuy is a SharedInt, so it cannot stand in the list of int pointers above.
  joinBuy = numbers[next];
  return true;
}

void ActionInfo::addJuice(int n) {
  juice = sumWithin(juice, n, kLowest);
  totalJuice = sumWithin(totalJuice, n, kLowest);
  dataChange = true;
}

void ActionInfo::costJuice(int n) {
  // totalJuice stays, so buying rewards does not lower the player's place in the ranking.
  juice = sumWithin(juice, -n, kLowest);
  dataChange = true;
}

void ActionInfo::lifechange(int n) {
  life = sumWithin(life, n);
  dataChange = true;
}

void ActionInfo::changeRewardLevel(int n) {
  rewardLevel = n;
  dataChange = true;
}

void ActionInfo::timeuse(int kind) {
  const auto take = [](int& left, const std::string& label) {
    left -= 1;
    Logic::getInstance()->up_click("extrachance", label);
  };
  // The labels for diamonds count the lives bought with them in this event.
  const int bought = ConfigEvent::getInstance()->getDiamondTimes() - diamondTime + 1;
  if (kind == 1) take(diamondTime, "diamond" + std::to_string(bought));
  if (kind == 2) take(fruitTime, "fruit");
  if (kind == 3) take(shareTime, "share");
  if (kind == 4) take(videoTime, "video");
  // Only the count of purchases was lowered above; the life itself is added through lifechange.
  dataChange = true;
}

bool ActivityGetRsp::parsejson(JsonValue& value) {
  JsonValue data;
  if (!getJsonObj(value, "data", data)) return false;
  fields::readJson(info, data);
  // The time stands beside data in the reply, not inside it, and is unmapped, so readJson does not
  // set it.
  getJsonValue(value, "time", info.time);
  // Who has paid on this device has paid, whatever the server knows yet.
  int joinBuy = Logic::getInstance()->actionInfo.getJoinBuy();
  if (joinBuy == 0) getJsonValue(data, "joinbuy", joinBuy);
  info.setJoinBuy(joinBuy);
  info.setFlag(true);
  return true;
}

// --- The ranking ---

int ActivityRankInfo::getIdHash() const { return std::max(genIdHash(userid), 0); }

void ActivityRankInfo::getDataFromUser(const PlayerInfo& player) {
  userid = player.getId();
  username = player.getName();
  wxhead = player.getWxHead();
  rank = num = medal = 0;
}

namespace {

void takeOwnScore(ActivityRankInfo& entry) {
  const Logic& logic = *Logic::getInstance();
  entry.setNum(logic.actionInfo.getTotalJuice());
  entry.setMedal(logic.activityMedal.info.getMedal());
}

bool isOwn(const ActivityRankInfo& entry) {
  return entry.getUserid() == Logic::getInstance()->player.getId();
}

void sortByJuice(std::vector<ActivityRankInfo>& ranking) {
  std::ranges::sort(ranking, std::greater(), &ActivityRankInfo::num);
}

}  // namespace

void ActivityRankList::hysort() {
  for (ActivityRankInfo& entry : friends)
    if (isOwn(entry)) takeOwnScore(entry);
  sortByJuice(friends);
}

void ActivityRankList::sortWithPlayer(std::vector<ActivityRankInfo>& ranking) {
  // An empty ranking stays empty, without the player.
  if (ranking.empty()) return;
  const size_t length = ranking.size();
  auto own = std::ranges::find_if(ranking, isOwn);
  if (own == ranking.end()) {
    // The iterator is taken anew because growing the vector can invalidate the old one.
    own = ranking.emplace(own);
    own->getDataFromUser(Logic::getInstance()->player);
  }
  takeOwnScore(*own);
  sortByJuice(ranking);
  // Back to the old length: with 90, 70, 50 a new player with 60 pushes out 50, while one with 40
  // sorts last and is dropped himself.
  ranking.resize(length);
}

bool ActivityRankRsp::parsejson(JsonValue& value) {
  JsonValue data;
  if (!fields::readJson(*this, value)) return false;
  if (!getJsonArray(value, "data", data)) return true;
  // type was filled by readJson above and decides which list gets the entries; another type fills
  // none, yet the reply still counts as parsed.
  if (type == 1) fields::readArray(list.friends, data);
  if (type == 2) fields::readArray(list.country, data);
  if (type == 3) fields::readArray(list.channel, data);
  return true;
}
