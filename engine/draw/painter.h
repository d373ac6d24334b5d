#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <span>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"

namespace engine {

class Texture;
class Shader;

// One corner of a picture or shape: place in the world, place in the texture, colour with alpha.
struct Vertex {
  Vec2 position;
  Vec2 texture;
  Color color;
};

// A colour as a node shows it: multiplied by the node's own colour and its opacity, 0 to 1.
inline Color tinted(Color color, Color tint, float opacity) {
  const auto mixed = [](int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); };
  return {mixed(color.r, tint.r), mixed(color.g, tint.g), mixed(color.b, tint.b),
          static_cast<uint8_t>(std::lround(static_cast<float>(color.a) * opacity))};
}

enum class Blend : uint8_t { normal, additive };

// Collects what the nodes of a frame draw, in order, and hands it to the GL in as few batches as
// the order allows: neighbours with the same texture, shader and blend are one draw call, and all
// vertices go up once a frame. A steady frame allocates nothing.
//
// Without a GL context there is no painter, and nothing is ever asked to draw.
class Painter {
 public:
  virtual ~Painter() = default;

  // Corners: lower left, lower right, upper left, upper right. A null texture paints plain colour.
  virtual void quad(const Texture* texture, const std::array<Vertex, 4>& corners,
                    Blend blend = Blend::normal) = 0;
  virtual void triangles(const Texture* texture, std::span<const Vertex> vertices,
                         Blend blend = Blend::normal) = 0;

  // Everything until popShader() is drawn with this shader; null is the normal one.
  virtual void pushShader(const Shader* shader) = 0;
  virtual void popShader() = 0;

  // Clipping by a shape: what is drawn between beginClip() and beginClipped() is the shape and
  // does not show; what follows until endClip() shows only inside it, or outside when inverted.
  // Clips nest; picture pixels below the alpha threshold are no part of the shape.
  virtual void beginClip(bool inverted, float alphaThreshold) = 0;
  virtual void beginClipped() = 0;
  virtual void endClip() = 0;
  // Clipping by an upright rectangle in the world; nests too.
  virtual void pushRect(const Rect& world) = 0;
  virtual void popRect() = 0;
};

}  // namespace engine
