/*
 * Builds fonts whose letters are rectangles of one texture, cut either by a text list or as equal
 * cells of a strip. In both cases TextureCache loads the picture and cut() turns pixel rectangles
 * into shares of it, for which the line height must be final. A picture that can't be loaded gives
 * a font without letters, not null.
 */
#include "engine/draw/picture_font.h"

#include <algorithm>
#include <sstream>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

// All letters hang from the top of their line, so the baseline is its lower edge.
PictureFont::Letter cut(Texture* texture, const Rect& part, float lineHeight, float advance) {
  const Size whole = texture->size();
  return {
      {texture,
       {part.x / whole.width, part.y / whole.height, part.width / whole.width, part.height / whole.height},
       {0, lineHeight - part.height, part.width, part.height}},
      advance};
}

}  // namespace

std::shared_ptr<const PictureFont> PictureFont::fromFile(const std::string& file) {
  // Weak pointers let a font go with its last user, after which the next call reads the file anew.
  // A font without a picture isn't stored, so a later call tries again.
  static auto* known = new std::unordered_map<std::string, std::weak_ptr<const PictureFont>>;
  if (auto font = (*known)[file].lock()) return font;

  auto font = std::make_shared<PictureFont>();
  std::istringstream lines(files().read(file).value_or(""));
  std::string line;
  std::getline(lines, line);
  if (line.ends_with('\r')) line.pop_back();
  Texture* texture = line.empty() ? nullptr : TextureCache::get().load(folderOf(file) + line);
  if (!texture) {
    log(LogLevel::error, "draw", "no bitmap font: " + file);
    return font;
  }
  struct Row {
    char32_t character;
    Rect part;
    float advance;
  };
  // cut() needs the height of the tallest letter, so the rows wait until the whole list is read.
  // With heights 20 and 30, the lower letter is placed at 30 - 20 = 10.
  std::vector<Row> rows;
  while (std::getline(lines, line)) {
    const std::u32string character = decodeUtf8(line.substr(0, 4)).substr(0, 1);
    const size_t end = line.find(' ', 1);  // the character may itself be a space
    if (character.empty() || end == std::string::npos) continue;
    Row row{character[0], {}, 0};
    std::istringstream numbers(line.substr(end));
    if (!(numbers >> row.part.x >> row.part.y >> row.part.width >> row.part.height >> row.advance)) continue;
    font->lineHeight = std::max(font->lineHeight, row.part.height);
    rows.push_back(row);
  }
  for (const Row& row : rows)
    font->letters[row.character] = cut(texture, row.part, font->lineHeight, row.advance);
  (*known)[file] = font;
  return font;
}

std::shared_ptr<const PictureFont> PictureFont::fromStrip(const std::string& picture, Size cell, char first,
                                                          int glyphs) {
  auto font = std::make_shared<PictureFont>();
  Texture* texture = TextureCache::get().load(picture);
  if (!texture) return font;
  const Size whole = texture->size();
  // 160 pixels for 10 glyphs give cells of 16. A given width is kept, and the number of cells then
  // follows from the picture, not from glyphs.
  if (cell.width <= 0 && glyphs > 0) cell.width = whole.width / static_cast<float>(glyphs);
  if (cell.height <= 0) cell.height = whole.height;
  if (cell.width <= 0) return font;
  font->lineHeight = cell.height;
  // A little slack, for widths that are no whole share of the picture.
  const int cells = static_cast<int>(whole.width / cell.width + 0.01f);
  const auto start = static_cast<unsigned char>(first);
  // Stops at the end of ASCII: from '0', which is 48, at most 80 letters are made.
  for (int i = 0; i < cells && start + i < 0x80; ++i) {
    font->letters[static_cast<char32_t>(start + i)] = cut(
        texture, {static_cast<float>(i) * cell.width, 0, cell.width, cell.height}, cell.height, cell.width);
  }
  return font;
}

}  // namespace engine
