#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/default_msg.h"

// The side-line levels (fu xian): a second map with lives, chests and rankings of its own.

class FxBaseInfo {
 public:
  FIELDS_OF(FxBaseInfo)
  FIELD(bool, flag, Flag, unmapped)              // the server has told the state
  FIELD(bool, dataChange, DataChange, unmapped)  // since the server last confirmed it
  // How many lives came by sharing, by videos and for diamonds; the server keeps the counts
  FIELD(int, shareLife, ShareLife, key("sharelife"))
  FIELD(int, videoLife, VideoLife, key("videolife"))
  FIELD(int, diamondLife, DiamondLife, key("diamondlife"))
  VALUE(std::vector<int>, diamondPrices, unmapped)  // of the first life, the second ...
  VALUE(std::vector<int>, chests, unmapped)         // not 0: its reward was collected

  int getLife() const { return life_; }
  void setLife(int n);          // tells the screens by a message, also when nothing changed; any thread
  int getDiamondPrice() const;  // -1 without any
  // Chests count from 1.
  bool giftCanGet(int chest) const;  // whether its reward was collected
  void giftGet(int chest);

 private:
  int life_ = 0;
};

class FxInfoGet : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;

  FxBaseInfo info;
};

class FxInfoSubmit : public ResultMsg {};
class FxMoreLvSubmitRsp : public ResultMsg {};

class FxLvSubmitRsp : public DefaultMsg {
 public:
  FIELDS_OF(FxLvSubmitRsp)
  VALUE(int, lv, key("lv"))

  bool parsejson(JsonValue& value) override;
};

// The best score in a level.
class FxLvScore : public Serialization {
 public:
  enum Submission : int { toBeSent = 0, confirmed = 1, onItsWay = 2 };

  FIELDS_OF(FxLvScore)
  VALUE(int, lv, key("lv"))
  VALUE(int, score, key("score"))
  VALUE(int, submited, key("submited"))  // a Submission
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};

class FxLvData : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;  // adds the levels that are not there yet
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("FxLvData::parselocal", text); }

  std::map<int, FxLvScore> levels;  // by number
};

// --- Rankings: of a level (lv), or by the highest map (lv 0) ---

class FxRankBaseInfo : public ModelBase {
 public:
  FIELDS_OF(FxRankBaseInfo)
  FIELD(std::string, id, ID, key("userid"))
  FIELD(std::string, name, Name, key("name"))
  FIELD(std::string, head, Head, key("head"))
  FIELD(int, rank, Rank, key("rank"))  // as the server had it
  FIELD(int, star, Star, key("star"))
  FIELD(int, toplv, TopLv, key("toplv"))  // highest map reached
  FIELD(int, score, Score, key("score"))
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};

class FxRank : public ModelBase {
 public:
  FIELDS_OF(FxRank)
  VALUE(int, result, key(TAG_result))
  VALUE(int, lv, key("lv"))
  VALUE(int, type, key("type"))                                           // 0: friends, 1: the country
  VALUE(uint64_t, time, key("time"))                                      // when the server made it
  VALUE(std::vector<engine::Held<FxRankBaseInfo>>, entries, key("data"))  // shared with who shows them

  bool parsejson(JsonValue& value) override;                              // stays empty without "lv"
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;  // false for an empty one
  bool parselocal(const std::string& text) { return parseAs("FxRank::parselocal", text); }

  engine::Held<FxRankBaseInfo> getMyRank() const;  // null when the player is not in it
  // The highest map first, with the player's own as it is now.
  void hySort();
};
