#pragma once

#include "engine/draw/label.h"
#include "engine/input/text_input.h"

namespace engine {

class TypedLabel;

// Is asked before a typed label changes. True refuses the change, or says that it is done already.
class TypedLabelDelegate {
 public:
  virtual ~TypedLabelDelegate() = default;
  virtual bool onAttach(TypedLabel&) { return false; }
  virtual bool onDetach(TypedLabel&) { return false; }
  virtual bool onInsert(TypedLabel&, std::string& /*text*/) { return false; }  // may shorten the text
  virtual bool onDelete(TypedLabel&, const std::string& /*text*/) { return false; }
};

// A label that takes typed text while the keyboard is open for it, and shows a placeholder while it
// has none. One line: the enter key closes the keyboard.
class TypedLabel : public Label, public TextReceiver {
 public:
  static TypedLabel* create(const std::string& placeholder, const std::string& font, float fontSize);
  bool init() override {
    setEven(false);  // or words would jump from line to line while somebody types
    return Label::init();
  }

  const std::string& typedText() const { return typed_; }
  virtual void setTypedText(const std::string& text);
  const std::string& placeholder() const { return placeholder_; }
  virtual void setPlaceholder(const std::string& text);
  Color typedColor() const { return typedColor_; }
  void setTypedColor(Color color);
  Color placeholderColor() const { return placeholderColor_; }
  void setPlaceholderColor(Color color);

  void setDelegate(TypedLabelDelegate* delegate) { delegate_ = delegate; }
  // Both tell whether it is so afterwards.
  bool openKeyboard() { return TextInput::get().attach(this); }
  bool closeKeyboard() { return TextInput::get().detach(this); }
  bool isKeyboardOpen() const { return TextInput::get().attached() == this; }

  bool mayAttach() override { return !delegate_ || !delegate_->onAttach(*this); }
  bool mayDetach() override { return !delegate_ || !delegate_->onDetach(*this); }
  void insertText(const std::string& text) override;
  void deleteBackward() override;
  void onExit() override;  // lets go of the keyboard

 protected:
  virtual std::string shownText() const { return typed_.empty() ? placeholder_ : typed_; }

 private:
  void show();

  std::string typed_;
  std::string placeholder_;
  Color typedColor_;
  Color placeholderColor_{127, 127, 127, 255};
  TypedLabelDelegate* delegate_ = nullptr;
};

}  // namespace engine
