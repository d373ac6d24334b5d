#include "framework/views/zk_button.h"

bool ZkButton::ccTouchBegan(const engine::Touch& touch) {
  if (!m_touchFlag || !takes(touch)) return false;
  _hilight();
  return true;
}

void ZkButton::ccTouchEnded(const engine::Touch&) {
  if (!isPressed()) return;
  _restore();
  _activate();
}

bool ZkLongClickButton::ccTouchBegan(const engine::Touch& touch) {
  if (!takes(touch)) return false;
  _restore();  // it keeps its normal look while it is held
  _activate();
  return true;
}
