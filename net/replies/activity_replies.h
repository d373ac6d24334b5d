#pragma once

#include <atomic>
#include <string>
#include <vector>

#include "net/default_msg.h"

class PlayerInfo;

// The juice event: for some days the player spends event lives on its levels, collects juice, buys
// rewards with it and is ranked by it.

// A number that one thread may read while another one sets it; copies are numbers of their own.
class SharedInt {
 public:
  SharedInt(int value = 0) : value_(value) {}
  SharedInt(const SharedInt& other) : value_(other) {}
  SharedInt& operator=(const SharedInt& other) {
    value_ = static_cast<int>(other);
    return *this;
  }
  operator int() const { return value_; }

 private:
  std::atomic<int> value_;
};

// The player's state in the event. Changes count locally and are submitted as a whole; keys are
// those of the server's reply, where times and prices have names of their own.
class ActionInfo : public ModelBase {
 public:
  FIELDS_OF(ActionInfo)
  FIELD(bool, flag, Flag, unmapped)       // the server has told the state
  FIELD(int, juice, Juice, key("juice"))  // to be spent
  FIELD(int, time, Time, unmapped)        // seconds until the event ends
  FIELD(int, life, Life, key("life"))
  // Lives that can still be bought for diamonds, for fruit, for sharing and for a video
  FIELD(int, diamondTime, DiamondTime, key("diamondbuy"))
  FIELD(int, fruitTime, FruitTime, key("guozibuy"))
  FIELD(int, shareTime, ShareTime, key("sharebuy"))
  FIELD(int, videoTime, VideoTime, key("videobuy"))
  FIELD(int, totalJuice, TotalJuice, key("totaljuice"))     // collected in this event, for the ranking
  FIELD(int, rewardLevel, RewardLevel, key("rewardlevel"))  // reached by buying rewards
  // Of the event before; 5 once all its rewards were granted
  FIELD(int, lastTotalJuice, LastTotalJuice, key("lasttotaljuice"))
  FIELD(int, lastRewardLevel, LastRewardLevel, key("lastrewardlevel"))
  FIELD(bool, dataChange, DataChange, unmapped)  // since the server last confirmed it
  VALUE(SharedInt, joinBuy, unmapped)            // 1: has paid for taking part
  FIELD(int, lastRank, LastRank, key("lastrank"), -1)
  FIELD(int, pckLastRank, PckLastRank, key("pcklastrank"), -1)  // among players of the same channel
  FIELD(int, newHand, NewHand, key("newhand"), 1)
  VALUE(std::vector<int>, diamondBuyPrices, key("diamondbuynum"))  // of the first life, the second ...
  VALUE(int, fruitBuyPrice, key("guozibuynum"))

  int getJoinBuy() const { return joinBuy; }  // any thread
  void setJoinBuy(int value) { joinBuy = value; }

  void initData();  // a new event, by the settings of the game
  // The local text has the numbers that a start without network needs: "10#3600#2#3#1#1#2#0".
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;

  void addJuice(int n);
  void costJuice(int n);
  void lifechange(int n);  // not below 0
  void reduceTime(int n) { time -= n; }
  void changeRewardLevel(int n);
  void timeuse(int kind);  // a life was bought: 1 for diamonds, 2 fruit, 3 sharing, 4 a video
  int getLeftDiamondTime() const { return diamondTime; }
  int getLeftFruitTime() const { return fruitTime; }
  int getLeftShareTime() const { return shareTime; }
};

class ActivityGetRsp : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;

  ActionInfo info;
};

class ActivitySubmitRsp : public ResultMsg {};

// --- The ranking ---

class ActivityRankInfo : public DefaultMsg {
 public:
  FIELDS_OF(ActivityRankInfo)
  FIELD(std::string, userid, Userid, key("userid"))
  FIELD(std::string, username, Username, key("username"))
  FIELD(std::string, wxhead, Wxhead, key("wxhead"))
  FIELD(int, rank, Rank, key("rank"))  // as the server had it
  FIELD(int, num, Num, key("num"))     // juice collected in the event
  FIELD(int, medal, Medal, key("medal"))
  bool parsejson(JsonValue& value) override;

  int getIdHash() const;  // as PlayerInfo has it
  void getDataFromUser(const PlayerInfo& player);
};

// The rankings among friends, in the country, and among players of the same channel. Each sort
// first brings in the player's own juice and medals.
class ActivityRankList {
 public:
  void hysort();  // friends (hao you): never adds the player
  // The country (quan guo) and the channel (sp, a special package): the player takes the place of the
  // last one, unless he comes last himself.
  void qgsort() { sortWithPlayer(country); }
  void spsort() { sortWithPlayer(channel); }

  std::vector<ActivityRankInfo> friends;
  std::vector<ActivityRankInfo> country;
  std::vector<ActivityRankInfo> channel;

 private:
  static void sortWithPlayer(std::vector<ActivityRankInfo>& ranking);
};

class ActivityRankRsp : public DefaultMsg {
 public:
  FIELDS_OF(ActivityRankRsp)
  VALUE(int, type, required("type"))  // which ranking it is: 1 friends, 2 country, 3 channel

  bool parsejson(JsonValue& value) override;

  ActivityRankList list;
};
