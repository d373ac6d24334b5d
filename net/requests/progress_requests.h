#pragma once

#include <string>

#include "net/requests/request.h"

// Level results, ranks, the shops, skins and purchases.

// The player's record as far as the server keeps it, with the level results that it lacks.
struct SubmitDataReq : Request<SubmitDataReq, Command::submitData> {
  FIELDS_OF(SubmitDataReq)
  FIELD(int, treelv, TreeLv, key("treelv"))
  FIELD(int, treelength, Treelength, key("treelength"))
  FIELD(int, treeage, Treeage, key("treeage"))
  FIELD(int, treespeed, Treespeed, key("treespeed"))  // the highest level
  FIELD(int, gold, Gold, key("gold"))
  FIELD(int, diamond, Diamond, key("diamond"))
  FIELD(int, fruit, Fruit, key("fruit"))
  FIELD(std::string, passrec, Passrec, key("passrec"))  // "level#stars#score,level#stars#score"
  FIELD(std::string, tools, Tools, key("tools"))
  FIELD(int, starreward, Starreward, key("starreward"))
};
struct GetDataReq : Request<GetDataReq, Command::getData> {};
struct PassUpReq : Request<PassUpReq, Command::levelPassed> {
  FIELDS_OF(PassUpReq)
  FIELD(int, lv, lv, key("lv"))
  FIELD(int, star, star, key("star"))
  FIELD(int, score, score, key("score"))
};

struct LvRankReq : Request<LvRankReq, Command::levelRank> {
  FIELDS_OF(LvRankReq)
  VALUE(int, lv, key("lv"))
  VALUE(int, rtype, key("rtype"))
};
struct RankListReq : Request<RankListReq, Command::starRank> {
  FIELDS_OF(RankListReq)
  VALUE(int, num, key("num"))              // 99: in the country
  VALUE(std::string, pckname, key("pck"))  // the package of a sales channel: among its players
};

struct ResetShopReq : Request<ResetShopReq, Command::fruitShop> {
  FIELDS_OF(ResetShopReq)
  FIELD(int, type, Type, key("type"))
  FIELD(int, offers, Ver, key("ver"), 1)  // the version of the offers that the game knows
};
struct DzpReq : Request<DzpReq, Command::turntable> {};  // the turntable (da zhuan pan)

struct SkinInfoReq : Request<SkinInfoReq, Command::skins> {
  FIELDS_OF(SkinInfoReq)
  VALUE(std::string, optid, key("optid"))
};
struct SkinInfoBuyReq : Request<SkinInfoBuyReq, Command::buySkin> {
  FIELDS_OF(SkinInfoBuyReq)
  VALUE(int, optid, key("optid"))  // the skin, like the next one's
  VALUE(int, type, key("type"))
};
struct SkinInfoUseReq : Request<SkinInfoUseReq, Command::useSkin> {
  FIELDS_OF(SkinInfoUseReq)
  VALUE(int, optid, key("optid"))
  VALUE(int, type, key("type"))
};

// What waits for confirmation in the record of purchases (FeeTool), list by list.
struct FeeToolReq : Request<FeeToolReq, Command::submitPaidItems> {
  FIELDS_OF(FeeToolReq)
  VALUE(std::string, fees, key("fee_str"))
  VALUE(std::string, props, key("tool_str"))
  VALUE(std::string, goods, key("fruit_str"))
};
struct ChargeReq : Request<ChargeReq, Command::payments> {};
struct ConfigReq : Request<ConfigReq, Command::giftWindows> {};
struct ConfigReviveReq : Request<ConfigReviveReq, Command::reviveOffers> {};
