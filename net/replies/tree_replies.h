#pragma once

#include <array>
#include <string>
#include <vector>

#include "net/model_base.h"

// What the server says about the fruit trees. "optid" is always the player whose tree it is.

// What a friend's help at the tree brought. The report shows rate as a percentage, time as a
// duration and the other two as amounts.
class TreeFriendReportRsp : public ModelBase {
 public:
  FIELDS_OF(TreeFriendReportRsp)
  VALUE(int, result, key("result"))
  VALUE(int, rate, key("rate"))
  VALUE(int, time, key("time"))
  VALUE(int, geta, key("geta"))
  VALUE(int, getb, key("getb"))
  bool parsejson(JsonValue& value) override;
};

// Helping at a friend's tree and visiting it are answered without any content.
class HelpFriendRsp : public ModelBase {
 public:
  bool parsejson(JsonValue&) override { return true; }
};
class VisitTreeRsp : public HelpFriendRsp {};

// One of the seats in the tree house, and the friend who sits there.
class TreeState : public ModelBase {
 public:
  FIELDS_OF(TreeState)
  FIELD(int, pos, Pos, key("pos"))
  FIELD(std::string, id, Id, key("id"))
  FIELD(int, fruit, Fruit, key("fruit"))
  FIELD(int, state, State, key("state"))
  FIELD(int, rate, Rate, key("rate"))
  FIELD(int, time, Time, key("time"))
  FIELD(int, geta, Geta, key("geta"))
  FIELD(int, getb, Getb, key("getb"))
  bool parsejson(JsonValue& value) override;
};

class TreeStateRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;  // sets the seats that the reply names

  std::array<TreeState, 3> seats;
};

class TreeFruitRsp : public ModelBase {
 public:
  FIELDS_OF(TreeFruitRsp)
  FIELD(int, fruit, Fruit, key("fruit"))
  bool parsejson(JsonValue& value) override;
};

// The fruit on a tree.
class FruitInfo : public ModelBase {
 public:
  FIELDS_OF(FruitInfo)
  VALUE(std::string, optid, key("optid"))
  VALUE(int, cangrab, key("cangrab"))  // 1: ripe, so it grows no more
  VALUE(int, max, key("max"))
  VALUE(int, numb, key("numb"))
  VALUE(int, time, key("time"))  // seconds until it is ripe
  VALUE(int, raintime, key("raintime"))
  VALUE(int, speed, key("speed"))  // fruit an hour

  // The values of the growth may stand in an object "info" of their own, and are written there.
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  bool isGrab() const { return cangrab == 1; }
  void setGrab(int value) { cangrab = value; }
  bool add(int n);  // whether the tree is full now; a ripe one takes nothing and says false
};

// Fruit taken from a friend's tree.
class FruitGrabRsp : public ModelBase {
 public:
  FIELDS_OF(FruitGrabRsp)
  VALUE(int, result, key("result"))
  VALUE(int, numb, key("numb"))
  VALUE(int, times, key("times"), 1)
  bool parsejson(JsonValue& value) override;
};

// The harvest (shou) of the own tree.
class FruitShouRsp : public ModelBase {
 public:
  FIELDS_OF(FruitShouRsp)
  VALUE(int, result, key("result"))
  VALUE(int, numb, key("numb"))
  VALUE(FruitInfo, info, unmapped)  // the tree afterwards

  bool parsejson(JsonValue& value) override;
};

class RainRsp : public ModelBase {
 public:
  FIELDS_OF(RainRsp)
  VALUE(int, result, key("result"))
  VALUE(int, time, required("time"))
  VALUE(int, numb, required("numb"))
  bool parsejson(JsonValue& value) override;
};

// When the trees of the friends are ripe.
class TreeTime : public ModelBase {
 public:
  FIELDS_OF(TreeTime)
  VALUE(std::string, id, key("id"))
  VALUE(int, time, key("time"))  // seconds left
  VALUE(int, state, key("state"))
  bool parsejson(JsonValue& value) override;
};

class TreeTimeRsp : public ModelBase {
 public:
  FIELDS_OF(TreeTimeRsp)
  VALUE(std::string, optid, key("optid"))
  VALUE(int, result, key("result"))
  VALUE(std::vector<TreeTime>, entries, required("data"))
  bool parsejson(JsonValue& value) override;

  TreeTime* getItem(const std::string& id);  // null when there is none
  void setItem(const std::string& id, int state, int time);
  void update(float dt);  // counts all times down, to 0
};
