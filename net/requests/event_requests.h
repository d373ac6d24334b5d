#pragma once

#include <map>
#include <string>

#include "net/requests/request.h"

// --- The juice event ---

// The player's state in it, as ActionInfo has it.
struct ActivitySubmitReq : Request<ActivitySubmitReq, 1073> {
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
struct ActivityGetReq : Request<ActivityGetReq, 1074> {};
struct ActivityRankReq : Request<ActivityRankReq, 1075> {
  FIELDS_OF(ActivityRankReq)
  VALUE(int, num, key("num"))              // 0: among friends, 99: in the country
  VALUE(std::string, pckname, key("pck"))  // the package of a sales channel: among its players
};
struct ActivityRewardReq : Request<ActivityRewardReq, 1076> {};
struct ActivityMedalReq : Request<ActivityMedalReq, 1086> {
  FIELDS_OF(ActivityMedalReq)
  VALUE(int, medal, key("medal"))
  VALUE(int, rewardliqu, key("rewardliqu"))
};
struct ActivityMedalGetReq : Request<ActivityMedalGetReq, 1087> {};

// --- The side-line levels (fu xian) ---

struct FxSubmitReq : Request<FxSubmitReq, 1092> {
  FIELDS_OF(FxSubmitReq)
  VALUE(int, life, key("life"))
  VALUE(int, sharelife, key("sharelife"))
  VALUE(int, videolife, key("videolife"))
  VALUE(int, diamondlife, key("diamondlife"))
  VALUE(std::string, giftget, key("giftget"))  // the chests, "1#0#0"
};
struct FxGetReq : Request<FxGetReq, 1093> {};
struct FxLvSubmitReq : Request<FxLvSubmitReq, 1094> {
  FIELDS_OF(FxLvSubmitReq)
  VALUE(int, lv, key("lv"))
  VALUE(int, score, key("score"))
};
struct FxLvGetReq : Request<FxLvGetReq, 1095> {};
struct FxRankReq : Request<FxRankReq, 1096> {
  FIELDS_OF(FxRankReq)
  VALUE(int, type, key("type"))
  VALUE(int, lv, key("lv"))
};
// Several results at once. Without any it has no body.
struct FxMoreLvSubmitReq : Request<FxMoreLvSubmitReq, 1098> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::map<int, int> scores;  // by level
};

// --- The activity that the server configures (hd, huo dong) ---

struct ActionReq : Request<ActionReq, 1104, NET_PRORITY_ACTION> {};
struct ActionInfoReq : Request<ActionInfoReq, 1105, NET_PRORITY_ACTION> {};
// What the player has of it, as ActionData writes it.
struct ActionInfoSubmitReq : Request<ActionInfoSubmitReq, 1106> {
  FIELDS_OF(ActionInfoSubmitReq)
  VALUE(int, actionid, key("actionid"))
  VALUE(int, life, key("life"))
  VALUE(std::string, lifeget, key("lifeget"))
  VALUE(std::string, reward, key("reward"))
};
struct ActionPassSubmitReq : Request<ActionPassSubmitReq, 1107> {
  FIELDS_OF(ActionPassSubmitReq)
  VALUE(int, actionid, key("actionid"))
  VALUE(int, level, key("id"))
  VALUE(int, score, key("score"))
};
struct ActionRankInfo : Request<ActionRankInfo, 1108> {  // a request: ActionRankData is the reply
  FIELDS_OF(ActionRankInfo)
  VALUE(int, period, key("id"), 1)
};
struct TellBindReq : Request<TellBindReq, 1109> {
  FIELDS_OF(TellBindReq)
  VALUE(std::string, tellphone, key("tellphone"))  // for prizes
};
struct TellGetReq : Request<TellGetReq, 1110> {};
