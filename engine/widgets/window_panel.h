#pragma once

#include "engine/widgets/layout.h"
#include "engine/widgets/panel.h"

namespace engine {

// How much of the window's excess over the design a node follows, as shares of width and height. Its
// parent takes the mark off when it has moved the node.
struct WindowHold : Counted {
  Vec2 share;
};

// The root of a screen that fills the window. Screens are laid out for 640 × 1136; in the first step 7
// in which this one is on stage, it moves its marked children once by their share of what the window
// is larger. Until then they stand as in their file, so that code can read and change that.
class WindowPanel : public Panel, private LaidOut {
 public:
  static constexpr Size kDesign{640, 1136};

  static WindowPanel* create() { return createWith<WindowPanel>(); }
  bool init() override;

  void onEnter() override;
  void onExit() override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  void layOut() override;
  bool fitted_ = false;
};

}  // namespace engine
