#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/geometry.h"
#include "engine/draw/texture.h"

namespace engine {

// What a label needs to know of its letters. Sizes are the font's own; y counts up from the
// baseline.
struct Glyph {
  Held<Texture> picture;  // null when there is nothing to see
  Rect part;              // of the picture, as shares from its upper left corner
  Rect place;             // from the pen on the baseline
};

// The letters of one font file. Glyphs are drawn once for each size and kept as small textures.
class Font {
 public:
  // By name or path. Whatever cannot be opened is the game's own font, "fonts/default.ttf". Letters
  // that a font lacks come from that one, then from "fonts/chinese.otf", then from the system's.
  static Font& named(const std::string& name);

  ~Font();
  int advance(char32_t character, int size);
  int lineHeight(int size);
  int ascent(int size);
  // Only valid until the next call. An outline makes the letter that much fatter all around.
  const Glyph& glyph(char32_t character, int size, int outline);
  const Glyph& shadow(char32_t character, int size, int outline);  // the same, blurred

 private:
  struct File;
  explicit Font(std::unique_ptr<File> file);
  static std::unique_ptr<File> openFile(const std::string& path);
  static std::unique_ptr<File> openSystemFile();
  static Font* ofFile(const std::string& path);
  static Font& ofSystem();
  Font& providerOf(char32_t character);
  bool provides(char32_t character) const;
  const Glyph& kept(char32_t character, int size, int outline, bool blurred);
  Glyph render(char32_t character, int size, int outline, bool blurred);

  std::unique_ptr<File> file_;  // null when there is no font at all
  std::unordered_map<uint64_t, int> advances_;
  std::unordered_map<uint64_t, Glyph> glyphs_;
};

}  // namespace engine
