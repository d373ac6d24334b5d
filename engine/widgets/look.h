#pragma once

#include <optional>
#include <string>

#include "engine/draw/sprite.h"

namespace engine {

// The picture that a widget shows in its own box. It is no child of the widget.
class Look {
 public:
  // False, and nothing changes, when there is no such picture.
  bool load(const std::string& file);
  void clear();
  const std::string& file() const { return file_; }
  bool isEmpty() const { return !sprite_; }
  Size pictureSize() const { return pictureSize_; }  // as the file has it

  // The middle of a nine-slice picture, in pixels from its upper left corner; an empty one is the
  // middle third.
  void setNineSlice(const Rect& middle);
  bool isNineSlice() const { return middle_.has_value(); }

  // A share below 1 shows only so much of the picture, from its left edge.
  void draw(Painter& painter, const Transform& toWorld, float opacity, const Rect& area, Color color,
            float share = 1) const;

  // Copies share nothing: each widget bends its own sprite.
  Look() = default;
  Look(const Look& other) { *this = other; }
  Look& operator=(const Look& other);

 private:
  std::string file_;
  std::optional<Rect> middle_;
  Size pictureSize_;
  Held<Sprite> sprite_;
};

}  // namespace engine
