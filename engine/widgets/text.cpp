/*
 * Wraps a label in a widget that is always measured by it. Changes to text, font, strip, outline
 * or box go to the label first, and takeSize then carries its new size over to the widget. When
 * copying, each kind hands over its looks before AnyText copies the text, so the last measurement
 * is made with the final looks.
 */
#include "engine/widgets/text.h"

namespace engine {

bool AnyText::init() {
  // Set before Widget::init, so that label_ is there for whatever that calls. The create functions
  // then put their own label in its place.
  useLabel(Label::create({}, {}, 20));
  return Widget::init();
}

void AnyText::useLabel(Label* label) {
  // The label must not be null, as its size is read at once.
  label_ = label;
  takeSize();
}

void AnyText::setText(const std::string& text) {
  label_->setText(text);
  takeSize();
}

void AnyText::draw(Painter& painter, const Transform& toWorld, float opacity) {
  // The label is not a child of the widget, so the widget's colour reaches it only here.
  if (label_->color() != color()) label_->setColor(color());
  label_->draw(painter, toWorld, opacity);
}

void AnyText::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  // Also measures again, which replaces a size taken from the other widget.
  setText(static_cast<const AnyText&>(other).text());
}

Text* Text::create(const std::string& text, const std::string& font, float fontSize) {
  Text* widget = createWith<Text>();
  if (widget) widget->useLabel(Label::create(text, font, fontSize));
  return widget;
}

void Text::setFont(const std::string& font) {
  label().setFont(font);
  takeSize();
}

void Text::setFontSize(float size) {
  label().setFontSize(size);
  takeSize();
}

void Text::setOutline(Color color, int width) {
  label().setOutline(color, width);
  takeSize();
}

void Text::setWidest(float width) {
  label().setWidest(width);
  takeSize();
}

void Text::setBox(Size box) {
  label().setBox(box);
  takeSize();
}

void Text::setAlignment(Align horizontal, Align vertical) { label().setAlignment(horizontal, vertical); }

void Text::copyFrom(const Widget& other) {
  label().takeAfter(static_cast<const Text&>(other).label());
  AnyText::copyFrom(other);
}

DigitText* DigitText::create(const std::string& text, const DigitStrip& strip) {
  DigitText* widget = createWith<DigitText>();
  if (!widget) return nullptr;
  // Kept beside the label because copyFrom reads the strip from here.
  widget->strip_ = strip;
  widget->useLabel(Label::createWithStrip(text, strip.picture, strip.cell, strip.first, strip.glyphs));
  return widget;
}

void DigitText::setStrip(const DigitStrip& strip) {
  strip_ = strip;
  label().setStrip(strip.picture, strip.cell, strip.first, strip.glyphs);
  takeSize();
}

void DigitText::copyFrom(const Widget& other) {
  setStrip(static_cast<const DigitText&>(other).strip_);
  AnyText::copyFrom(other);
}

FontText* FontText::create(const std::string& text, const std::string& fontFile) {
  FontText* widget = createWith<FontText>();
  if (!widget) return nullptr;
  widget->fontFile_ = fontFile;
  widget->useLabel(Label::createWithBitmapFont(fontFile, text));
  return widget;
}

void FontText::setFontFile(const std::string& file) {
  fontFile_ = file;
  // text() refers to the string in the old label. The new label is made from it before useLabel
  // lets the old one go.
  useLabel(Label::createWithBitmapFont(file, text()));
}

void FontText::copyFrom(const Widget& other) {
  setFontFile(static_cast<const FontText&>(other).fontFile_);
  AnyText::copyFrom(other);
}

}  // namespace engine
