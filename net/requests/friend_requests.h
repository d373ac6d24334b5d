#pragma once

#include <string>
#include <vector>

#include "net/requests/request.h"

// Friends, the mail box, and friends who were invited by a shared link.

struct FriendsListReq : Request<FriendsListReq, 1003> {
  FIELDS_OF(FriendsListReq)
  VALUE(std::string, optid, key("optid"))  // always empty: the own list
};
struct AutoFriendsListReq : Request<AutoFriendsListReq, 1004> {};  // players who are proposed
struct FriendsListOtherReq : Request<FriendsListOtherReq, 1061> {
  FIELDS_OF(FriendsListOtherReq)
  VALUE(std::string, optid, key("optid"))
};
struct AddFriendReq : Request<AddFriendReq, 1005> {
  FIELDS_OF(AddFriendReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct DelFriendReq : Request<DelFriendReq, 1006> {
  FIELDS_OF(DelFriendReq)
  FIELD(std::string, optids, Optids, key("optids"))
};
// Friends on the social platform, to be found among the players.
struct SocialFriendListReq : Request<SocialFriendListReq, 1112> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::vector<std::string> ids;
};

struct EnegyHelpReq : Request<EnegyHelpReq, 1009> {  // asks friends for lives
  FIELDS_OF(EnegyHelpReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct SendEnegyReq : Request<SendEnegyReq, 1030> {
  FIELDS_OF(SendEnegyReq)
  FIELD(std::string, optid, Optid, key("optid"))
};

// --- Mail ---

struct MsgListReq : Request<MsgListReq, 1007> {};
struct MsgHandleReq : Request<MsgHandleReq, 1008> {
  FIELDS_OF(MsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
  FIELD(int, state, state, key("state"))  // the answer
};
struct MtMsgHandleReq : Request<MtMsgHandleReq, 1028> {  // several messages of one type
  FIELDS_OF(MtMsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
  FIELD(int, type, type, key("type"))
  FIELD(int, state, state, key("state"), 1)
};
struct BackMsgHandleReq : Request<BackMsgHandleReq, 1029> {
  FIELDS_OF(BackMsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
};
// Posts of the system (xi tong), and the reward that came with one.
struct MsgXtggReq : Request<MsgXtggReq, 1113> {};
struct MsgRewardGetReq : Request<MsgRewardGetReq, 1114> {
  FIELDS_OF(MsgRewardGetReq)
  VALUE(std::string, postid, key("id"))
};
// Sends players a notification. Without any player it has no body.
struct PushData : Request<PushData, 1097> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::vector<std::string> ids;
  std::string info;
};

// --- Sharing ---

struct ShareReqBind : Request<ShareReqBind, 1067> {
  FIELDS_OF(ShareReqBind)
  VALUE(std::string, optid, key("optid"))  // who invited this player
};
struct ShareReqBindList : Request<ShareReqBindList, 1068> {};
struct ShareReqBindReward : Request<ShareReqBindReward, 1069> {
  FIELDS_OF(ShareReqBindReward)
  VALUE(std::string, state, key("state"))
  VALUE(std::string, optid, key("optid"))
};
struct ShareGetReq : Request<ShareGetReq, 1111> {};
