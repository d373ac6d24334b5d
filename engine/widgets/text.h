#pragma once

#include <string>

#include "engine/draw/label.h"
#include "engine/widgets/widget.h"

namespace engine {

// What the three kinds of text widgets share. Their size is that of the text, right at once.
class AnyText : public Widget {
 public:
  const std::string& text() const { return label_->text(); }
  void setText(const std::string& text);
  bool init() override;

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  void copyFrom(const Widget& other) override;
  void useLabel(Label* label);
  void takeSize() { setSize(label_->size()); }
  Label& label() const { return *label_; }

 private:
  Held<Label> label_;
};

// A text in the game's font, or in that of a file.
class Text : public AnyText {
 public:
  static Text* create(const std::string& text = {}, const std::string& font = {}, float fontSize = 20);

  std::string font() const { return label().font(); }
  void setFont(const std::string& font);
  float fontSize() const { return label().fontSize(); }
  void setFontSize(float size);
  Color textColor() const { return label().textColor(); }
  void setTextColor(Color color) { label().setTextColor(color); }
  void setOutline(Color color, int width);  // width 0: none
  void setShadow(Color color, Vec2 offset) { label().setShadow(color, offset); }
  // How a text keeps to its room: see Label.
  void setWidest(float width);
  void setMayCut(bool may) { label().setMayCut(may); }
  Size box() const { return label().box(); }
  void setBox(Size box);
  void setAlignment(Align horizontal, Align vertical);

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
};

// Glyphs of equal size side by side in a picture; see Label::createWithStrip.
struct DigitStrip {
  std::string picture;
  Size cell;
  char first = '0';
  int glyphs = 0;
};

// A number, or a few signs, from a picture strip.
class DigitText : public AnyText {
 public:
  static DigitText* create(const std::string& text = {}, const DigitStrip& strip = {});

  const DigitStrip& strip() const { return strip_; }
  void setStrip(const DigitStrip& strip);  // the text stays

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  DigitStrip strip_;
};

// A text in a bitmap font.
class FontText : public AnyText {
 public:
  static FontText* create(const std::string& text = {}, const std::string& fontFile = {});

  const std::string& fontFile() const { return fontFile_; }
  void setFontFile(const std::string& file);

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  std::string fontFile_;
};

}  // namespace engine
