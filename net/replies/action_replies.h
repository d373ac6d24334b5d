#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

// The activity that the server configures (hd, huo dong): a contest for points on levels of its own,
// in periods of some days with a ranking each. Periods, ranks and ways to get plays count from 1.

class ActionConfig : public ModelBase {
 public:
  using Lists = std::vector<std::vector<int>>;

  FIELDS_OF(ActionConfig)
  FIELD(int, id, ID, key("id"))                       // below 1: there is no activity
  FIELD(int, timeBegin, TimeBegin, key("timebegin"))  // seconds since 1970
  FIELD(int, timeEnd, TimeEnd, key("timeend"))        // its last second
  FIELD(int, model, Model, key("model"))              // of the ranking
  // The rewards for a rank: brackets {lo, hi} or {rank}, and the items of each with their counts
  VALUE(Lists, rewardLevels, key("rewardlevel"))
  VALUE(Lists, rewardContent, key("rewardcontent"))
  VALUE(Lists, rewardNum, key("rewardnum"))
  FIELD(int, rewardCycle, RewardCycle, key("rewardcycle"))  // days of a period
  FIELD(int, style, Style, key("style"))
  FIELD(int, levelModel, LevelModel, key("levelmodel"))
  VALUE(std::vector<int>, levelContent, key("levelcontent"))  // ids of the levels
  FIELD(int, life, Life, key("life"))                         // free plays
  FIELD(int, lifeLimit, LifeLimit, key("lifelimit"))
  // The ways to get more plays: with the prices of the first, the second ... and how many at most
  VALUE(std::vector<int>, lifeGetId, key("lifegetid"))
  VALUE(Lists, lifeGetPrice, key("lifegetprice"))
  VALUE(std::vector<int>, lifeGetNum, key("lifegetnum"))
  FIELD(int, reviceModel, ReviceModel, key("revicemodel"))  // revives
  FIELD(int, reviceNum, ReviceNum, key("revicenum"))
  FIELD(int, propModel, PropModel, key("propmodel"))  // items in a level
  VALUE(std::vector<int>, propNum, key("propnum"))
  FIELD(int, endRewardModel, EndRewardModel, key("endrewardmodel"))
  VALUE(Lists, rankContent, key("rankcontent"))  // brackets of the page with the results
  FIELD(int, rankNum, RankNum, key("ranknum"))   // length of a ranking; below 0: unlimited
  FIELD(int, reviceDayNum, Revicedaynum, key("revicedaynum"))
  VALUE(std::vector<int>, propDayNum, key("propdaynum"))
  // One of these is drawn at the end: items, their counts, and the weights
  VALUE(Lists, endRewardType, key("endrewardtype"))
  VALUE(Lists, endRewardNum, key("endrewardnum"))
  VALUE(std::vector<int>, endRewardPop, key("endrewardpop"))
  FIELD(int, reviceRewardType, Revicewardtype, key("revicerewardtype"))
  bool parsejson(JsonValue& value) override;

  int getRankLv(int rank) const;  // the reward bracket; 0 for none
  std::vector<int> getRankRewardId(int rank) const;
  std::vector<int> getRankRewardNum(int rank) const;
  // The bracket on the page with the results: the last one for all who are in none, -1 without any.
  int getRankcontentIdxByRank(int rank) const;
  int getHdTime() const;               // how many periods there are
  int getHdState(bool showTip) const;  // 0: not begun, 1: running, 2: over; the tip says so
  int getRewardIdxOfRandom() const;    // draws one of the rewards at the end, from 0
};

class ActionRsp : public ModelBase {
 public:
  FIELDS_OF(ActionRsp)
  VALUE(int, result, key(TAG_result))
  VALUE(ActionConfig, config, key("data"))

  bool parsejson(JsonValue& value) override;
  bool loadCsvConfig();  // the activity of the game's own table
};

// What the player has of it. Lists count ways and periods from 1.
class ActionData : public ModelBase {
 public:
  FIELDS_OF(ActionData)
  VALUE(int, result, key(TAG_result))
  FIELD(int, life, Life, key("life"))               // plays
  VALUE(std::vector<int>, lifeGet, key("lifeget"))  // plays that can still be got in each way
  VALUE(std::vector<int>, rewards, key("reward"))   // 1: the period's reward was collected
  FIELD(bool, dataChange, DataChange, unmapped)     // since the server last confirmed it

  bool parsejson(JsonValue& value) override;

  std::string liftgetToStr() const;  // as the server wants it: "" unless there are four ways
  std::string rewardToStr() const;
  void lifeChange(int n);
  void lifeGetChange(int way, int n);  // not below 0
  // The price of the next play, of which so many can still be got. This way counts from 0.
  int getPriceById(int way, int open) const;
  void rewardGet(int period);
  bool rewardIfGet(int period) const;
};

class ActionInfoSubmitRsp : public ModelBase {
 public:
  FIELDS_OF(ActionInfoSubmitRsp)
  VALUE(int, result, key(TAG_result), 1)
  bool parsejson(JsonValue& value) override;
};

// The phone number for prizes was stored, and whether there is one.
class TellSubmitRsp : public ActionInfoSubmitRsp {};
class TellGetRsp : public ModelBase {
 public:
  FIELDS_OF(TellGetRsp)
  VALUE(int, result, key(TAG_result))
  VALUE(int, state, key("state"))  // 1: there is one

  bool parsejson(JsonValue& value) override;
};

// --- The ranking of a period ---

class ActionRankItem : public ModelBase {
 public:
  FIELDS_OF(ActionRankItem)
  FIELD(std::string, id, Id, key("id"))
  FIELD(std::string, name, Name, key("name"))
  FIELD(std::string, head, Head, key("head"))
  FIELD(int, score, Score, key("score"))
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  int getIdHash() const;  // as PlayerInfo has it
};

class ActionRankData : public ModelBase {
 public:
  FIELDS_OF(ActionRankData)
  VALUE(int, result, key(TAG_result))
  VALUE(int, id, key("id"))        // the period
  VALUE(int, score, key("score"))  // the player's, as the server knows it
  VALUE(int, rank, key("rank"))
  VALUE(std::vector<ActionRankItem>, entries, required("data"))

  bool parsejson(JsonValue& value) override;  // one that failed carries only its result
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;  // false for an empty one
  bool parselocal(const std::string& text) { return parseAs("HdRank::parselocal", text); }

  int getMyRankLevel() const;                            // the player's place; 0 for none
  const ActionRankItem* getDataByRank(int place) const;  // null when there is none
  // Puts the player's best score in, orders all and keeps as many as the activity wants.
  void reSort();
};
