/*
 * Puts a typed label into a widget and decides, as its delegate, what typing does to the text. The
 * insert and delete hooks change the text here and return true, so the label does not change it a
 * second time. While the keyboard is open, a listener looks for touches outside the field and
 * closes it.
 */
#include "engine/widgets/text_field.h"

#include "engine/base/utf8.h"

namespace engine {

TextField* TextField::create(const std::string& placeholder, const std::string& font, float fontSize) {
  TextField* field = createWith<TextField>();
  if (!field) return nullptr;
  field->setFont(font, fontSize);
  field->setPlaceholder(placeholder);
  return field;
}

TextField::~TextField() {
  // The listener's function and the label both point back to this field, so both ties are cut
  // before it goes.
  if (beside_) Input::get().remove(beside_.get());
  if (label_) label_->setDelegate(nullptr);
}

bool TextField::init() {
  label_ = TypedLabel::create({}, {}, 20);
  if (!label_ || !Widget::init()) return false;
  label_->setDelegate(this);
  label_->setAlignment(Align::start, Align::center);
  setTouchEnabled(true);
  return true;
}

void TextField::setText(const std::string& text) {
  label_->setTypedText(limit_ > 0 ? firstCharacters(text, static_cast<size_t>(limit_)) : text);
}

void TextField::setFont(const std::string& font, float fontSize) {
  label_->setFont(font);
  label_->setFontSize(fontSize);
}

void TextField::setSize(Size size) {
  Widget::setSize(size);
  if (label_) label_->setBox(size);
}

bool TextField::openKeyboard() {
  if (!label_->openKeyboard()) return false;
  // A further tap while the keyboard is open must not add a second listener.
  if (beside_) return true;
  beside_ = Held<TouchListener>::adopt(new TouchListener);
  beside_->began = [this](const Touch& touch) {
    if (!Rect{0, 0, size().width, size().height}.contains(touch.pointIn(*this))) closeKeyboard();
    return false;
  };
  Input::get().add(beside_.get(), -1);
  return true;
}

bool TextField::onDetach(TypedLabel&) {
  Input::get().remove(beside_.get());
  beside_ = nullptr;
  return false;
}

void TextField::onExit() {
  closeKeyboard();
  Widget::onExit();
}

bool TextField::onInsert(TypedLabel&, std::string& text) {
  const size_t enter = text.find('\n');
  // A copy, since setText changes the string that text() refers to. With limit 5, "abc" and an
  // inserted "def" plus line break give "abcde", and the keyboard closes. If the field was full
  // already, no change is told.
  const std::string before = this->text();
  setText(before + text.substr(0, enter));
  if (enter != std::string::npos) closeKeyboard();
  if (this->text() != before) tellChange(Change::inserted);
  return true;
}

bool TextField::onDelete(TypedLabel&, const std::string& text) {
  // The label passes the bytes of the last character, so sizes in bytes fit: "aé" has 3, the "é"
  // takes 2, and "a" stays.
  setText(this->text().substr(0, this->text().size() - text.size()));
  tellChange(Change::deleted);
  return true;
}

void TextField::tellChange(Change change) {
  const Held<TextField> alive = this;
  // The handler may set another handler or let go of the field, so both are held during the call.
  if (const auto handler = changed_) handler(this, change);
}

void TextField::draw(Painter& painter, const Transform& toWorld, float opacity) {
  label_->draw(painter, toWorld, opacity);
}

void TextField::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  const auto& field = static_cast<const TextField&>(other);
  setFont(field.font(), field.fontSize());
  setTextColor(field.textColor());
  setPlaceholder(field.placeholder());
  setPlaceholderColor(field.placeholderColor());
  // Comes before the text, which setText cuts to this limit.
  limit_ = field.limit_;
  setText(field.text());
}

}  // namespace engine
