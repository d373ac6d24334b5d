#pragma once

#include <cmath>
#include <vector>

#include "tests/engine/draw/null_painter.h"

namespace engine {

// Notes the boxes of what is drawn, to a hundredth.
class RecordingPainter : public NullPainter {
 public:
  void quad(const Texture*, const std::array<Vertex, 4>& corners, Blend) override {
    const Vec2 low = corners[0].position, high = corners[3].position;
    const auto round = [](float value) { return std::round(value * 100) / 100; };
    quads.push_back({round(low.x), round(low.y), round(high.x - low.x), round(high.y - low.y)});
  }

  std::vector<Rect> quads;
};

}  // namespace engine
