#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/draw/font.h"

namespace engine {

// Letters that are parts of one picture.
struct PictureFont {
  struct Letter {
    Glyph glyph;
    float advance = 0;
  };
  std::unordered_map<char32_t, Letter> letters;  // a character without one is skipped
  float lineHeight = 0;

  // A text file with the picture in its first line, beside it, then `character x y w h advance`
  // a line, in pixels from the picture's upper left corner. A missing file has no letters.
  static std::shared_ptr<const PictureFont> fromFile(const std::string& file);
  // See Label::createWithStrip().
  static std::shared_ptr<const PictureFont> fromStrip(const std::string& picture, Size cell, char first,
                                                      int glyphs);
};

}  // namespace engine
