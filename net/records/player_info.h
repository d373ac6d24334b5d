#pragma once

#include <string>

#include "net/model_base.h"
#include "net/records/tools.h"

// One player: the own one, a friend, or what a login reply says. Server and save file speak the
// same JSON; what has no key here is not kept. The fields stand in the order of reading, which ends at
// the first required one that fails.
class PlayerInfo : public ModelBase {
 public:
  FIELDS_OF(PlayerInfo)
  FIELD(std::string, id, Id, required("id"))
  FIELD(std::string, wxid, WxId, required("wxid"))        // the bound social account (wei xin)
  FIELD(std::string, wxhead, WxHead, required("wxhead"))  // address of its picture
  FIELD(int, toplv, Toplv, required("toplv"))             // highest level reached
  FIELD(int, star, Star, required("star"))
  FIELD(int, treelv, TreeLv, required("treelv"), 1)
  FIELD(int, treelength, Treelength, required("treelength"))
  FIELD(int, treeage, Treeage, required("treeage"))
  FIELD(int, treespeed, Treespeed, required("treespeed"))
  FIELD(int, issign, Issign, required("issign"))  // signed in today
  FIELD(int, gold, Gold, required("gold"))
  FIELD(int, diamond, Diamond, required("diamond"))
  FIELD(int, fruit, Fruit, required("fruit"))
  FIELD(std::string, toolsText, Tools, required("tools"))  // toolList as it was last read or written
  FIELD(int, housefull, Housefull, key("housefull"))
  FIELD(uint64_t, loginTime, loginTime, key("loginTime"))
  FIELD(int, hearty, Hearty, key("hearty"))
  FIELD(int, bindreward, Bindreward, key("bindreward"))
  FIELD(std::string, name, Name, key("name"))
  FIELD(int, helperlimit, HelperLimit, key("helperlimit"))
  FIELD(int, enegy, Enegy, key("enegy"))              // lives
  FIELD(int, treefruit, treeFruit, key("treefruit"))  // hanging on the tree
  FIELD(int, iswxfd, IsWxFd, key("iswxfd"))           // a friend from the social account
  FIELD(int, starreward, Starreward, required("starreward"))
  FIELD(int, signtime, signTime, key("signtime"))
  FIELD(int, signdays, signDays, key("signdays"))
  FIELD(int, logindays, logindays, key("logindays"))
  FIELD(int, swmusic, swmusic, key("swmusic"), 1)
  FIELD(int, sweffect, sweffect, key("sweffect"), 1)
  FIELD(int, swnotice, swnotice, key("swnotice"), 1)
  FIELD(int, fruitst, Fruitst, key("fruitst"))
  FIELD(uint64_t, lastlogintime, LastLoginTime, key("lastlogintime"))
  FIELD(int, isnewfriend, IsNewFriend, key("isnewfriend"))
  FIELD(std::string, createDay, CreateDay, key("createDay"))  // begins with the date, 2019-03-05
  FIELD(int, contsign, Contsign, key("contsign"))             // days signed in without a gap
  FIELD(std::string, lastAutoOpenContinue, LastAutoOpenContinue, key("lastAutoOpenContinue"))
  FIELD(std::string, lastAutoOpenLogin, LastAutoOpenLogin, key("lastAutoOpenLogin"))
  FIELD(int, fxtoplv, Fxtoplv, key("fxtoplv"), 1)    // highest side-line level (fu xian)
  FIELD(uint64_t, lybtime, LybTime, key("lybtime"))  // message board last seen (liu yan ban)
  FIELD(int, tellphone, Tellphone, key("tellphone"))
  // Not read with the record
  FIELD(std::string, sessionkey, Sessionkey, unmapped)  // a secret: save files get an empty one
  FIELD(std::string, head, Head, unmapped)
  FIELD(int, zdenegy, ZdEnegy, unmapped)  // the second energy, spent on team tasks (zu dui)
  FIELD(int, npcdays, Npcdays, unmapped)
  FIELD(int, grabnpcday, GrabNpcday, unmapped)

  Tools toolList;

  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  // Back to a new record, which keeps head, the last login, the login days and the two npc days;
  // the second form keeps the lives and the second energy as well.
  void clearPlayerData();
  void clearPlayerDataExcEnegy();
  void init() {}

  bool isfullEnegy() const;
  void addEnegy(int n);  // stays between 0 and the most lives
  bool isfullZdEnegy() const { return zdenegy > 2; }
  void addZdEnegy(int n);  // stays between 0 and 3

  bool ishearty() const { return hearty >= 100; }
  int addHearty(int n) { return hearty += n; }
  bool ishousefull() const { return housefull == 1; }

  // For the own player: never below 0; the record is saved and Event::goodsChanged raised.
  void addGold(int n);
  void addFruit(int n);
  void addDiamond(int n);

  int getTreeFruitMax() const;  // 1 when the table lacks the tree's level
  bool addTreeFruit(int n);     // whether the tree's limit, or 0, was reached
  bool lvup();                  // the tree's next level; false at the last one

  int getIdHash() const;
  std::string getCreateDayDate() const;  // "20190305"; today when unknown
  void encodetools() { toolList.encode(toolsText); }

 private:
  void addCurrency(int& balance, int n);
};

// The number by which a player's default picture is chosen: the last three digits of the id.
int genIdHash(const std::string& id);
