#pragma once

#include <string>

#include "net/requests/request.h"

// Logging in, signing in each day, the social account (wei xin), and what the server has switched on.

struct Login : Request<Login, 1001, NET_PRORITY_LOGIN> {};
struct TimeReq : Request<TimeReq, 1101, NET_PRORITY_TIME> {};

struct Sign : Request<Sign, 1002> {};
// The counters of the sign-in record, as they are after this sign-in.
struct SignReq : Request<SignReq, 1099> {
  FIELDS_OF(SignReq)
  VALUE(int, rtype, key("rtype"))
  VALUE(int, monthcount, key("monthcount"))
  VALUE(int, monthrecount, key("monthrecount"))
  VALUE(int, monthtime, key("monthtime"))
  VALUE(int, videocount, key("videocount"))
  VALUE(int, weeklycount, key("weeklycount"))
  VALUE(int, weeklytime, key("weeklytime"))
};
struct SignInfoRsp : Request<SignInfoRsp, 1100> {};  // a request: SignRspInfo is the reply

// Whether a social account is known to the server.
struct WxDataReq : Request<WxDataReq, 1019> {
  FIELDS_OF(WxDataReq)
  FIELD(std::string, optwxid, Optwxid, key("wxid"))
};
struct WxBindReq : Request<WxBindReq, 1020> {
  FIELDS_OF(WxBindReq)
  FIELD(std::string, optwxid, Wxid, key("wxid"))
  FIELD(std::string, optwxhead, Wxhead, key("wxhead"))
  FIELD(std::string, optwxname, Wxname, key("wxname"))
};
struct WxLoginReq : Request<WxLoginReq, 1048> {};  // asks for the reward for binding it

struct RenameReq : Request<RenameReq, 1047> {
  FIELDS_OF(RenameReq)
  FIELD(std::string, name, Name, key("name"))
};
struct CleanUserDataReq : Request<CleanUserDataReq, 1064> {};

struct ButtonControlReq : Request<ButtonControlReq, 1070> {};
struct MainButtonReq : Request<MainButtonReq, 1102> {};
struct PostReq : Request<PostReq, 1103> {};
