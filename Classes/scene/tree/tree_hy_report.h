#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

// What the friend in one seat of the tree house has brought, and the button that takes the seat away. Its
// opener sets the seat, 0 to 2, and then calls initUI(). No screen opens it at present.
class TreeHyReport : public EvtLayer {
 public:
  static TreeHyReport* create() { return engine::createWith<TreeHyReport>(); }
  void initUI();

  int getPos() const { return pos_; }
  void setPos(int seat) { pos_ = seat; }
  const std::string& getOptid() const { return optid_; }  // who sits there

 private:
  int pos_ = 0;
  std::string optid_;
};
