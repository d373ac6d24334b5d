/*
 * Wraps one sprite, rebuilt whenever the file or the nine-slice middle changes, and fits its size
 * and colour to what the caller passes at each draw.
 */
#include "engine/widgets/look.h"

#include "engine/draw/nine_slice.h"

namespace engine {

bool Look::load(const std::string& file) {
  if (file.empty()) return false;
  Sprite* sprite = middle_ ? NineSlice::create(file, *middle_) : Sprite::create(file);
  if (!sprite) return false;
  sprite_ = sprite;
  file_ = file;
  pictureSize_ = sprite->size();
  return true;
}

void Look::clear() {
  sprite_ = nullptr;
  file_.clear();
  pictureSize_ = {};
}

void Look::setNineSlice(const Rect& middle) {
  middle_ = middle;
  // Without a file this loads nothing, and the middle waits for the next load.
  load(file_);
}

void Look::draw(Painter& painter, const Transform& toWorld, float opacity, const Rect& area, Color color,
                float share) const {
  if (!sprite_ || share <= 0) return;
  const Size size{area.width, area.height};
  if (sprite_->size() != size) sprite_->setSize(size);
  if (sprite_->color() != color) sprite_->setColor(color);
  const Transform place = toWorld * Transform{1, 0, 0, 1, area.x, area.y};
  if (share < 1) {
    sprite_->drawSlice(painter, place, opacity, 0, share);
  } else {
    sprite_->draw(painter, place, opacity);
  }
}

Look& Look::operator=(const Look& other) {
  // Copying onto itself would clear file_ before the load below reads it.
  if (this == &other) return *this;
  clear();
  middle_ = other.middle_;
  load(other.file_);
  return *this;
}

}  // namespace engine
