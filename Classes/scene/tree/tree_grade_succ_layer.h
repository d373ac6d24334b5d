#pragma once

#include "Classes/scene/common/base_dialog.h"

// Celebrates the level that the tree has just reached, tells what that brings, and offers fruit for a video.
class TreeGradeSuccLayer : public BaseDialog {
 public:
  // Null when the table lacks this tree level or the one before.
  static TreeGradeSuccLayer* create() { return engine::createWith<TreeGradeSuccLayer>(); }
  bool init() override;

 private:
  void decorate(const Ui& ui);
  void watchVideo();
  void finish();
};
