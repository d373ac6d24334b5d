#pragma once

#include <string>
#include <vector>

#include "net/requests/request.h"

// Friends, the mail box, and friends who were invited by a shared link.

struct FriendsListReq : Request<FriendsListReq, Command::friendList> {
  FIELDS_OF(FriendsListReq)
  VALUE(std::string, optid, key("optid"))  // always empty: the own list
};
struct AutoFriendsListReq : Request<AutoFriendsListReq, Command::proposedFriends> {
};  // players who are proposed
struct FriendsListOtherReq : Request<FriendsListOtherReq, Command::friendsOfOther> {
  FIELDS_OF(FriendsListOtherReq)
  VALUE(std::string, optid, key("optid"))
};
struct AddFriendReq : Request<AddFriendReq, Command::addFriend> {
  FIELDS_OF(AddFriendReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct DelFriendReq : Request<DelFriendReq, Command::deleteFriends> {
  FIELDS_OF(DelFriendReq)
  FIELD(std::string, optids, Optids, key("optids"))
};
// Friends on the social platform, to be found among the players.
struct SocialFriendListReq : Request<SocialFriendListReq, Command::socialFriends> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::vector<std::string> ids;
};

struct EnegyHelpReq : Request<EnegyHelpReq, Command::askForLives> {  // asks friends for lives
  FIELDS_OF(EnegyHelpReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct SendEnegyReq : Request<SendEnegyReq, Command::sendLives> {
  FIELDS_OF(SendEnegyReq)
  FIELD(std::string, optid, Optid, key("optid"))
};

// --- Mail ---

struct MsgListReq : Request<MsgListReq, Command::mailList> {};
struct MsgHandleReq : Request<MsgHandleReq, Command::answerMail> {
  FIELDS_OF(MsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
  FIELD(int, state, state, key("state"))  // the answer
};
struct MtMsgHandleReq : Request<MtMsgHandleReq, Command::answerMails> {  // several messages of one type
  FIELDS_OF(MtMsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
  FIELD(int, type, type, key("type"))
  FIELD(int, state, state, key("state"), 1)
};
struct BackMsgHandleReq : Request<BackMsgHandleReq, Command::dropMails> {
  FIELDS_OF(BackMsgHandleReq)
  FIELD(std::string, msgid, msgid, key("msgid"))
};
// Posts of the system (xi tong), and the reward that came with one.
struct MsgXtggReq : Request<MsgXtggReq, Command::systemMail> {};
struct MsgRewardGetReq : Request<MsgRewardGetReq, Command::takeMailReward> {
  FIELDS_OF(MsgRewardGetReq)
  VALUE(std::string, postid, key("id"))
};
// Sends players a notification. Without any player it has no body.
struct PushData : Request<PushData, Command::push> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::vector<std::string> ids;
  std::string info;
};

// --- Sharing ---

struct ShareReqBind : Request<ShareReqBind, Command::bindInviter> {
  FIELDS_OF(ShareReqBind)
  VALUE(std::string, optid, key("optid"))  // who invited this player
};
struct ShareReqBindList : Request<ShareReqBindList, Command::invitedFriends> {};
struct ShareReqBindReward : Request<ShareReqBindReward, Command::inviteReward> {
  FIELDS_OF(ShareReqBindReward)
  VALUE(std::string, state, key("state"))
  VALUE(std::string, optid, key("optid"))
};
struct ShareGetReq : Request<ShareGetReq, Command::shareSettings> {};
