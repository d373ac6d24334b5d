#pragma once

#include <string>

#include "framework/views/touch_swallow_layer.h"

// A new medal turns in over a darkened screen, and the player may boast of it. It removes itself when he
// closes it or has shared.
class MedalCeremony : public TouchSwallowLayer {
 public:
  struct Options {
    std::string skeleton;  // its files without their ending
    std::string entrance;  // and its two animations
    std::string loop;
    std::string shareLabel;
    int shareKind = 0;
    float x = 0;  // of the medal, in the window
  };

  static MedalCeremony* create(const Options& options) { return engine::createWith<MedalCeremony>(options); }
  using TouchSwallowLayer::init;
  bool init(const Options& options);
};
