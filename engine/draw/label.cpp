/*
 * Lays out a text and draws it, with the letters of a font or with pictures of letters. Setters
 * for text, font, size, box and alignment store the value, run a full layout at once and pass the
 * resulting size on to the node; colours, outline and shadow are only read when drawing. A layout
 * first looks for a font size at which the broken lines fit, then may move the breaks so that
 * lines are of like length, and last gives the letters their pen positions. Drawing takes these
 * positions as they are, in design units, and asks the font for glyphs in the size that suits the
 * screen.
 */
#include "engine/draw/label.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/draw/font.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture_font.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr int kLargestFont = 512;
constexpr float kSmallestShare = 0.6f;  // of the font size

// Clamps before it rounds, so the result is from 1 to 512 whatever is asked: 14.4 gives 14, and
// 800 gives 512.
int fontPixels(float size) {
  return static_cast<int>(std::lround(std::clamp(size, 1.0f, float{kLargestFont})));
}

bool isOneOf(std::u32string_view characters, char32_t character) {
  return characters.find(character) != characters.npos;
}

// Between which characters a line may end: behind a space, and around every wide character, but not before
// a closing sign or behind an opening one.
bool mayBreakBetween(char32_t before, char32_t after) {
  constexpr char32_t kFirstWide = 0x2e80;
  // This test comes first because the signs it names would otherwise pass the next one: a
  // full-width comma is itself a wide character, and a space may stand before a closing sign.
  if (isOneOf(U"，。！？、：；）》」”～…", after) || isOneOf(U"（《「“", before)) return false;
  return before == ' ' || before >= kFirstWide || after >= kFirstWide;
}

// The share of the spare room that goes before the text: with 40 to spare, centred text starts
// after 20.
float shareOf(Align align) { return align == Align::start ? 0 : align == Align::center ? 0.5f : 1; }

}  // namespace

struct Label::Data {
  std::string text;
  std::string whole;  // while only the beginning of a text shows
  std::string fontName;
  Font* font = &Font::named("");
  // The size asked for; shownSize is what fit() made of it.
  float fontSize = 24;
  std::shared_ptr<const PictureFont> pictures;  // in place of the font
  Color color;
  Color outlineColor;
  int outline = 0;
  Color shadowColor{0, 0, 0, 0};
  Vec2 shadowOffset;
  // A side of 0 or less sets no limit: the label then takes that side from its text.
  Size box;
  // Counts only for a font's text without a box width. It makes the letters smaller but breaks no
  // line; 0 or less means no limit.
  float widest = 0;
  bool mayCut = false;
  bool isEven = true;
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
  // The text at one size.
  struct Setting {
    std::u32string characters;
    // One for each of the characters, at the same index; a line break has 0.
    std::vector<float> advances;
    // Holds at least one line, since even an empty text closes one.
    std::vector<Line> lines;
    bool splitsWord = false;
  };
  // Set by fit() before it measures, because advance() reads it; a Setting is only right for the
  // size it was made with.
  int shownSize = 24;
  std::vector<Letter> letters;
  int lines = 1;

  // Below 0 for a character without a letter, which is skipped.
  float advance(char32_t character) const {
    if (!pictures) return static_cast<float>(font->advance(character, shownSize));
    const auto letter = pictures->letters.find(character);
    return letter == pictures->letters.end() ? -1 : letter->second.advance;
  }

  void breakLines(Setting& setting) const;
  void evenOut(const Setting& setting, std::span<Line> lines) const;
  void evenOutParagraphs(Setting& setting) const;
  Setting set(const std::u32string& wanted) const;
  bool fits(const Setting& setting) const;
  Setting fit();
  Size layOut();
};

// Fills each line as far as it goes. With letters and spaces 10 wide and a box of 35, "ab cd" runs
// over at 'c' (40), goes back to the break behind the space and gives "ab" and "cd", each 20 wide.
// Without a box width only line breaks in the text end a line.
void Label::Data::breakLines(Setting& setting) const {
  const std::u32string& characters = setting.characters;
  const std::vector<float>& advances = setting.advances;
  const auto close = [&](size_t begin, size_t end) {
    float width = 0;
    for (size_t i = begin; i < end; ++i) width += advances[i];
    setting.lines.push_back({begin, end, width});
  };
  // While lastBreak equals begin, the current line has no place yet where it may end.
  size_t begin = 0, lastBreak = 0;
  float width = 0;
  for (size_t i = 0; i < characters.size(); ++i) {
    // The line break belongs to neither line, so the next line begins right behind it.
    // evenOutParagraphs() relies on that to find where paragraphs start.
    if (characters[i] == '\n') {
      close(begin, i);
      begin = lastBreak = i + 1;
      width = 0;
      continue;
    }
    if (i > begin && mayBreakBetween(characters[i - 1], characters[i])) lastBreak = i;
    width += advances[i];
    // A line takes at least one character, even one wider than the box, or the loop would never
    // get on. Spaces may run over the edge, as they are cut off the line's end below.
    if (box.width <= 0 || width <= box.width || i == begin || characters[i] == ' ') continue;
    if (lastBreak == begin) {  // a word that is longer than a line
      lastBreak = i;
      setting.splitsWord = true;
    }
    // Spaces before the break are dropped, so that they do not count when the line is centred or
    // set to the right.
    size_t end = lastBreak;
    while (end > begin && characters[end - 1] == ' ') --end;
    close(begin, end);
    // Goes back to the first character of the new line. Its width is counted here because the loop
    // goes on with the one after it.
    begin = i = lastBreak;
    width = advances[i];
  }
  close(begin, characters.size());
}

// Breaks the paragraph with these lines anew, so that they are of like length and rather end with a clause:
// Chinese has no spaces, and a break elsewhere may split a word. No last word stands alone then.
void Label::Data::evenOut(const Setting& setting, std::span<Line> lines) const {
  const std::u32string& characters = setting.characters;
  std::vector<size_t> breaks{lines.front().begin};
  std::vector<float> costs{0};  // of a line's end at each break
  // The price of ending a line inside a clause, in the unit of squared widths. In a box of 400 it
  // is 20000: lines of 280 and 120 that part at a comma cost 78400 + 14400 = 92800 and win over
  // two of 200 parted inside a clause, at 80000 + 20000.
  const float costInClause = box.width * box.width / 8;
  for (size_t i = breaks.front() + 1; i < lines.back().end; ++i) {
    // No break is offered before a space, so no line after the first begins with one.
    if (characters[i] == ' ' || !mayBreakBetween(characters[i - 1], characters[i])) continue;
    breaks.push_back(i);
    costs.push_back(isOneOf(U" ，。！？：；", characters[i - 1]) ? 0 : costInClause);
  }
  breaks.push_back(lines.back().end);
  costs.push_back(0);
  constexpr size_t kMostBreaks = 500;  // each is tried with each other one
  if (breaks.size() > kMostBreaks) return;

  // The width of all characters before an index, so that any line is measured with one
  // subtraction.
  std::vector<float> upTo{0};
  for (const float advance : setting.advances) upTo.push_back(upTo.back() + advance);
  const auto lineBetween = [&](size_t begin, size_t end) {
    while (end > begin && characters[end - 1] == ' ') --end;
    return Line{begin, end, upTo[end] - upTo[begin]};
  };

  // From the last line up: the least sum of squares and breaks with which the rest of the text fills so many
  // lines.
  constexpr float kNever = std::numeric_limits<float>::infinity();
  // Before the first pass this stands for zero lines, which only suits the very end of the text.
  // Each pass puts one more line in front.
  std::vector<float> rest(breaks.size(), kNever);
  rest.back() = 0;
  std::vector<std::vector<size_t>> next;
  for (size_t line = 0; line < lines.size(); ++line) {
    std::vector<float> sums(breaks.size(), kNever);
    next.emplace_back(breaks.size());
    for (size_t from = 0; from < breaks.size(); ++from) {
      for (size_t to = from + 1; to < breaks.size(); ++to) {
        const float width = lineBetween(breaks[from], breaks[to]).width;
        // Further breaks only make the line wider, as set() lets no negative advance through.
        if (width > box.width) break;
        const float sum = width * width + costs[to] + rest[to];
        // Also skips a rest that cannot be filled, since infinity is not below infinity.
        if (sum >= sums[from]) continue;
        sums[from] = sum;
        next.back()[from] = to;
      }
    }
    rest = std::move(sums);
  }
  if (rest.front() == kNever) return;  // a word is longer than a line
  // The last pass chose for the first line, so the choices are taken from the back while the lines
  // go forward.
  size_t from = 0;
  for (Line& line : lines) {
    const size_t to = next.back()[from];
    line = lineBetween(breaks[from], breaks[to]);
    next.pop_back();
    from = to;
  }
}

// Measures and breaks the text at the current shownSize. A character that is left out goes from
// both lists, which keeps their indices together.
Label::Data::Setting Label::Data::set(const std::u32string& wanted) const {
  Setting setting;
  for (const char32_t character : wanted) {
    if (character == '\r') continue;
    const float width = character == '\n' ? 0 : advance(character);
    if (width < 0) continue;
    setting.characters.push_back(character);
    setting.advances.push_back(width);
  }
  breakLines(setting);
  return setting;
}

// The air above the first line and below the last may stick out of the box.
bool Label::Data::fits(const Setting& setting) const {
  if (setting.characters.empty()) return true;
  const int height = (static_cast<int>(setting.lines.size()) - 1) * font->lineHeight(shownSize) + shownSize;
  if (box.height > 0 && static_cast<float>(height) > box.height) return false;
  return widest <= 0 || box.width > 0 ||
         std::ranges::all_of(setting.lines, [this](const Line& line) { return line.width <= widest; });
}

// Chooses the size that is shown.
Label::Data::Setting Label::Data::fit() {
  // While only a beginning shows, the whole text is measured, so size and breaks do not change as
  // more of it appears.
  const std::u32string wanted = decodeUtf8(whole.empty() ? text : whole);
  shownSize = fontPixels(fontSize);
  Setting setting = set(wanted);
  // Picture letters have one size: they are broken at the box width but neither shrunk nor cut.
  if (pictures) return setting;
  const int smallest = fontPixels(fontSize * kSmallestShare);
  // Goes down pixel by pixel, from 24 to 14 at the least. A split word alone is also a reason to
  // shrink, but only with a box height and when the text may not be cut.
  while (shownSize > smallest && (!fits(setting) || (setting.splitsWord && box.height > 0 && !mayCut))) {
    --shownSize;
    setting = set(wanted);
  }
  if (fits(setting)) return setting;

  if (!mayCut) log(LogLevel::error, "draw", "a text does not fit its room: " + text);
  const auto cutAt = [&](size_t length) { return set(wanted.substr(0, length) + U'…'); };
  size_t fitting = 0;
  // Halves the range between a length taken as fitting and one that is too long. The full length
  // is too long from the start, because it did not fit even without the added sign. If nothing
  // fits, the sign alone is left.
  for (size_t tooLong = wanted.size(); fitting + 1 < tooLong;) {
    const size_t length = (fitting + tooLong) / 2;
    (fits(cutAt(length)) ? fitting : tooLong) = length;
  }
  return cutAt(fitting);
}

void Label::Data::evenOutParagraphs(Setting& setting) const {
  constexpr size_t kLongest = 4;
  const std::span<Line> lines = setting.lines;
  for (size_t first = 0, next = 1; first < lines.size(); first = next++) {
    while (next < lines.size() && setting.characters[lines[next].begin - 1] != '\n') ++next;
    if (next - first > 1 && next - first <= kLongest) evenOut(setting, lines.subspan(first, next - first));
  }
}

// Gives the size of the label.
Size Label::Data::layOut() {
  Setting setting = fit();
  if (isEven && box.width > 0) evenOutParagraphs(setting);
  // The names are bound by position, so they must follow the order of the fields in Setting.
  const auto& [characters, advances, broken, splitsWord] = setting;
  lines = static_cast<int>(broken.size());
  // Counts the characters of the beginning. Those behind it keep their room in the lines but get
  // no letter.
  const size_t shown = whole.empty() ? characters.size() : decodeUtf8(text).size();

  const int pixels = shownSize;
  const float lineHeight = pictures ? pictures->lineHeight : static_cast<float>(font->lineHeight(pixels));
  const float ascent = pictures ? lineHeight : static_cast<float>(font->ascent(pixels));
  Size content{0, lineHeight * static_cast<float>(lines)};
  for (const Line& line : broken) content.width = std::max(content.width, line.width);
  const Size size{box.width > 0 ? box.width : content.width, box.height > 0 ? box.height : content.height};

  letters.clear();
  // Heights count upwards from the node's lower edge. In a box of 100, centred content of 60 has
  // its top at 80; with an ascent of 20 the first baseline is at 60. Content higher than the box
  // sticks out by the same rule.
  float baseline = std::round(size.height - (size.height - content.height) * shareOf(vertical)) - ascent;
  for (const Line& line : broken) {
    float x = std::round((size.width - line.width) * shareOf(horizontal));
    for (size_t i = line.begin; i < std::min(line.end, shown); ++i) {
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
  // Comes last because it lays out, and needs the text and the size for that.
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
  // The same text still needs a new layout if only its beginning was showing.
  if (text == data_->text && data_->whole.empty()) return;
  data_->text = text;
  data_->whole.clear();
  setSize(data_->layOut());
}

// Shows the first characters in the places they have in the whole text. From then on text() gives
// only the beginning, until setText() ends this state.
void Label::setBeginning(const std::string& whole, size_t characters) {
  data_->text = firstCharacters(whole, characters);
  data_->whole = whole;
  setSize(data_->layOut());
}

void Label::setFont(const std::string& font) {
  data_->fontName = font;
  data_->font = &Font::named(font);
  // Picture letters go before the font wherever they are set, so they must be dropped for the font
  // to show.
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

// No layout is needed, as the outline does not count in the label's size.
void Label::setOutline(Color color, int width) {
  data_->outlineColor = color;
  data_->outline = std::clamp(width, 0, 32);
}

void Label::setShadow(Color color, Vec2 offset) {
  data_->shadowColor = color;
  data_->shadowOffset = offset;
}

void Label::setWidest(float width) {
  data_->widest = width;
  setSize(data_->layOut());
}

// This and setEven() do not lay out: the value counts from the next setter that does.
void Label::setMayCut(bool may) { data_->mayCut = may; }
void Label::setEven(bool even) { data_->isEven = even; }
float Label::shownFontSize() const { return static_cast<float>(data_->shownSize); }

// Copies the finished letters along with the settings, so only the size has to be passed on,
// without a new layout.
void Label::takeAfter(const Label& other) {
  *data_ = *other.data_;
  setSize(other.size());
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
  // Takes place by reference, so the rounding further down also moves the letters. The upper
  // corners get the smaller texture y, since rows of the picture count downwards.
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
    // Picture letters are drawn as they are, without shadow or outline.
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
  const int nominal = data.shownSize;
  // At a density of 1.5, letters of size 24 are fetched with 36 pixels and drawn at a scale of 24
  // / 36. When the pixels are rounded or reach their limit, the scale makes up for it, so the text
  // keeps its laid out size.
  const int pixels = fontPixels(static_cast<float>(nominal) * density);
  const float scale = static_cast<float>(nominal) / static_cast<float>(pixels);
  Font& font = *data.font;
  // From design units to pixels of the glyph: 2 becomes 3 at a scale of 2 / 3. A thin outline
  // keeps at least one pixel.
  const int outline =
      data.outline > 0 ? std::max(1, static_cast<int>(std::lround(static_cast<float>(data.outline) / scale)))
                       : 0;
  // Shadow, outline and face each go over all letters before the next begins, so that no outline
  // covers the face of the letter beside it.
  if (data.shadowColor.a > 0) {
    const Color shown = tinted(data.shadowColor, color(), opacity);
    for (const auto& letter : data.letters) {
      drawLetter({letter.character, letter.pen + data.shadowOffset},
                 font.shadow(letter.character, pixels, outline), scale, shown);
    }
  }
  if (outline > 0) {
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
