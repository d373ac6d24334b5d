#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

class PlayerInfo;

// Who scored best in one level.
class LvRank : public ModelBase {
 public:
  FIELDS_OF(LvRank)
  VALUE(std::string, id, key("id"))  // of the player
  VALUE(int, score, key("score"))
  VALUE(int, rankid, key("rankid"))  // from 1
  VALUE(std::string, name, key("name"))
  VALUE(std::string, head, key("head"))
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};

class LvRankRsp : public ModelBase {
 public:
  FIELDS_OF(LvRankRsp)
  VALUE(int, lv, required("lv"))
  VALUE(int, rtype, key("rtype"))  // as in the request
  VALUE(int, time, key("time"))
  VALUE(LvRank, rank, key("rank"))  // the player's own
  VALUE(std::vector<LvRank>, entries, key("info"))
  FIELD(int, result, Result, unmapped)

  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;  // false when there is nothing
  bool parselocal(const std::string& text) { return parseAs("LvRankRsp::parselocal", text); }
};

// A line in a ranking of players.
class RankInfo : public ModelBase {
 public:
  FIELDS_OF(RankInfo)
  FIELD(std::string, id, ID, key("id"))
  FIELD(std::string, name, Name, key("name"))
  FIELD(std::string, wxhead, Wxhead, key("wxhead"))
  FIELD(std::string, wxid, Wxid, key("wxid"))
  FIELD(int, rank, Rank, key("rank"))
  FIELD(int, toplv, Toplv, key("toplv"))
  FIELD(int, star, Star, key("star"))
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  void initWithInfo(const PlayerInfo& player, int rank);
  int getIdHash() const;  // as PlayerInfo has it
};

// Players by their stars. The local text is the array of lines alone.
class RankList : public DefaultMsg {
 public:
  FIELDS_OF(RankList)
  FIELD(int, type, Type, key("type"))
  VALUE(std::vector<RankInfo>, entries, key("data"))

  // A reply without a type has no lines either.
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text);

  // Puts the player into the list, unless that is empty, and keeps the best hundred in order.
  void Sort();
};
