#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"
#include "net/records/player_info.h"

// Logging in, signing in each day, the bound social account, the server's clock and its switches.
// Times are in seconds.

class LoginRsp : public ModelBase {
 public:
  FIELDS_OF(LoginRsp)
  VALUE(uint64_t, resettime, key("resettime"))  // the next daily reset
  VALUE(int, contsign, key("contsign"))
  VALUE(uint64_t, shopresttime, key("shopresttime"))
  VALUE(uint64_t, lastlogintime, key("lastlogintime"))
  VALUE(int, fxtoplv, key("fxtoplv"), 1)
  VALUE(std::string, sessionkey, key("sessionkey"))  // a secret: all later requests carry it
  VALUE(PlayerInfo, player, required("info"))

  // The session's values stand outside the player's record but belong to it too.
  bool parsejson(JsonValue& value) override;
};

class SignRsp : public ModelBase {
 public:
  bool parsejson(JsonValue&) override { return true; }
};

class WxDateRsp : public DefaultMsg {};

// The player to whom the social account (wei xin) is bound.
class WxDataRsp : public ModelBase {
 public:
  FIELDS_OF(WxDataRsp)
  VALUE(PlayerInfo, player, required("player"))
  bool parsejson(JsonValue& value) override;
};

class SignReqResult : public ModelBase {
 public:
  FIELDS_OF(SignReqResult)
  VALUE(int, rtype, key("rtype"))
  bool parsejson(JsonValue& value) override;
};

// How often the player signed in, this month and in the running week of logins.
class SignRspInfo : public ModelBase {
 public:
  FIELDS_OF(SignRspInfo)
  VALUE(bool, isKnown, unmapped)
  VALUE(int, monthflag, key("monthflag"))        // 1: signed in today
  VALUE(int, monthcount, key("monthcount"))      // days
  VALUE(int, monthrecount, key("monthrecount"))  // days made up for
  VALUE(int, monthtime, key("monthtime"))        // when it began
  VALUE(int, videocount, key("videocount"))      // days to make up that videos brought
  VALUE(int, weeklyflag, key("weeklyflag"))
  VALUE(int, weeklycount, key("weeklycount"))
  VALUE(int, weeklytime, key("weeklytime"))

  bool parsejson(JsonValue& value) override;
};

class TimeRsp : public ModelBase {
 public:
  FIELDS_OF(TimeRsp)
  VALUE(int, time, key("time"))
  bool parsejson(JsonValue& value) override;
};

// Where a button of the main screen stands.
struct ButtonPlace : public Serialization {
  FIELDS_OF(ButtonPlace)
  VALUE(int, boxpos, key("boxpos"))
  VALUE(int, mainpos, key("mainpos"))
  VALUE(std::string, iconid, key("iconid"))
  bool parsejson(JsonValue& value) override;
};

class ButtonStateRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  std::vector<ButtonPlace> buttons;  // in the order of their places
};

// The features that the server has switched on. They are counted from 1.
class ButtonControlRsp : public ModelBase {
 public:
  FIELDS_OF(ButtonControlRsp)
  VALUE(std::vector<int>, switches, required("result"))
  FIELD(int, videolimit, VideoLimit, key("videolimit"), 3)  // rewarded videos in a day
  bool parsejson(JsonValue& value) override;

  int getNum(int n) const;   // 1: on; -1: not said
  bool isOpen(int n) const;  // also whether the player's level is high enough
};
