#pragma once

#include <vector>

#include "Classes/scene/common/evt_layer.h"

// Lets what a purchase has brought fly to where such goods are kept, one after the other. It grants nothing,
// takes no touches, and stays in its parent, empty, until that goes.
class RechargeSuccTip : public EvtLayer {
 public:
  static constexpr int kToBag = 2;
  static constexpr int kStraight = 12;

  static RechargeSuccTip* create() { return engine::createWith<RechargeSuccTip>(); }
  // What its callers do: from the middle of the window, above all else on the parent.
  static void show(engine::Node& parent, const std::vector<int>& ids, const std::vector<int>& counts,
                   int mode, float delay = 0);

  // The arguments are those of EvtLayer::get_anim(); modes 13 and 14 also fly straight to the point "to".
  // The list ends at the first item that can't be shown.
  virtual void get_anim(const std::vector<int>& ids, const std::vector<int>& counts, engine::Vec2 from,
                        int mode, float delay, float stay, bool noBag, int curve, engine::Vec2 to);
};
