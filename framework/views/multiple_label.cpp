/*
 * Breaks a text into lines by measured character widths and shows each line as a label of its own.
 * setString() drops the old labels, has setStringSize() fill lines_ with byte ranges and indents,
 * and then builds labels from those ranges. The ranges refer to text_, so the two must change
 * together. The breaking is greedy: a line takes characters until the next one would pass the
 * width.
 */
#include "framework/views/multiple_label.h"

#include <algorithm>

namespace {

// Measures characters in one font. Whatever is not ASCII counts as three bytes and as one Chinese character.
class Ruler {
 public:
  // widthOf() needs label_, so label_ has to stay declared before pairWidth_.
  Ruler(const std::string& font, float fontSize)
      : label_(engine::Label::create("", font, fontSize)), pairWidth_(static_cast<int>(widthOf(kPair))) {}

  int pairWidth() const { return pairWidth_; }

  // The text must not be empty, since isAscii() reads its first byte. A character cut off at the
  // end gives the bytes that are left.
  static std::string_view firstOf(std::string_view text) { return text.substr(0, isAscii(text) ? 1 : 3); }

  float advance(std::string_view character) const {
    static constexpr std::string_view kMarks[] = {"《", "》", "？", "“", "”", "：", "。", "，", "、"};
    // Behind other characters, so that a space has a width too.
    if (isAscii(character))
      return std::max(0.f, widthOf(kPair + std::string(character)) - static_cast<float>(pairWidth_));
    // These marks are measured by themselves; other characters that are not ASCII get half the
    // pair's width.
    if (std::ranges::find(kMarks, character) != std::end(kMarks)) return widthOf(std::string(character));
    return static_cast<float>(pairWidth_ / 2);
  }

 private:
  static constexpr char kPair[] = "中国";

  static bool isAscii(std::string_view text) { return static_cast<unsigned char>(text.front()) < 0x80; }
  float widthOf(const std::string& text) const {
    label_->setText(text);
    return label_->size().width;
  }

  engine::Held<engine::Label> label_;
  int pairWidth_;
};

}  // namespace

MultipleLabel* MultipleLabel::create(const std::string& text, float width, float gap, float fontSize,
                                     int autoTab, int firstLineTab) {
  return labelWithString(text, {width, gap}, {0, 0.5f}, "黑体", fontSize, autoTab, firstLineTab);
}

MultipleLabel* MultipleLabel::labelWithString(const std::string& text, engine::Size dimensions,
                                              engine::Vec2 anchor, std::string font, float fontSize,
                                              int autoTab, int firstLineTab) {
  MultipleLabel* label = engine::createWith<MultipleLabel>();
  if (!label) return nullptr;
  // Both tabs must be set before InitLabel(), which already lays out the lines.
  label->autoTab_ = autoTab;
  label->firstLineTab_ = firstLineTab;
  label->InitLabel(text, dimensions, anchor, std::move(font), fontSize);
  return label;
}

void MultipleLabel::InitLabel(const std::string& text, engine::Size dimensions, engine::Vec2 anchor,
                              std::string font, float fontSize) {
  font_ = std::move(font);
  fontSize_ = fontSize;
  dimensions_ = dimensions;
  lineAnchor_ = anchor;
  labelMode_ = true;
  setString(text);
}

// The bytes of the line end with which a text starts; 0 when it starts with none.
size_t MultipleLabel::breakLengthAt(std::string_view rest) const {
  // "\r\n" is tested before the single signs; otherwise it would break the line twice.
  if (rest.starts_with("\r\n") || (transMeanCharN_ && rest.starts_with("\\n"))) return 2;
  return rest.starts_with('\n') || rest.starts_with('\r') ? 1 : 0;
}

void MultipleLabel::setStringSize(const std::string& text) {
  const Ruler ruler(font_, fontSize_);
  const int paragraphIndent = autoTab_ && lineAnchor_.x == 0 ? ruler.pairWidth() : 0;
  size_t start = 0, at = 0;
  int indent = firstLineTab_ ? ruler.pairWidth() : 0;
  int used = 0;
  // Stores the line from start up to at, then steps over the line end. For "ab\ncd" the first line
  // is 0 with length 2, and both positions move on to 3.
  const auto closeLine = [&](size_t skipped, int nextIndent) {
    lines_.push_back({static_cast<int>(start), static_cast<int>(at - start), indent});
    start = at += skipped;
    indent = nextIndent;
    used = 0;
  };

  lines_.clear();
  while (at < text.size()) {
    const std::string_view rest = std::string_view(text).substr(at);
    if (const size_t length = breakLengthAt(rest)) {
      closeLine(length, paragraphIndent);
      continue;
    }
    const std::string_view character = Ruler::firstOf(rest);
    const float reach = static_cast<float>(used) + ruler.advance(character);
    // Without this a character wider than the whole width would never be placed, and the loop
    // would not end. An indented line may still be closed empty, because the next one has no
    // indent and so more room.
    const bool hasWholeLine = at == start && indent == 0;  // then another one would be no wider
    // With a width of 100, an indent of 40 and characters of 20, three fit (40 + 60 = 100). The
    // fourth starts a line without indent, which holds five.
    if (static_cast<float>(indent) + reach <= dimensions_.width || hasWholeLine) {
      used = static_cast<int>(reach);
      at += character.size();
    } else {
      closeLine(0, 0);
    }
  }
  // Closes the last line. An empty text, or one that ends with a line end, so gets an empty line
  // here.
  closeLine(0, 0);
  setSize({dimensions_.width, static_cast<float>(lines_.size()) * lineHeight()});
  setAnchor({0, 0});
}

void MultipleLabel::setString(const std::string& text) {
  text_ = text;
  removeAllChildren();
  labels_.clear();
  setStringSize(text_);

  // Three lines of height 30 make a box of 90, and their y are 60, 30 and 0. With the mode off
  // they are 0, -30 and -60.
  float y = labelMode_ ? size().height - lineHeight() : 0;
  for (const INDEX_STRU& line : lines_) {
    engine::Label* label = engine::Label::create(
        text_.substr(static_cast<size_t>(line.start), static_cast<size_t>(line.length)), font_, fontSize_);
    label->setAnchor(lineAnchor_);
    label->setPosition(dimensions_.width * lineAnchor_.x + static_cast<float>(line.indent), y);
    label->setColor(color());
    labels_.emplace_back(label);
    addChild(label);
    y -= lineHeight();
  }
}

void MultipleLabel::setColor(engine::Color color) {
  // The node keeps the colour, and setString() reads it back for the labels it makes later.
  Node::setColor(color);
  for (const auto& label : labels_) label->setColor(color);
}

void MultipleLabel::setOpacity(int opacity) {
  for (const auto& label : labels_) label->setOpacity(opacity);
}
