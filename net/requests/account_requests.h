#pragma once

#include <string>

#include "net/requests/request.h"

// Logging in, signing in each day, the social account (wei xin), and what the server has switched on.

struct Login : Request<Login, Command::login, NET_PRORITY_LOGIN> {};
struct TimeReq : Request<TimeReq, Command::serverTime, NET_PRORITY_TIME> {};

struct Sign : Request<Sign, Command::sign> {};
// The counters of the sign-in record, as they are after this sign-in.
struct SignReq : Request<SignReq, Command::submitSignIn> {
  FIELDS_OF(SignReq)
  VALUE(int, rtype, key("rtype"))
  VALUE(int, monthcount, key("monthcount"))
  VALUE(int, monthrecount, key("monthrecount"))
  VALUE(int, monthtime, key("monthtime"))
  VALUE(int, videocount, key("videocount"))
  VALUE(int, weeklycount, key("weeklycount"))
  VALUE(int, weeklytime, key("weeklytime"))
};
struct SignInfoRsp : Request<SignInfoRsp, Command::signInState> {};  // a request: SignRspInfo is the reply

// Whether a social account is known to the server.
struct WxDataReq : Request<WxDataReq, Command::socialAccountState> {
  FIELDS_OF(WxDataReq)
  FIELD(std::string, optwxid, Optwxid, key("wxid"))
};
struct WxBindReq : Request<WxBindReq, Command::bindSocialAccount> {
  FIELDS_OF(WxBindReq)
  FIELD(std::string, optwxid, Wxid, key("wxid"))
  FIELD(std::string, optwxhead, Wxhead, key("wxhead"))
  FIELD(std::string, optwxname, Wxname, key("wxname"))
};
struct WxLoginReq : Request<WxLoginReq, Command::bindReward> {};  // asks for the reward for binding it

struct RenameReq : Request<RenameReq, Command::rename> {
  FIELDS_OF(RenameReq)
  FIELD(std::string, name, Name, key("name"))
};
struct CleanUserDataReq : Request<CleanUserDataReq, Command::cleanUserData> {};

struct ButtonControlReq : Request<ButtonControlReq, Command::switches> {};
struct MainButtonReq : Request<MainButtonReq, Command::mainButtons> {};
struct PostReq : Request<PostReq, Command::notices> {};
