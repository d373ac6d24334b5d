/*
 * Draws a rectangle of a texture as one quad. The create functions that are given a picture and
 * the picture setters lead to setPicture(texture, part), where setPart() derives the shares and
 * the size. drawSlice() reads that state to compute four vertices, and draw() is its case for the
 * full width. A sprite without a texture draws nothing.
 */
#include "engine/draw/sprite.h"

#include <utility>

namespace engine {

Sprite* Sprite::create() { return createWith<Sprite>(); }

Sprite* Sprite::create(const std::string& file) { return create(TextureCache::get().load(file)); }

Sprite* Sprite::create(const std::string& file, const Rect& part) {
  return create(TextureCache::get().load(file), part);
}

Sprite* Sprite::create(Texture* texture) {
  return texture ? create(texture, {0, 0, texture->size().width, texture->size().height}) : nullptr;
}

Sprite* Sprite::create(Texture* texture, const Rect& part) {
  Sprite* sprite = texture ? create() : nullptr;
  if (sprite) sprite->setPicture(texture, part);
  return sprite;
}

Sprite* Sprite::createWithFrame(const std::string& frameName) {
  const Frame* frame = FrameCache::get().find(frameName);
  return frame ? create(frame->texture.get(), frame->rect) : nullptr;
}

bool Sprite::init() {
  setAnchor({0.5f, 0.5f});
  return Node::init();
}

bool Sprite::initWithFile(const std::string& file) { return Sprite::init() && setPicture(file); }

bool Sprite::setPicture(const std::string& file) {
  Texture* texture = TextureCache::get().load(file);
  if (texture) setPicture(texture);
  return texture != nullptr;
}

bool Sprite::setFrame(const std::string& frameName) {
  const Frame* frame = FrameCache::get().find(frameName);
  if (frame) setPicture(frame->texture.get(), frame->rect);
  return frame != nullptr;
}

void Sprite::setPicture(Texture* texture) {
  const Size size = texture ? texture->size() : Size{};
  setPicture(texture, {0, 0, size.width, size.height});
}

void Sprite::setPicture(Texture* texture, const Rect& part) {
  // The texture must be set first, since setPart() divides by its size.
  texture_ = texture;
  setPart(part);
}

void Sprite::setPart(const Rect& part) {
  part_ = part;
  const Size whole = texture_ ? texture_->size() : Size{};
  // The part {64, 0, 32, 32} of a 128 x 64 picture becomes {0.5, 0, 0.25, 0.5}. Without a texture
  // there is nothing to divide by, and the shares stand for the whole.
  shares_ = whole.width > 0 ? Rect{part.x / whole.width, part.y / whole.height, part.width / whole.width,
                                   part.height / whole.height}
                            : Rect{0, 0, 1, 1};
  setSize({part.width, part.height});
}

void Sprite::setSize(Size size) {
  // setPart() comes through here too, so a new picture or part also drops corners that were set
  // for the old one.
  bent_ = false;
  Node::setSize(size);
}

Sprite::Corners Sprite::corners() const {
  if (bent_) return corners_;
  const auto [width, height] = size();
  return {Vec2{0, height}, {0, 0}, {width, height}, {width, 0}};
}

void Sprite::setCorners(const Corners& corners) {
  corners_ = corners;
  bent_ = true;
}

void Sprite::draw(Painter& painter, const Transform& toWorld, float opacity) {
  drawSlice(painter, toWorld, opacity, 0, 1);
}

void Sprite::drawSlice(Painter& painter, const Transform& toWorld, float opacity, float from,
                       float to) const {
  if (!texture_) return;
  const auto [upperLeft, lowerLeft, upperRight, lowerRight] = corners();
  float left = shares_.x, right = shares_.right(), upper = shares_.y, lower = shares_.top();
  // Places in the picture are swapped, not the corners, so a slice stays where it is: mirrored,
  // the slice from 0 to 0.25 covers the left quarter and shows the right quarter of the part.
  if (mirrorX_) std::swap(left, right);
  if (mirrorY_) std::swap(upper, lower);
  const Color shown = tinted({}, color(), opacity);
  // Interpolates along the lower or upper edge, place and picture alike. Share 0.25 of an edge
  // from {0, 0} to {100, 0} gives x 25, before toWorld is applied.
  const auto corner = [&](Vec2 first, Vec2 last, float share, float v) {
    return Vertex{
        toWorld.apply(first * (1 - share) + last * share), {left * (1 - share) + right * share, v}, shown};
  };
  if (shader_) painter.pushShader(shader_.get());
  painter.quad(texture_.get(),
               {corner(lowerLeft, lowerRight, from, lower), corner(lowerLeft, lowerRight, to, lower),
                corner(upperLeft, upperRight, from, upper), corner(upperLeft, upperRight, to, upper)},
               blend());
  if (shader_) painter.popShader();
}

}  // namespace engine
