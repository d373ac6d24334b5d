#pragma once

#include <cmath>
#include <vector>

#include "engine/draw/painter.h"

namespace engine {

// Notes the boxes of what is drawn, to a hundredth.
class RecordingPainter : public Painter {
 public:
  void quad(const Texture*, const std::array<Vertex, 4>& corners, Blend) override {
    const Vec2 low = corners[0].position, high = corners[3].position;
    const auto round = [](float value) { return std::round(value * 100) / 100; };
    quads.push_back({round(low.x), round(low.y), round(high.x - low.x), round(high.y - low.y)});
  }
  void triangles(const Texture*, std::span<const Vertex>, Blend) override {}
  void pushShader(const Shader*) override {}
  void popShader() override {}
  void beginClip(bool, float) override {}
  void beginClipped() override {}
  void endClip() override {}
  void pushRect(const Rect&) override {}
  void popRect() override {}

  std::vector<Rect> quads;
};

}  // namespace engine
