#pragma once

#include "Classes/scene/modes/customer_base.h"

// The koala that waits at the end of a path level, thinking of its child. Nothing flies to it: its order is
// the number of pages that the child has still to cross.
class CustomerPath : public CustomerBase {
 public:
  static CustomerPath* create(const BaseLevelInfo* level);
  using CustomerBase::init;
  bool init(const BaseLevelInfo* level);

  int getPathCount() const { return pathCount; }
  void setPathCount(int pages) { pathCount = pages; }
  bool isCompleteOrder() const override { return pathCount < 1; }
  void showTargets();  // its thought pops up
  void playWin() override;

 private:
  bool launch(const std::string&, engine::Vec2, engine::Vec2, int) override { return false; }

  engine::Node* targetPanel = nullptr;
  engine::Node* child = nullptr;
  int pathCount = 0;
};
