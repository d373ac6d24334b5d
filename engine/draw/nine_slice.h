#pragma once

#include "engine/draw/sprite.h"

namespace engine {

// A picture that fills any size: its corners keep their size, its edges stretch along one axis
// and only the middle stretches along both.
class NineSlice : public Sprite {
 public:
  // The middle counts in pixels from the upper left corner of the picture, or of the part that is
  // shown; an empty one is the middle third. Null when there is no such picture.
  static NineSlice* create(const std::string& file, const Rect& middle = {});
  static NineSlice* create(const std::string& file, const Rect& part, const Rect& middle);
  static NineSlice* createWithFrame(const std::string& frameName, const Rect& middle = {});

  Rect middle() const { return middle_; }
  void setMiddle(const Rect& middle) { middle_ = middle; }

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  Rect middle_;
};

}  // namespace engine
