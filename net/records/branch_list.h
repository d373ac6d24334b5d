#pragma once

#include <map>
#include <string>

#include "net/model_base.h"

// A branch of the own tree. As text its first three fields, packed; the others start anew.
class Branch : public engine::Counted, public Serialization {
 public:
  static constexpr size_t kTextSize = 12;

  FIELDS_OF(Branch)
  FIELD(int, lv, Lv, unmapped)  // the tree's level that brought it
  FIELD(int, isOpen, IsOpen, unmapped)
  FIELD(int, lastTime, LastTime, unmapped)
  FIELD(int, totalTime, TotalTime, unmapped)
  FIELD(int, outgold, outgold, unmapped)

  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;
};

// All branches, by level. As local text: the branches' texts one after the other.
class BranchList : public Serialization {
 public:
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;

  // Told the tree's level at the start, and each new one. No branch grows by it at present.
  void init(int) {}
  void addbranch(int) {}

  std::map<int, engine::Held<Branch>> branches;
};
