/*
 * Adds a length limit, a mask, an input filter and touch handling to the engine's typed label.
 * Typed bytes pass through onInsert(), which cuts them to the input style; setTypedText() then
 * applies the limit and passes the result to the wrap label, if one is in use. What the field
 * itself draws comes from shownText(). Touches arrive through a listener that is registered while
 * the field is on the stage.
 */
#include "framework/views/edit_text.h"

#include <algorithm>

#include "source/pelora/core/utf8.h"

EditText* EditText::textFieldWithPlaceHolder(const std::string& placeholder, const std::string& font,
                                             float fontSize) {
  return textFieldWithPlaceHolder(placeholder, {}, engine::Align::center, font, fontSize);
}

EditText* EditText::textFieldWithPlaceHolder(const std::string& placeholder, engine::Size dimensions,
                                             engine::Align alignment, const std::string& font,
                                             float fontSize) {
  EditText* field = engine::createWith<EditText>();
  if (!field || !field->initWithString("", font, fontSize, dimensions, alignment)) return nullptr;
  field->setPlaceHolder(placeholder);
  return field;
}

bool EditText::initWithString(const std::string& text, const std::string& font, float fontSize,
                              engine::Size dimensions, engine::Align alignment) {
  // The limit, the mask and the wrap flag must be set before setString() below, because
  // setTypedText() reads them.
  limitNum_ = 30;
  isPsw_ = warp_ = false;
  enabled_ = true;
  m_fontSize = fontSize;
  setDelegate(this);
  setFont(font);
  setFontSize(fontSize);
  setAlignment(alignment, engine::Align::start);
  setDesignedSize(dimensions);
  setString(text);
  return true;
}

void EditText::setTypedText(const std::string& text) {
  // The limit counts characters, not bytes. A limit of 0 or less leaves an empty text.
  const bool tooLong = pelora::utf8StrLen(text.c_str()) > limitNum_;
  TypedLabel::setTypedText(tooLong ? pelora::utf8SubStr(text.c_str(), 0, std::max(limitNum_, 0)) : text);
  // A masked text must not appear in the wrap label, so the label is emptied and the stars show in
  // the field.
  if (wraps()) wrapLabel_->setString(isPsw_ ? "" : typedText());
}

std::string EditText::shownText() const {
  const std::string plain = TypedLabel::shownText();
  // The size is in bytes, so a three-byte Chinese character gives three stars.
  if (isPsw_) return std::string(plain.size(), '*');
  // Typed text is already in the wrap label and would show twice. While nothing is typed, the
  // field still shows what the base class gives.
  return wraps() && !typedText().empty() ? "" : plain;
}

void EditText::setColor(engine::Color color) {
  TypedLabel::setColor(color);
  if (wrapLabel_) wrapLabel_->setColor(color);
}

void EditText::executeCallBack() {
  // Runs a copy, so that the callback may set another one while it runs.
  if (const auto entered = entered_) entered();
}

bool EditText::accepts(char byte) const {
  switch (inputStyle_) {
    case INPUTSTYLE::digits:
      return byte >= '0' && byte <= '9';
    case INPUTSTYLE::lettersAndDigits:  // and the signs between the two, "@" among them
      return (byte >= '0' && byte <= 'Z') || (byte >= 'a' && byte <= 'z');
    case INPUTSTYLE::any:
      break;
  }
  return true;
}

bool EditText::onInsert(TypedLabel&, std::string& text) {
  if (text.starts_with('\n')) {
    executeCallBack();
    closeIME();
    return false;
  }
  if (text.starts_with(' ')) return true;
  // Cuts at the first byte that the style refuses and drops all after it, even what would fit:
  // with digits, "12a3" becomes "12".
  text.erase(std::ranges::find_if_not(text, std::bind_front(&EditText::accepts, this)), text.end());
  return false;  // setTypedText() keeps the limit
}

void EditText::setDesignedSize(engine::Size size) {
  designedSize_ = size;
  setBox(size);
}

engine::Rect EditText::getRect() const {
  const auto [width, height] = designedSize_;
  const float bottom = warp_ ? 2 * m_fontSize - height - height * anchor().y / 2 : -height * anchor().y;
  // With a width of 200 and an anchor x of 0.5 the area reaches from -100 to 100 around the
  // anchor.
  return {-width * anchor().x, bottom, width, height};
}

bool EditText::isInTextField(const engine::Touch& touch) const {
  return getRect().contains(ownPointFromAnchor(touch.point));
}

bool EditText::ccTouchBegan(const engine::Touch& touch) {
  // A disabled or hidden field leaves the keyboard as it is, also for a touch beside it.
  if (!enabled_ || !isVisibleWithParents()) return false;
  if (isInTextField(touch)) return true;
  closeIME();
  return false;
}

void EditText::ccTouchEnded(const engine::Touch& touch) {
  // The place where the finger lifts decides: a touch that began on the field but slid off it
  // closes the keyboard.
  if (isInTextField(touch)) {
    openIME();
  } else {
    closeIME();
  }
}

void EditText::setTouchPriority(int priority) {
  // Off the stage the number is only stored, and onEnter() registers with it later.
  if (std::exchange(touchPriority_, priority) != priority && isOnStage()) listen();
}

void EditText::listen() {
  // The listener is made once and used again each time the field enters. Its handlers hold a bare
  // this, so onExit() has to take it out of the input before the field goes.
  if (!listener_) listener_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  listener_->began = [this](const engine::Touch& touch) { return ccTouchBegan(touch); };
  listener_->ended = [this](const engine::Touch& touch) { ccTouchEnded(touch); };
  engine::Input::get().add(listener_.get(), touchPriority_);
}

void EditText::onEnter() {
  TypedLabel::onEnter();
  listen();
}

void EditText::onExit() {
  TypedLabel::onExit();
  engine::Input::get().remove(listener_.get());
}
