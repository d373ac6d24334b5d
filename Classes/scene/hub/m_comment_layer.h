#pragma once

#include "Classes/scene/common/base_dialog.h"

// Asks the player to rate the game.
class MCommentLayer : public BaseDialog {
 public:
  // Whether the question shows; the flag says that the player asked for it. This build has no store page to
  // lead to, so it never does.
  static bool show(bool) { return false; }

  // Null while the server has it off, and for a player who has rated.
  static MCommentLayer* create() { return engine::createWith<MCommentLayer>(); }
  bool init() override;
  void initEvt() override;
};
