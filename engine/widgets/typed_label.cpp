/*
 * Keeps the typed text apart from the placeholder and shows one of them. Each setter stores its
 * value and calls show, which picks the text and its colour anew. Keyboard input asks the delegate
 * first; if that returns true, the label leaves the text as it is.
 */
#include "engine/widgets/typed_label.h"

namespace engine {

TypedLabel* TypedLabel::create(const std::string& placeholder, const std::string& font, float fontSize) {
  TypedLabel* label = createWith<TypedLabel>();
  if (!label) return nullptr;
  label->setFont(font);
  label->setFontSize(fontSize);
  label->setPlaceholder(placeholder);
  return label;
}

void TypedLabel::setTypedText(const std::string& text) {
  typed_ = text;
  show();
}

void TypedLabel::setPlaceholder(const std::string& text) {
  placeholder_ = text;
  show();
}

void TypedLabel::setTypedColor(Color color) {
  typedColor_ = color;
  show();
}

void TypedLabel::setPlaceholderColor(Color color) {
  placeholderColor_ = color;
  show();
}

void TypedLabel::show() {
  setText(shownText());
  setTextColor(typed_.empty() ? placeholderColor_ : typedColor_);
}

void TypedLabel::insertText(const std::string& text) {
  // The delegate may let go of the label during the call.
  const Held<TypedLabel> alive = this;
  std::string inserted = text;
  if (delegate_ && delegate_->onInsert(*this, inserted)) return;
  const size_t enter = inserted.find('\n');
  // Without a line break enter is the largest size_t, so the whole text stays. "ab", a line break
  // and "cd" leave "ab".
  inserted.resize(std::min(enter, inserted.size()));
  if (!inserted.empty()) setTypedText(typed_ + inserted);
  if (enter != std::string::npos) closeKeyboard();
}

void TypedLabel::deleteBackward() {
  if (typed_.empty()) return;
  const Held<TypedLabel> alive = this;
  // Steps back over UTF-8 continuation bytes to the first byte of the last character, so that both
  // bytes of an "é" go together.
  size_t start = typed_.size() - 1;
  while (start > 0 && (static_cast<unsigned char>(typed_[start]) & 0xC0) == 0x80) --start;
  if (delegate_ && delegate_->onDelete(*this, typed_.substr(start))) return;
  setTypedText(typed_.substr(0, start));
}

void TypedLabel::onExit() {
  closeKeyboard();
  Label::onExit();
}

}  // namespace engine
