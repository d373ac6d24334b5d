#pragma once

#include "framework/views/touch_swallow_layer.h"

// The page that bridges a change of scene: a backdrop, the game's title and a tip, over everything and
// deaf to touches. The scene that is being built puts it on top of itself; its main layer closes it on
// entering.
class LoadBridgeLayer : public TouchSwallowLayer {
 public:
  static constexpr int kNewPictures = 0;
  static constexpr int kSamePictures = 1;  // as the page before, so that two in a row look like one

  static LoadBridgeLayer* create(int mode);
  using TouchSwallowLayer::init;
  bool init(int mode);

  static void closeLoadLayer();  // the page of the running scene, if it has one
  void doCloseAction(bool unused);

  // What the latest page shows
  static inline int mRandomBg = 1;    // 1 or 2
  static inline int mRandomTips = 1;  // 1 to 12

 private:
  bool closing_ = false;
};
