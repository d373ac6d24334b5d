/*
 * Opens fonts, finds for each letter a font that has it, and renders letters into small white
 * textures. Fonts are kept by path in a map that is never emptied, so references to them stay
 * valid. A glyph request looks in the asking font's cache first; on a miss, providerOf picks the
 * font and render draws the letter, trims it to its visible pixels and measures it from the pen.
 * When no font file opens at all, texts still get advances and line heights, but no pictures.
 */
#include "engine/draw/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <optional>

#include "engine/base/log.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

// Looked for in the game's own files, so that a phone shows the same letters as a desktop.
constexpr const char* kOwnFonts[] = {"fonts/default.ttf", "fonts/chinese.otf"};
constexpr const char* kSystemFonts[] = {
    "/usr/share/fonts/truetype/wqy/wqy-zenhei.ttc",
    "/system/fonts/NotoSansCJK-Regular.ttc",
    "/system/fonts/NotoSansSC-Regular.otf",
    "/system/fonts/DroidSansFallback.ttf",
};

// So many pictures of letters are kept in all; then the collection starts anew.
constexpr int kMostGlyphs = 4096;
// Counts over all fonts together, letters without a picture included.
int keptGlyphs = 0;

// Keyed by path; the system's font stands under "".
std::unordered_map<std::string, Font*>& fonts() {
  static auto* map = new std::unordered_map<std::string, Font*>;
  return *map;
}

// Packs the character into the upper 32 bits, the blur flag into bit 31, the size from bit 8 on
// and the outline into the lowest 8. The outline must therefore stay below 256, or it would run
// into the size. 'A' (65) at size 20 with outline 2 has 20 * 256 + 2 = 5122 in its lower half.
uint64_t keyOf(char32_t character, int size, int outline = 0, bool blurred = false) {
  return uint64_t{character} << 32 | uint64_t{blurred} << 31 | static_cast<uint64_t>(size) << 8 |
         static_cast<uint64_t>(outline);
}

// So far a shadow reaches beyond its letter, and this is what its pixels take from their neighbours.
constexpr int kBlur = 2;
// They add up to 16, and to 256 over both directions, by which blurredAt divides: a fully covered
// area keeps its alpha.
constexpr unsigned kBlurWeights[2 * kBlur + 1] = {1, 4, 6, 4, 1};

}  // namespace

struct Font::File {
  std::string bytes;  // of a font from files(): read as long as the font is open
  TTF_Font* font = nullptr;
  int size = 0;
  int outline = 0;

  ~File() {
    if (font) TTF_CloseFont(font);
  }
  bool open(SDL_RWops* stream) {
    if (!stream || (!TTF_WasInit() && TTF_Init() != 0)) return false;
    // The 1 makes the library close the stream. The size is just a start; at() sets the one that
    // is needed.
    font = TTF_OpenFontRW(stream, 1, size = 16);
    if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
    return font != nullptr;
  }
  // Size and outline are settings of the open font and last until changed. Both are compared with
  // the last ones, since one font serves labels of many sizes.
  TTF_Font* at(int wantedSize, int wantedOutline = 0) {
    if (size != wantedSize) TTF_SetFontSize(font, size = wantedSize);
    if (outline != wantedOutline) TTF_SetFontOutline(font, outline = wantedOutline);
    return font;
  }
};

std::unique_ptr<Font::File> Font::openFile(const std::string& path) {
  auto bytes = files().read(path);
  if (!bytes) return nullptr;
  auto file = std::make_unique<File>();
  file->bytes = std::move(*bytes);
  // The stream reads from this memory without copying it, so the bytes must already lie in the
  // File that outlives the font.
  SDL_RWops* stream = SDL_RWFromConstMem(file->bytes.data(), static_cast<int>(file->bytes.size()));
  return file->open(stream) ? std::move(file) : nullptr;
}

std::unique_ptr<Font::File> Font::openSystemFile() {
  for (const char* path : kSystemFonts) {  // read bit by bit: they are large
    auto file = std::make_unique<File>();
    if (file->open(SDL_RWFromFile(path, "rb"))) return file;
  }
  log(LogLevel::error, "draw", "no font: texts stay invisible");
  return nullptr;
}

Font& Font::ofSystem() {
  Font*& font = fonts()[""];
  // Unlike a missing file in ofFile, a failure is remembered here: the Font then has no file, and
  // the search isn't repeated.
  if (!font) font = new Font(openSystemFile());
  return *font;
}

Font* Font::ofFile(const std::string& path) {
  if (const auto known = fonts().find(path); known != fonts().end()) return known->second;
  auto file = openFile(path);
  if (!file) return nullptr;  // not remembered: the file may arrive later
  return fonts()[path] = new Font(std::move(file));
}

Font& Font::named(const std::string& name) {
  const bool isFile = name.ends_with(".ttf") || name.ends_with(".otf") || name.ends_with(".ttc");
  Font* font = isFile ? ofFile(name) : nullptr;
  if (!font) font = ofFile(kOwnFonts[0]);
  return font ? *font : ofSystem();
}

// The system's font is the last resort and is returned even if it lacks the letter too, so callers
// always get a font.
Font& Font::providerOf(char32_t character) {
  if (provides(character)) return *this;
  for (const char* path : kOwnFonts) {
    if (Font* font = ofFile(path); font && font->provides(character)) return *font;
  }
  return ofSystem();
}

Font::Font(std::unique_ptr<File> file) : file_(std::move(file)) {}
Font::~Font() = default;

bool Font::provides(char32_t character) const {
  return file_ && TTF_GlyphIsProvided32(file_->font, character);
}

int Font::advance(char32_t character, int size) {
  // Half the size is put in first and stays as the advance when there is no font file to ask.
  const auto [known, isNew] = advances_.try_emplace(keyOf(character, size), size / 2);
  if (!isNew) return known->second;
  if (File* file = providerOf(character).file_.get()) {
    TTF_GlyphMetrics32(file->at(size), character, nullptr, nullptr, nullptr, nullptr, &known->second);
  }
  return known->second;
}

int Font::lineHeight(int size) { return file_ ? TTF_FontLineSkip(file_->at(size)) : size; }
int Font::ascent(int size) { return file_ ? TTF_FontAscent(file_->at(size)) : size; }

const Glyph& Font::glyph(char32_t character, int size, int outline) {
  return kept(character, size, outline, false);
}

const Glyph& Font::shadow(char32_t character, int size, int outline) {
  return kept(character, size, outline, true);
}

const Glyph& Font::kept(char32_t character, int size, int outline, bool blurred) {
  const uint64_t key = keyOf(character, size, outline, blurred);
  const auto known = glyphs_.find(key);
  if (known != glyphs_.end()) return known->second;
  // Empties the caches of all fonts, this one included, which is one reason why a returned
  // reference doesn't outlast the next call. The count restarts at 1 for the glyph about to be
  // added.
  if (++keptGlyphs > kMostGlyphs) {
    keptGlyphs = 1;
    for (const auto& [name, font] : fonts()) font->glyphs_.clear();
  }
  // Kept with the asking font, not with the provider, so the next lookup needs no search for one.
  return glyphs_[key] = providerOf(character).render(character, size, outline, blurred);
}

Glyph Font::render(char32_t character, int size, int outline, bool blurred) {
  if (!file_) return {};
  int left = 0, top = 0;
  // Measured without the outline, and the ascent right after it in the same state; the rendering
  // below switches the outline on.
  TTF_GlyphMetrics32(file_->at(size), character, &left, nullptr, nullptr, &top, nullptr);
  const int rise = TTF_FontAscent(file_->font);
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
      TTF_RenderGlyph32_Blended(file_->at(size, outline), character, {255, 255, 255, 255}), SDL_FreeSurface);
  if (!drawn || drawn->format->BytesPerPixel != 4) return {};

  // The pen's place in the drawn picture, which is as high as a line and begins at the pen or,
  // when the letter reaches further, at its edge.
  const int penX = std::max(0, -left) + outline;
  // With an ascent of 18, a letter top of 20 and an outline of 2, the baseline lies 18 + 2 + 2 =
  // 22 rows down.
  const int baseline = rise + std::max(0, top - rise) + outline;

  const auto alphaAt = [&](int x, int y) {
    const auto* row =
        static_cast<const unsigned char*>(drawn->pixels) + static_cast<ptrdiff_t>(y) * drawn->pitch;
    return reinterpret_cast<const uint32_t*>(row)[x] >> drawn->format->Ashift & 0xff;
  };
  // The box starts inside out, so a letter without visible pixels leaves x0 >= x1. x1 and y1 are
  // one past the last pixel.
  int x0 = drawn->w, y0 = drawn->h, x1 = 0, y1 = 0;
  for (int y = 0; y < drawn->h; ++y) {
    for (int x = 0; x < drawn->w; ++x) {
      if (alphaAt(x, y) == 0) continue;
      x0 = std::min(x0, x);
      x1 = std::max(x1, x + 1);
      y0 = std::min(y0, y);
      y1 = std::max(y1, y + 1);
    }
  }
  if (x0 >= x1) return {};

  const auto blurredAt = [&](int x, int y) {
    unsigned sum = 0;
    // Neighbours outside the drawn picture are skipped and so count as transparent.
    for (int row = std::max(y - kBlur, 0); row <= std::min(y + kBlur, drawn->h - 1); ++row) {
      for (int column = std::max(x - kBlur, 0); column <= std::min(x + kBlur, drawn->w - 1); ++column) {
        sum += alphaAt(column, row) * kBlurWeights[row - y + kBlur] * kBlurWeights[column - x + kBlur];
      }
    }
    return sum / 256;
  };
  if (blurred) {
    // From here on the box may reach beyond the drawn picture, which blurredAt allows for but
    // alphaAt alone does not.
    x0 -= kBlur;
    y0 -= kBlur;
    x1 += kBlur;
    y1 += kBlur;
  }

  std::string pixels;
  pixels.reserve(static_cast<size_t>((x1 - x0) * (y1 - y0)) * 4);
  for (int y = y0; y < y1; ++y) {
    for (int x = x0; x < x1; ++x) {
      // The shape is in the alpha alone; white lets the letter take on whatever colour it is
      // multiplied with.
      pixels.append(3, '\xff');
      pixels.push_back(static_cast<char>(blurred ? blurredAt(x, y) : alphaAt(x, y)));
    }
  }
  // Rows count down but place counts up: with the baseline at 22 and y1 at 25, the letter reaches
  // 3 below the baseline.
  const Rect place{static_cast<float>(x0 - penX), static_cast<float>(baseline - y1),
                   static_cast<float>(x1 - x0), static_cast<float>(y1 - y0)};
  return {Texture::fromPixels(x1 - x0, y1 - y0, std::move(pixels)), {0, 0, 1, 1}, place};
}

}  // namespace engine
