#pragma once

#include <string>

#include "framework/numbers.h"
#include "net/default_msg.h"

// Medals: those that the player collects in the juice event, and the two that the profile shows.

class ActivityMedalInfo {
 public:
  FIELDS_OF(ActivityMedalInfo)
  FIELD(int, medal, Medal, key("medal"))                    // how many
  FIELD(int, rewardLiqu, RewardLiqu, key("rewardliqu"), 1)  // 0: the last event's rank reward waits

  void addMedal(int n) { medal = sumWithin(medal, n); }
};

class ActivityMedalRsp : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("ActivityMedal::parselocal", text); }

  ActivityMedalInfo info;
};

class ActivityMedalGetRsp : public ResultMsg {};

// The levels of both medals, "3#0".
class GameMedal : public DefaultMsg {
 public:
  FIELDS_OF(GameMedal)
  FIELD(int, activityLevel, ActivityLevel, unmapped)  // id of the medal from the juice event
  FIELD(int, fxLevel, FxLevel, unmapped)              // of the side-line levels (fu xian)

  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("GameMedal::parselocal", text); }
};
