/*
 * Registers a swallowing listener on entering the stage and drops it on leaving.
 */
#include "framework/views/touch_swallow_layer.h"

void TouchSwallowLayer::onEnter() {
  Layer::onEnter();
  addListener(this, true);
}

void TouchSwallowLayer::onExit() {
  Layer::onExit();
  removeListener();
}
