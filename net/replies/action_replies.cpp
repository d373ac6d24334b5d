/*
 * Holds the rules of the configured activity: its periods, reward brackets, prices of extra plays
 * and ranking. The configuration comes either from the server through ActionRsp::parsejson or from
 * the game's table through loadCsvConfig, and both fill the same ActionConfig. ActionData and
 * ActionRankData look up prices and the ranking's length in the configuration that Logic holds, so
 * that one has to be filled before them. Places count from 1 nearly throughout, and at() turns
 * them into indexes, giving null for 0 or a place past the end.
 */
#include "net/replies/action_replies.h"

#include <algorithm>

#include "Classes/config/config_activity.h"
#include "engine/base/clock.h"
#include "engine/base/text_format.h"
#include "framework/common_util.h"
#include "framework/numbers.h"
#include "framework/weighted_draw.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"

READS_ITS_FIELDS(ActionConfig)
READS_ITS_FIELDS(ActionInfoSubmitRsp)
READS_ITS_FIELDS(ActionRankItem)
WRITES_ITS_FIELDS(ActionRankItem)

bool TellGetRsp::parsejson(JsonValue& value) { return fields::readJson(*this, value) && result == 0; }

namespace {

constexpr int64_t kDay = 86400;

// The entry at a place that counts from 1; null when there is none.
template <class List>
auto* at(List& list, int place) {
  return place >= 1 && static_cast<size_t>(place) <= list.size() ? &list[static_cast<size_t>(place) - 1]
                                                                 : nullptr;
}

std::vector<int> listAt(const ActionConfig::Lists& lists, int place) {
  const std::vector<int>* list = at(lists, place);
  return list ? *list : std::vector<int>();
}

}  // namespace

// --- ActionConfig ---

int ActionConfig::getRankLv(int rank) const {
  // The first matching bracket wins. With {1}, {2, 3}, {4, 10}, rank 3 gives 2 and rank 11 gives
  // 0, for which listAt returns an empty list. A bracket of one number works because its front and
  // back are the same element.
  const auto found = std::ranges::find_if(rewardLevels, [rank](const std::vector<int>& bracket) {
    return (bracket.size() == 1 || bracket.size() == 2) && bracket.front() <= rank && rank <= bracket.back();
  });
  return found == rewardLevels.end() ? 0 : static_cast<int>(found - rewardLevels.begin()) + 1;
}

std::vector<int> ActionConfig::getRankRewardId(int rank) const {
  return listAt(rewardContent, getRankLv(rank));
}

std::vector<int> ActionConfig::getRankRewardNum(int rank) const { return listAt(rewardNum, getRankLv(rank)); }

int ActionConfig::getRankcontentIdxByRank(int rank) const {
  if (rankContent.empty()) return -1;
  const auto found = std::ranges::find_if(rankContent, [rank](const std::vector<int>& bracket) {
    // Unlike getRankLv, this reads the first two numbers of a longer bracket instead of skipping
    // it.
    return rank > 0 && !bracket.empty() && bracket[0] <= rank && rank <= bracket[bracket.size() > 1 ? 1 : 0];
  });
  const auto last = rankContent.end() - 1;
  // When nothing matched, found is the end and min pulls it back to the last bracket. With {1, 3},
  // {4, 10}, rank 50 gives 2, and so does rank 0.
  return static_cast<int>(std::min(found, last) - rankContent.begin()) + 1;
}

int ActionConfig::getHdTime() const {
  const int64_t span = int64_t{timeEnd} - timeBegin;
  // A span of minus two days or less would make the day count below negative, and a cycle of 0
  // would divide by zero.
  if (span < 1 - 2 * kDay || rewardCycle == 0) return 0;
  // timeEnd is the last second, so seven days span 604799 seconds: 6 whole days, plus 1 is 7. With
  // a cycle of 3 that makes 2 periods; the odd day adds none.
  return static_cast<int>((span / kDay + 1) / rewardCycle);
}

int ActionConfig::getHdState(bool showTip) const {
  const int now = Logic::getInstance()->currentTime();
  if (now < timeBegin) {
    if (showTip) {
      const engine::LocalTime begin = engine::localTime(timeBegin);
      const std::string text = CommonUtil::getInstance()->getString("hd_game_not_begin");
      screenHooks().showtip(engine::fillText(text, {begin.month, begin.day}));
    }
    return 0;
  }
  // Both ends belong to the activity: at timeBegin and at timeEnd itself it is running.
  if (now <= timeEnd) return 1;
  if (showTip) screenHooks().showtip("hd_game_end");
  return 2;
}

// A negative result of the draw becomes 0, so the index is never below the first reward.
int ActionConfig::getRewardIdxOfRandom() const { return std::max(weightedDraw(endRewardPop), 0); }

// --- ActionRsp ---

bool ActionRsp::parsejson(JsonValue& value) {
  // The result is read on its own first, so a refused reply leaves config as it was.
  getJsonValue(value, TAG_result, result);
  return result == 0 && fields::readJson(*this, value);
}

bool ActionRsp::loadCsvConfig() {
  ConfigActivity& table = *ConfigActivity::getInstance();
  table.loadDate();
  // An id below 1 would mean that there is no activity.
  config.id = 1;
  config.timeBegin = static_cast<int>(Logic::tmTotime(table.getActyTime().begin));
  // Adding 86399 seconds turns the start of the closing day into its last second, which is what
  // getHdState and getHdTime expect of timeEnd.
  config.timeEnd = static_cast<int>(Logic::tmTotime(table.getActyTime().end) + kDay - 1);
  config.model = table.getRankMode();
  config.rewardLevels = table.getVecRankRange();
  config.rewardContent = table.getVecRewardID();
  config.rewardNum = table.getVecRewardNum();
  config.rewardCycle = table.getAccountCycle();
  config.style = table.getActyMode();
  config.levelModel = table.getLevelMode();
  config.levelContent = table.getLevelMaps();
  config.life = table.getFreeTimes();
  config.lifeLimit = table.getTimesMax();
  config.lifeGetId = table.getTimesGetChannel();
  config.lifeGetPrice = table.getTimesGetCost();
  config.lifeGetNum = table.getTimesGetMax();
  config.reviceModel = table.getReliveMode();
  config.reviceNum = table.getReliveMax();
  config.propModel = table.getToolMode();
  config.propNum = table.getToolUseMax();
  config.endRewardModel = table.getEndRewardMode();
  config.rankContent = table.getRankcontent();
  config.rankNum = table.getRanknum();
  config.reviceDayNum = table.getRevicedaynum();
  config.propDayNum = table.getToolUseDay();
  config.endRewardType = table.getEndreward();
  config.endRewardNum = table.getEndrewardCount();
  config.endRewardPop = table.getEndrewardProb();
  config.reviceRewardType = table.getReviceRewardType();
  return true;
}

// --- ActionData ---

bool ActionData::parsejson(JsonValue& value) {
  // A local code keeps a refused reply from changing anything here, even the result field.
  int code = 0;
  getJsonValue(value, TAG_result, code);
  return code == 0 && fields::readJson(*this, value);
}

std::string ActionData::liftgetToStr() const { return lifeGet.size() == 4 ? joinNumbers(lifeGet) : ""; }
std::string ActionData::rewardToStr() const { return joinNumbers(rewards); }

// The lower bound is passed explicitly so that life may fall below 0, unlike the counts in
// lifeGetChange.
void ActionData::lifeChange(int n) { life = sumWithin(life, n, std::numeric_limits<int>::min()); }

void ActionData::lifeGetChange(int way, int n) {
  if (int* open = at(lifeGet, way)) *open = sumWithin(*open, n);
}

int ActionData::getPriceById(int way, int open) const {
  const ActionConfig& config = Logic::getInstance()->action.config;
  // lifeGetNum is indexed by the way's id, but lifeGetPrice by the position of that id in
  // lifeGetId. With lifeGetId {1, 3}, way 2 means id 3: the third limit and the second price list.
  const auto found = std::ranges::find(config.lifeGetId, way + 1);
  const int* most = at(config.lifeGetNum, way + 1);
  if (found == config.lifeGetId.end() || !most) return 0;
  const auto prices = listAt(config.lifeGetPrice, static_cast<int>(found - config.lifeGetId.begin()) + 1);
  if (prices.empty()) return 0;
  // With a limit of 4 and 3 still open, 1 was got, so prices {5, 10, 20} give 10. With 1 open, 3
  // were got, which is past the list, and the last price, 20, holds.
  const int64_t got = int64_t{*most} - open;
  const bool hasPrice = 0 < got && got < static_cast<int64_t>(prices.size());
  return hasPrice ? prices[static_cast<size_t>(got)] : prices.back();
}

void ActionData::rewardGet(int period) {
  if (period < 1) return;
  const auto count = static_cast<size_t>(period);
  // The list only grows, and skipped periods are filled with 0: {1} becomes {1, 0, 1} for period
  // 3.
  rewards.resize(std::max(rewards.size(), count));
  rewards[count - 1] = 1;
}

bool ActionData::rewardIfGet(int period) const {
  const int* reward = at(rewards, period);
  return reward && *reward != 0;
}

// --- Rankings ---

int ActionRankItem::getIdHash() const { return std::max(genIdHash(id), 0); }

bool ActionRankData::parsejson(JsonValue& value) {
  getJsonValue(value, TAG_result, result);
  // A reply with an error code still counts as parsed, so callers have to look at result before
  // using entries.
  return result != 0 || fields::readJson(*this, value);
}

bool ActionRankData::encodejson(JsonAllocator& allocator, JsonValue& object) {
  return !entries.empty() && fields::writeJson(*this, allocator, object);
}

int ActionRankData::getMyRankLevel() const {
  const auto own = std::ranges::find(entries, Logic::getInstance()->player.getId(), &ActionRankItem::id);
  return own == entries.end() ? 0 : static_cast<int>(own - entries.begin()) + 1;
}

const ActionRankItem* ActionRankData::getDataByRank(int place) const { return at(entries, place); }

void ActionRankData::reSort() {
  const Logic& logic = *Logic::getInstance();
  const int best = logic.getHd_HightScore();
  // Place 0, for a player who is not listed, makes at() return null and leads to the branch that
  // adds him.
  if (ActionRankItem* own = at(entries, getMyRankLevel())) {
    own->setScore(best);
  } else if (best > 0) {
    ActionRankItem& added = entries.emplace_back();
    added.setId(logic.player.getId());
    added.setName(logic.player.getName());
    added.setHead(logic.player.getHead());
    added.setScore(best);
  }
  std::ranges::sort(entries, std::greater(), &ActionRankItem::score);
  const int longest = logic.action.config.getRankNum();
  // Cutting must follow sorting so that the lowest scores drop out, possibly the player's own. A
  // length of 0 empties the list.
  if (longest >= 0 && entries.size() > static_cast<size_t>(longest))
    entries.resize(static_cast<size_t>(longest));
}
