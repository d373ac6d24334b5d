#pragma once

#include "engine/input/layer.h"

namespace engine {

// A layer filled with its colour. It only draws: touches pass unless a subclass takes them.
class ColorLayer : public Layer {
 public:
  static ColorLayer* create();  // black, opacity 0
  // The colour's alpha becomes the opacity; without a size it covers the window.
  static ColorLayer* create(Color color);
  static ColorLayer* create(Color color, Size size);

  bool init() override;
  bool init(Color color);
  bool init(Color color, Size size);

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;
};

}  // namespace engine
