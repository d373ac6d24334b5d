#pragma once

#include <map>
#include <string>

#include "net/model_base.h"

// Which stages of the tree's map have paid their star reward: state 1. As text "stage#state,".
class StageReward : public ModelBase {
 public:
  bool encode(std::string& text) override;  // appends; false when there is nothing to write
  bool parse(const std::string& text) override;

  int isGet(int stage) const;
  void set(int stage, int state) { states[stage] = state; }

  std::map<int, int> states;
};
