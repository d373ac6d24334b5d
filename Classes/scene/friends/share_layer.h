#pragma once

#include "Classes/scene/common/base_dialog.h"

// Offers to share a won level, and closes once that is done. Logic pays for the first share of a kind.
class ShareLayer : public BaseDialog {
 public:
  // For one of the ShareKinds of a win. Null when sharing is off, the occasion is offered only until its
  // first share and has had it, or no friend was overtaken where the kind says so.
  static ShareLayer* create(int kind, int level, int score) {
    return engine::createWith<ShareLayer>(kind, level, score);
  }
  using BaseDialog::init;
  virtual bool init(int kind, int level, int score);

 private:
  bool fill(int kind, int level, int score);
  bool addRankCards(bool isFirstPlace, int level, int score);
  void share(int kind, const char* type);

  Ui ui_;
};
