#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/model_base.h"

// What the system itself puts into the mail box ("xt", xi tong).

// A picture that may lead somewhere.
class XtPostInfo : public ModelBase {
 public:
  FIELDS_OF(XtPostInfo)
  FIELD(std::string, picUrl, PicUrl, key("picurl"))
  FIELD(int, tType, tType, key("type"), 1)
  FIELD(std::string, toUrl, ToUrl, key("tourl"))
  FIELD(int, state, State, unmapped)  // 0 until the player has seen it
  FIELD(int, id, Id, unmapped)        // of its own for each one that was read since the start

  bool parsejson(JsonValue& value) override;
  std::string getUrlName() const;  // the picture's file name
};

// A text with a reward.
class XtPostReward : public ModelBase {
 public:
  FIELDS_OF(XtPostReward)
  FIELD(std::string, picUrl, PicUrl, key("picurl"))
  FIELD(int, tType, tType, key("type"), 1)
  FIELD(int, state, State, unmapped)  // 0 until the reward is collected
  FIELD(std::string, id, Id, key("id"))
  FIELD(std::string, title, Title, key("title"))
  FIELD(std::string, comMent, ComMent, key("comment"))
  VALUE(std::vector<int>, rewardIds, key("rewardid"))  // items
  VALUE(std::vector<int>, rewardCounts, key("rewardnum"))
  bool parsejson(JsonValue& value) override;

  std::string getUrlName() const;
};

class XtPost : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  engine::Held<XtPostReward> getRewardById(const std::string& id) const;  // null when there is none

  std::vector<engine::Held<XtPostInfo>> infos;
  std::vector<engine::Held<XtPostReward>> rewards;
  int result = 0;  // anything else comes without posts
};

// A reward that the game grants by itself, as after an event. The mail box lists it like a post.
class XtReward {
 public:
  FIELDS_OF(XtReward)
  FIELD(int, id, Id, unmapped)
  FIELD(int, level, Level, unmapped)
  FIELD(int, state, State, unmapped)  // 0 until it is collected
  VALUE(int, value, unmapped)         // the rank or total that it is for

  std::map<int, int> rewards;  // item and count

  friend bool operator==(const XtReward& a, const XtReward& b) { return a.id == b.id && a.level == b.level; }
};
