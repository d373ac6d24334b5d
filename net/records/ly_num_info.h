#pragma once

#include <map>
#include <string>

#include "net/model_base.h"

// How many messages the player may still leave on a friend's board today.
class LyNum : public ModelBase {
 public:
  FIELDS_OF(LyNum)
  FIELD(std::string, id, Id, key("id"))
  FIELD(int, num, Num, key("num"))
  FIELD(int, day, Day, key("day"))
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};

class LyNumInfo : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;  // the first record of an id stays
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("LyNumInfo::parselocal", text); }

  bool lyHave(const std::string& friendId) const;
  void lyUse(const std::string& friendId);  // counts one message and saves

  std::map<std::string, LyNum> counts;  // by friend
};
