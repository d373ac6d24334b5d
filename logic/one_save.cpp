/*
 * Delays the player's save until the outermost OneSave ends, which clears outermost_ first lest
 * saveplayer() be postponed again.
 */
#include "logic/one_save.h"

#include "logic/logic.h"

OneSave::OneSave(Logic& logic) : logic_(logic) {
  if (!outermost_) outermost_ = this;
}

OneSave::~OneSave() {
  if (outermost_ != this) return;
  outermost_ = nullptr;
  if (owesSave_) logic_.saveplayer();
}

bool OneSave::postpones() {
  if (outermost_) outermost_->owesSave_ = true;
  return outermost_ != nullptr;
}
