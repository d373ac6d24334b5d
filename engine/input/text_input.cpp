/*
 * Keeps the one receiver of typed text and opens or closes the keyboard with it. Text and
 * deletions wait in Input's queue and go to whoever is attached when their turn comes.
 */
#include "engine/input/text_input.h"

#include "engine/input/touch.h"

namespace engine {

TextReceiver::~TextReceiver() {
  // Doesn't ask mayDetach(): in this destructor the override of the derived class is already gone.
  if (TextInput::get().attached_ == this) TextInput::get().switchTo(nullptr);
}

TextInput& TextInput::get() {
  static TextInput* input = new TextInput;
  return *input;
}

bool TextInput::attach(TextReceiver* receiver) {
  if (!receiver) return false;
  if (attached_ == receiver) return true;
  if (!receiver->mayAttach() || (attached_ && !detach(attached_))) return false;
  switchTo(receiver);
  return true;
}

bool TextInput::detach(TextReceiver* receiver) {
  if (!receiver || attached_ != receiver) return true;
  if (!receiver->mayDetach()) return false;
  // mayDetach() may itself have changed the receiver, so this is tested again.
  if (attached_ == receiver) switchTo(nullptr);
  return true;
}

void TextInput::switchTo(TextReceiver* receiver) {
  const bool wasOpen = attached_ != nullptr;
  attached_ = receiver;
  // attach() detaches the old receiver first, so a change between two closes and reopens the
  // keyboard.
  if (keyboard_ && wasOpen != (receiver != nullptr)) keyboard_(receiver != nullptr);
}

void TextInput::insertText(std::string text) {
  Input::get().inOrder([this, text = std::move(text)] {
    if (attached_ && !text.empty()) attached_->insertText(text);
  });
}

void TextInput::deleteBackward() {
  Input::get().inOrder([this] {
    if (attached_) attached_->deleteBackward();
  });
}

}  // namespace engine
