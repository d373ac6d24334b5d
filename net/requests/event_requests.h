#pragma once

#include <map>
#include <string>

#include "net/requests/request.h"

// --- The juice event ---

// The player's state in it, as ActionInfo has it.
struct ActivitySubmitReq : Request<ActivitySubmitReq, Command::submitJuiceData> {
  FIELDS_OF(ActivitySubmitReq)
  VALUE(int, juice, key("juice"))
  VALUE(int, life, key("life"))
  VALUE(int, diamondbuy, key("diamondbuy"))
  VALUE(int, guozibuy, key("guozibuy"))
  VALUE(int, sharebuy, key("sharebuy"))
  VALUE(int, videobuy, key("videobuy"))
  VALUE(int, totaljuice, key("totaljuice"))
  VALUE(int, rewardlevel, key("rewardlevel"))
  VALUE(int, joinbuy, key("joinbuy"))
};
struct ActivityGetReq : Request<ActivityGetReq, Command::juiceData> {};
struct ActivityRankReq : Request<ActivityRankReq, Command::juiceRank> {
  FIELDS_OF(ActivityRankReq)
  VALUE(int, num, key("num"))              // 0: among friends, 99: in the country
  VALUE(std::string, pckname, key("pck"))  // the package of a sales channel: among its players
};
struct ActivityRewardReq : Request<ActivityRewardReq, Command::takeJuiceReward> {};
struct ActivityMedalReq : Request<ActivityMedalReq, Command::submitJuiceMedal> {
  FIELDS_OF(ActivityMedalReq)
  VALUE(int, medal, key("medal"))
  VALUE(int, rewardliqu, key("rewardliqu"))
};
struct ActivityMedalGetReq : Request<ActivityMedalGetReq, Command::juiceMedal> {};

// --- The side-line levels (fu xian) ---

struct FxSubmitReq : Request<FxSubmitReq, Command::submitSideLineData> {
  FIELDS_OF(FxSubmitReq)
  VALUE(int, life, key("life"))
  VALUE(int, sharelife, key("sharelife"))
  VALUE(int, videolife, key("videolife"))
  VALUE(int, diamondlife, key("diamondlife"))
  VALUE(std::string, giftget, key("giftget"))  // the chests, "1#0#0"
};
struct FxGetReq : Request<FxGetReq, Command::sideLineData> {};
struct FxLvSubmitReq : Request<FxLvSubmitReq, Command::submitSideLevel> {
  FIELDS_OF(FxLvSubmitReq)
  VALUE(int, lv, key("lv"))
  VALUE(int, score, key("score"))
};
struct FxLvGetReq : Request<FxLvGetReq, Command::sideLevels> {};
struct FxRankReq : Request<FxRankReq, Command::sideLevelRank> {
  FIELDS_OF(FxRankReq)
  VALUE(int, type, key("type"))
  VALUE(int, lv, key("lv"))
};
// Several results at once. Without any it has no body.
struct FxMoreLvSubmitReq : Request<FxMoreLvSubmitReq, Command::submitSideLevels> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::map<int, int> scores;  // by level
};

// --- The activity that the server configures (hd, huo dong) ---

struct ActionReq : Request<ActionReq, Command::activityConfig, NET_PRORITY_ACTION> {};
struct ActionInfoReq : Request<ActionInfoReq, Command::activityData, NET_PRORITY_ACTION> {};
// What the player has of it, as ActionData writes it.
struct ActionInfoSubmitReq  // no request for the record may overtake it
    : Request<ActionInfoSubmitReq, Command::submitActivityData, NET_PRORITY_ACTION> {
  FIELDS_OF(ActionInfoSubmitReq)
  VALUE(int, actionid, key("actionid"))
  VALUE(int, life, key("life"))
  VALUE(std::string, lifeget, key("lifeget"))
  VALUE(std::string, reward, key("reward"))
};
struct ActionPassSubmitReq : Request<ActionPassSubmitReq, Command::submitActivityScore> {
  FIELDS_OF(ActionPassSubmitReq)
  VALUE(int, actionid, key("actionid"))
  VALUE(int, level, key("id"))
  VALUE(int, score, key("score"))
};
struct ActionRankInfo
    : Request<ActionRankInfo, Command::activityRank> {  // a request: ActionRankData is the reply
  FIELDS_OF(ActionRankInfo)
  VALUE(int, period, key("id"), 1)
};
struct TellBindReq : Request<TellBindReq, Command::bindPhone> {
  FIELDS_OF(TellBindReq)
  VALUE(std::string, tellphone, key("tellphone"))  // for prizes
};
struct TellGetReq : Request<TellGetReq, Command::phoneState> {};
