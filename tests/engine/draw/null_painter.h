#pragma once

#include "engine/draw/painter.h"

namespace engine {

// Draws nothing. Tests override what they want to see.
struct NullPainter : Painter {
  void quad(const Texture*, const std::array<Vertex, 4>&, Blend) override {}
  void triangles(const Texture*, std::span<const Vertex>, Blend) override {}
  void pushShader(const Shader*) override {}
  void popShader() override {}
  void beginClip(bool, float) override {}
  void beginClipped() override {}
  void endClip() override {}
  void pushRect(const Rect&) override {}
  void popRect() override {}
};

}  // namespace engine
