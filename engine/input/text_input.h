#pragma once

#include <functional>
#include <string>

namespace engine {

// Takes typed text while it is attached: a text field.
class TextReceiver {
 public:
  virtual ~TextReceiver();  // lets go of the keyboard, without asking

  // Asked before the keyboard opens for it and before it closes.
  virtual bool mayAttach() { return true; }
  virtual bool mayDetach() { return true; }
  virtual void insertText(const std::string& text) = 0;  // whole UTF-8 characters; "\n" is the enter key
  virtual void deleteBackward() = 0;                     // the character before the cursor
};

// The keyboard and the one who reads from it.
class TextInput {
 public:
  static TextInput& get();

  // Both tell whether it is so afterwards: false when the receiver refuses, or another one does
  // not let go. Detaching a receiver that is not attached does nothing.
  bool attach(TextReceiver* receiver);
  bool detach(TextReceiver* receiver);
  TextReceiver* attached() const { return attached_; }

  // Called by the window, and by tests in its place; carried out in step 2 of the next frame.
  void insertText(std::string text);
  void deleteBackward();

  // How the device's own keyboard is opened and closed; set by the window.
  void setKeyboard(std::function<void(bool open)> keyboard) { keyboard_ = std::move(keyboard); }

 private:
  friend class TextReceiver;
  void switchTo(TextReceiver* receiver);
  TextReceiver* attached_ = nullptr;
  std::function<void(bool)> keyboard_;
};

}  // namespace engine
