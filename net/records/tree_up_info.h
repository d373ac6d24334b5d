#pragma once

#include "net/model_base.h"

// The wait of two days before the tree may rise to its next level.
class TreeUpInfo : public ModelBase {
 public:
  FIELDS_OF(TreeUpInfo)
  FIELD(int, treeUpTime, TreeUpTime, key("treeuptime"))     // when it ends
  FIELD(int, treeUpLevel, TreeUpLevel, key("treeuplevel"))  // the level at which it began
  READS_ITS_FIELDS
  WRITES_ITS_FIELDS
  bool parselocal(const std::string& text) { return parseAs("TreeUpInfo::parselocal", text); }

  void reSet();  // starts the wait for the tree as it is now
};
