/*
 * Draws a picture as up to nine quads, so that its rim keeps its width while the rest stretches.
 * Each way of creation finds a texture and a part of it and hands both to one helper, which gives
 * null when there is no texture. Nothing is worked out ahead: each draw turns the middle into four
 * rim widths, cuts the node's size and the picture by them into three by three fields, and paints
 * those that have an area.
 */
#include "engine/draw/nine_slice.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

NineSlice* createPart(Texture* texture, const Rect& part, const Rect& middle) {
  NineSlice* picture = texture ? createWith<NineSlice>() : nullptr;
  if (!picture) return nullptr;
  picture->setPicture(texture, part);
  picture->setMiddle(middle);
  return picture;
}

// Where the four lines lie that cut one axis into three, in units of the node. The ends keep
// their size, or shrink alike when there is no room for both.
std::array<float, 4> cuts(float size, float first, float last) {
  // Of 100 units, ends of 20 and 30 cut at 0, 20, 70 and 100. Of 40 units, ends of 30 and 50
  // shrink by half: the cuts are 0, 15, 15 and 40, and nothing is left for the middle.
  const float ends = first + last;
  const float shrink = ends > size && ends > 0 ? size / ends : 1;
  return {0, first * shrink, size - last * shrink, size};
}

}  // namespace

NineSlice* NineSlice::create(const std::string& file, const Rect& middle) {
  Texture* texture = TextureCache::get().load(file);
  return texture ? createPart(texture, {0, 0, texture->size().width, texture->size().height}, middle)
                 : nullptr;
}

NineSlice* NineSlice::create(const std::string& file, const Rect& part, const Rect& middle) {
  return createPart(TextureCache::get().load(file), part, middle);
}

NineSlice* NineSlice::createWithFrame(const std::string& frameName, const Rect& middle) {
  const Frame* frame = FrameCache::get().find(frameName);
  return frame ? createPart(frame->texture.get(), frame->rect, middle) : nullptr;
}

void NineSlice::draw(Painter& painter, const Transform& toWorld, float opacity) {
  if (!texture() || part().width <= 0 || part().height <= 0) return;
  const Rect whole = part();
  const Rect inner = middle_.width > 0 && middle_.height > 0
                         ? middle_
                         : Rect{whole.width / 3, whole.height / 3, whole.width / 3, whole.height / 3};
  // The first rim of an axis is held within the picture and the second within what the first
  // leaves. So both together never exceed the picture, and std::clamp never gets a lower bound
  // above its upper one.
  const float left = std::clamp(inner.x, 0.0f, whole.width);
  const float right = std::clamp(whole.width - inner.right(), 0.0f, whole.width - left);
  const float upper = std::clamp(inner.y, 0.0f, whole.height);
  const float lower = std::clamp(whole.height - inner.top(), 0.0f, whole.height - upper);

  const auto x = cuts(size().width, left, right);
  const auto y = cuts(size().height, lower, upper);
  const float u[] = {0, left / whole.width, 1 - right / whole.width, 1};
  // Rows count upwards from the bottom of the node but the picture counts downwards, so v starts
  // at 1.
  const float v[] = {1, 1 - lower / whole.height, upper / whole.height, 0};

  // Turns x into width - x, and y alike; only the places change, the texture shares stay.
  const Transform mirrored{
      mirroredX() ? -1.0f : 1.0f,        0, 0, mirroredY() ? -1.0f : 1.0f, mirroredX() ? size().width : 0.0f,
      mirroredY() ? size().height : 0.0f};
  const Transform place = toWorld * mirrored;
  const Color shown = tinted({}, color(), opacity);
  const auto corner = [&](size_t column, size_t row) {
    return Vertex{place.apply({x[column], y[row]}),
                  {shares().x + u[column] * shares().width, shares().y + v[row] * shares().height},
                  shown};
  };
  if (shader()) painter.pushShader(shader());
  for (size_t row = 0; row < 3; ++row) {
    for (size_t column = 0; column < 3; ++column) {
      // A rim of width 0 or a middle that was squeezed out has no area to paint.
      if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
      painter.quad(texture(),
                   {corner(column, row), corner(column + 1, row), corner(column, row + 1),
                    corner(column + 1, row + 1)},
                   blend());
    }
  }
  if (shader()) painter.popShader();
}

}  // namespace engine
