/*
 * Draws a layer as one untextured quad in its own colour. The init overloads build on each other
 * and stop at the first that fails.
 */
#include "engine/draw/color_layer.h"

#include "engine/draw/painter.h"

namespace engine {

ColorLayer* ColorLayer::create() { return createWith<ColorLayer>(); }
ColorLayer* ColorLayer::create(Color color) { return createWith<ColorLayer>(color); }
ColorLayer* ColorLayer::create(Color color, Size size) { return createWith<ColorLayer>(color, size); }

// Named with its class, since the overload that takes a colour is meant.
bool ColorLayer::init() { return ColorLayer::init({0, 0, 0, 0}); }

bool ColorLayer::init(Color color) {
  if (!Layer::init()) return false;
  setColor({color.r, color.g, color.b});
  setOpacity(color.a);
  return true;
}

bool ColorLayer::init(Color color, Size size) {
  if (!ColorLayer::init(color)) return false;
  setSize(size);
  return true;
}

void ColorLayer::draw(Painter& painter, const Transform& toWorld, float opacity) {
  const auto [width, height] = size();
  const Color shown = tinted({}, color(), opacity);
  // The corners go lower left, lower right, upper left, upper right: the painter makes its two
  // triangles from 0, 1, 2 and 2, 1, 3.
  painter.quad(nullptr, {Vertex{toWorld.apply({0, 0}), {}, shown},
                         {toWorld.apply({width, 0}), {}, shown},
                         {toWorld.apply({0, height}), {}, shown},
                         {toWorld.apply({width, height}), {}, shown}});
}

}  // namespace engine
