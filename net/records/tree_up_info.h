#pragma once

#include "net/model_base.h"

// The wait of two days before the tree may rise to its next level.
class TreeUpInfo : public ModelBase {
 public:
  FIELDS_OF(TreeUpInfo)
  FIELD(int, treeUpTime, TreeUpTime, key("treeuptime"))     // when it ends
  FIELD(int, treeUpLevel, TreeUpLevel, key("treeuplevel"))  // the level at which it began
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("TreeUpInfo::parselocal", text); }

  void reSet();  // starts the wait for the tree as it is now
};
