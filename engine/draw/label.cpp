#include "engine/draw/label.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/utf8.h"
#include "engine/draw/font.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture_font.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr int kLargestFont = 512;

int fontPixels(float size) {
  return static_cast<int>(std::lround(std::clamp(size, 1.0f, float{kLargestFont})));
}

// Between which characters a line may end: behind a space, and around every wide character.
bool mayBreakBetween(char32_t before, char32_t after) {
  constexpr char32_t kFirstWide = 0x2e80;
  return before == ' ' || before >= kFirstWide || after >= kFirstWide;
}

float shareOf(Align align) { return align == Align::start ? 0 : align == Align::center ? 0.5f : 1; }

}  // namespace

struct Label::Data {
  std::string text;
  std::string fontName;
  Font* font = &Font::named("");
  float fontSize = 24;
  std::shared_ptr<const PictureFont> pictures;  // in place of the font
  Color color;
  Color outlineColor;
  int outline = 0;
  Size box;
  Align horizontal = Align::start;
  Align vertical = Align::start;

  struct Letter {
    char32_t character;
    Vec2 pen;  // on the baseline, from the node's lower left corner
  };
  struct Line {
    size_t begin, end;  // of the characters
    float width;
  };
  std::vector<Letter> letters;
  int lines = 1;

  // Below 0 for a character without a letter, which is skipped.
  float advance(char32_t character) const {
    if (!pictures) return static_cast<float>(font->advance(character, fontPixels(fontSize)));
    const auto letter = pictures->letters.find(character);
    return letter == pictures->letters.end() ? -1 : letter->second.advance;
  }

  std::vector<Line> breakLines(const std::u32string& characters, const std::vector<float>& advances) const;
  Size layOut();
};

std::vector<Label::Data::Line> Label::Data::breakLines(const std::u32string& characters,
                                                       const std::vector<float>& advances) const {
  std::vector<Line> broken;
  const auto close = [&](size_t begin, size_t end) {
    float width = 0;
    for (size_t i = begin; i < end; ++i) width += advances[i];
    broken.push_back({begin, end, width});
  };
  size_t begin = 0, lastBreak = 0;
  float width = 0;
  for (size_t i = 0; i < characters.size(); ++i) {
    if (characters[i] == '\n') {
      close(begin, i);
      begin = lastBreak = i + 1;
      width = 0;
      continue;
    }
    if (i > begin && mayBreakBetween(characters[i - 1], characters[i])) lastBreak = i;
    width += advances[i];
    if (box.width <= 0 || width <= box.width || i == begin || characters[i] == ' ') continue;
    if (lastBreak == begin) lastBreak = i;  // a word that is longer than a line
    size_t end = lastBreak;
    while (end > begin && characters[end - 1] == ' ') --end;
    close(begin, end);
    begin = i = lastBreak;
    width = advances[i];
  }
  close(begin, characters.size());
  return broken;
}

// Gives the size of the label.
Size Label::Data::layOut() {
  std::u32string characters;
  std::vector<float> advances;
  for (const char32_t character : decodeUtf8(text)) {
    if (character == '\r') continue;
    const float width = character == '\n' ? 0 : advance(character);
    if (width < 0) continue;
    characters.push_back(character);
    advances.push_back(width);
  }
  const std::vector<Line> broken = breakLines(characters, advances);
  lines = static_cast<int>(broken.size());

  const int pixels = fontPixels(fontSize);
  const float lineHeight = pictures ? pictures->lineHeight : static_cast<float>(font->lineHeight(pixels));
  const float ascent = pictures ? lineHeight : static_cast<float>(font->ascent(pixels));
  Size content{0, lineHeight * static_cast<float>(lines)};
  for (const Line& line : broken) content.width = std::max(content.width, line.width);
  const Size size{box.width > 0 ? box.width : content.width, box.height > 0 ? box.height : content.height};

  letters.clear();
  float baseline = std::round(size.height - (size.height - content.height) * shareOf(vertical)) - ascent;
  for (const Line& line : broken) {
    float x = std::round((size.width - line.width) * shareOf(horizontal));
    for (size_t i = line.begin; i < line.end; ++i) {
      letters.push_back({characters[i], {x, baseline}});
      x += advances[i];
    }
    baseline -= lineHeight;
  }
  return size;
}

Label* Label::create(const std::string& text, const std::string& font, float fontSize) {
  Label* label = createWith<Label>();
  label->data_->text = text;
  label->data_->fontSize = fontSize;
  label->setFont(font);
  return label;
}

Label* Label::createWithBitmapFont(const std::string& file, const std::string& text) {
  Label* label = createWith<Label>();
  label->data_->fontName = file;
  label->data_->pictures = PictureFont::fromFile(file);
  label->data_->text = text;
  label->setSize(label->data_->layOut());
  return label;
}

Label* Label::createWithStrip(const std::string& text, const std::string& picture, Size cell, char first,
                              int glyphs) {
  Label* label = createWith<Label>();
  label->data_->text = text;
  label->setStrip(picture, cell, first, glyphs);
  return label;
}

Label::Label() : data_(std::make_unique<Data>()) { setAnchor({0.5f, 0.5f}); }
Label::~Label() = default;

const std::string& Label::text() const { return data_->text; }

void Label::setText(const std::string& text) {
  if (text == data_->text) return;
  data_->text = text;
  setSize(data_->layOut());
}

void Label::setFont(const std::string& font) {
  data_->fontName = font;
  data_->font = &Font::named(font);
  data_->pictures = nullptr;
  setSize(data_->layOut());
}

std::string Label::font() const { return data_->fontName; }

void Label::setFontSize(float size) {
  data_->fontSize = size;
  setSize(data_->layOut());
}

float Label::fontSize() const { return data_->fontSize; }

void Label::setStrip(const std::string& picture, Size cell, char first, int glyphs) {
  data_->pictures = PictureFont::fromStrip(picture, cell, first, glyphs);
  setSize(data_->layOut());
}

void Label::setTextColor(Color color) { data_->color = color; }
Color Label::textColor() const { return data_->color; }

void Label::setOutline(Color color, int width) {
  data_->outlineColor = color;
  data_->outline = std::clamp(width, 0, 32);
}

void Label::setBox(Size box) {
  data_->box = box;
  setSize(data_->layOut());
}

Size Label::box() const { return data_->box; }

void Label::setAlignment(Align horizontal, Align vertical) {
  data_->horizontal = horizontal;
  data_->vertical = vertical;
  setSize(data_->layOut());
}

int Label::lineCount() const { return data_->lines; }

void Label::draw(Painter& painter, const Transform& toWorld, float opacity) {
  const Data& data = *data_;
  // scale: design units of one pixel of the glyph
  Transform place = toWorld;
  const auto drawLetter = [&](const Data::Letter& letter, const Glyph& glyph, float scale, Color shown) {
    if (!glyph.picture) return;
    const Rect box{letter.pen.x + glyph.place.x * scale, letter.pen.y + glyph.place.y * scale,
                   glyph.place.width * scale, glyph.place.height * scale};
    const Rect& part = glyph.part;
    painter.quad(glyph.picture.get(),
                 {Vertex{place.apply({box.x, box.y}), {part.x, part.top()}, shown},
                  {place.apply({box.right(), box.y}), {part.right(), part.top()}, shown},
                  {place.apply({box.x, box.top()}), {part.x, part.y}, shown},
                  {place.apply({box.right(), box.top()}), {part.right(), part.y}, shown}});
  };

  if (data.pictures) {
    const Color shown = tinted(data.color, color(), opacity);
    for (const auto& letter : data.letters) {
      const auto found = data.pictures->letters.find(letter.character);
      if (found != data.pictures->letters.end()) drawLetter(letter, found->second.glyph, 1, shown);
    }
    return;
  }

  // Letters are drawn in the pixels of the screen, so that they are sharp on every phone.
  const Stage& stage = Stage::get();
  const float density = std::max(stage.frameSize().width / stage.windowSize().width,
                                 stage.frameSize().height / stage.windowSize().height);
  if (Transform{1, 0, 0, 1, place.tx, place.ty} == place) {  // upright text starts on a whole pixel
    place.tx = std::round(place.tx * density) / density;
    place.ty = std::round(place.ty * density) / density;
  }
  const int nominal = fontPixels(data.fontSize);
  const int pixels = fontPixels(static_cast<float>(nominal) * density);
  const float scale = static_cast<float>(nominal) / static_cast<float>(pixels);
  Font& font = *data.font;
  if (data.outline > 0) {
    const int outline = std::max(1, static_cast<int>(std::lround(static_cast<float>(data.outline) / scale)));
    const Color shown = tinted(data.outlineColor, color(), opacity);
    for (const auto& letter : data.letters) {
      drawLetter(letter, font.glyph(letter.character, pixels, outline), scale, shown);
    }
  }
  const Color shown = tinted(data.color, color(), opacity);
  for (const auto& letter : data.letters)
    drawLetter(letter, font.glyph(letter.character, pixels, 0), scale, shown);
}

}  // namespace engine
