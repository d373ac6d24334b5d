#pragma once

#include <string>

#include "net/requests/request.h"

// The fruit tree, the friends in its tree house, and its message board.

// --- The tree house; "pos" is the seat ---

struct TreeFriendAddReq : Request<TreeFriendAddReq, Command::inviteToTreeHouse> {
  FIELDS_OF(TreeFriendAddReq)
  FIELD(std::string, optid, Optid, key("optid"))
  FIELD(int, pos, Pos, key("pos"))
};
// Taking back an invitation and removing a friend are the same to the server.
struct TreeFriendAddCancelReq : Request<TreeFriendAddCancelReq, Command::removeFromTreeHouse> {
  FIELDS_OF(TreeFriendAddCancelReq)
  FIELD(std::string, optid, Optid, key("optid"))
  FIELD(int, pos, Pos, key("pos"))
};
struct TreeFriendDelReq : Request<TreeFriendDelReq, Command::removeFromTreeHouse> {
  FIELDS_OF(TreeFriendDelReq)
  FIELD(std::string, optid, Optid, key("optid"))
  FIELD(int, pos, Pos, key("pos"))
};
struct TreeFriendReportReq : Request<TreeFriendReportReq, Command::treeFriendReport> {
  FIELDS_OF(TreeFriendReportReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct TreeStateReq : Request<TreeStateReq, Command::treeState> {};
struct TreeupHelpReq
    : Request<TreeupHelpReq, Command::askForTreeHelp> {  // asks friends to help with the next tree level
  FIELDS_OF(TreeupHelpReq)
  FIELD(std::string, optid, Optid, key("optid"))
};

// --- Fruit ---

struct TreeFruitReq : Request<TreeFruitReq, Command::treeFruit> {
  FIELDS_OF(TreeFruitReq)
  FIELD(std::string, optid, Optid, key("optid"))
};
struct TreeFruitGrabReq : Request<TreeFruitGrabReq, Command::takeTreeFruit> {
  FIELDS_OF(TreeFruitGrabReq)
  FIELD(int, numb, Numb, key("numb"))
  FIELD(std::string, optid, Optid, key("optid"))  // with "," between the players
};
struct TreeTimeReq : Request<TreeTimeReq, Command::friendsTreeTimes> {
  FIELDS_OF(TreeTimeReq)
  VALUE(std::string, optid, key("optid"))
};
struct FruitInfoReq : Request<FruitInfoReq, Command::fruitInfo> {
  FIELDS_OF(FruitInfoReq)
  VALUE(std::string, optid, key("optid"))
};
struct FruitGrabReq : Request<FruitGrabReq, Command::grabFruit> {
  FIELDS_OF(FruitGrabReq)
  VALUE(std::string, optid, key("optid"))
};
// The harvest (shou) of the own tree, and that the game has counted it.
struct FruitShouReq : Request<FruitShouReq, Command::harvest> {};
struct ShouFruitSureReq : Request<ShouFruitSureReq, Command::confirmHarvest> {};
struct RainReq : Request<RainReq, Command::rain> {};
// Who grabbed fruit from a tree, and who most. Pages count from 1.
struct GrabRecordReq : Request<GrabRecordReq, Command::grabRecords> {
  FIELDS_OF(GrabRecordReq)
  VALUE(std::string, optid, key("optid"))
  VALUE(int, page, key("page"))
};
struct GrabRankReq : Request<GrabRankReq, Command::grabRank> {
  FIELDS_OF(GrabRankReq)
  VALUE(std::string, optid, key("optid"))
};

// --- The message board (lyb, liu yan ban) ---

struct LybGetReq : Request<LybGetReq, Command::boardPage> {
  FIELDS_OF(LybGetReq)
  VALUE(std::string, optid, key("optid"))
  VALUE(int, type, key("type"))
  VALUE(int, page, key("page"))
};
struct LybSendReq : Request<LybSendReq, Command::writeOnBoard> {
  FIELDS_OF(LybSendReq)
  VALUE(int, type, key("type"))
  VALUE(std::string, optid, key("optid"))
  VALUE(int, priv, key("priv"))  // not 0: for the board's owner only

  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::string text;  // travels in Base64
};
