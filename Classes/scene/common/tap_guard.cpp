/*
 * Asks Logic's touch flag and shuts it in the same call, so ask only once for each tap.
 */
#include "Classes/scene/common/tap_guard.h"

#include "logic/logic.h"

bool passesTapGuard() {
  Logic& logic = *Logic::getInstance();
  if (!logic.getTouch()) return false;
  logic.touchChange();
  return true;
}
