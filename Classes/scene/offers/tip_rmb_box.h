#pragma once

#include "Classes/scene/common/base_dialog.h"

// Asks before a purchase for real money (ren min bi). Nothing in the game opens it.
class TipRmbBox : public BaseDialog {
 public:
  using Answer = std::function<void(bool confirmed)>;

  // The id is that of a diamond pack, or with a kind above 0 that of a booster. The answer may be empty.
  static TipRmbBox* create(int id, int kind, Answer answer) {
    return engine::createWith<TipRmbBox>(id, kind, std::move(answer));
  }
  bool init(int id, int kind, Answer answer);
};
