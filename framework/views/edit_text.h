#pragma once

#include <functional>
#include <string>

#include "engine/input/touch.h"
#include "engine/widgets/typed_label.h"
#include "framework/views/multiple_label.h"

enum class INPUTSTYLE { any = 0, digits = 1, lettersAndDigits = 2 };

// A line that the player types, without a cursor. It can mask its text and limit what is typed; it never
// takes a typed space. A tap on it opens the keyboard, a tap beside it closes it. Settings take effect at
// the next change of the text.
class EditText : public engine::TypedLabel, public engine::TypedLabelDelegate {
 public:
  static EditText* create() { return textFieldWithPlaceHolder("", "黑体", 20); }
  static EditText* textFieldWithPlaceHolder(const std::string& placeholder, const std::string& font,
                                            float fontSize);
  static EditText* textFieldWithPlaceHolder(const std::string& placeholder, engine::Size dimensions,
                                            engine::Align alignment, const std::string& font, float fontSize);
  bool initWithString(const std::string& text, const std::string& font, float fontSize,
                      engine::Size dimensions, engine::Align alignment);

  const std::string& getString() const { return typedText(); }
  void setString(const std::string& text) { setTypedText(text); }
  void setTypedText(const std::string& text) override;  // cut to the limit
  void setPlaceHolder(const std::string& text) { setPlaceholder(text); }
  void setColor(engine::Color color) override;

  int getLimitNum() const { return limitNum_; }
  void setLimitNum(int characters) { limitNum_ = characters; }
  bool getIsPsw() const { return isPsw_; }
  void setIsPsw(bool masks) { isPsw_ = masks; }  // one star for each byte
  INPUTSTYLE getInputStyle() const { return inputStyle_; }
  void setInputStyle(INPUTSTYLE style) { inputStyle_ = style; }
  // In wrap mode the text shows in the label that the owner has given and placed; without one, in the field.
  bool getWarp() const { return warp_; }
  void setWarp(bool wraps) { warp_ = wraps; }
  void setWrapLabel(MultipleLabel* label) { wrapLabel_ = label; }

  // --- The keyboard
  void openIME() { openKeyboard(); }
  void setFocus() { openKeyboard(); }
  void closeIME() { closeKeyboard(); }
  void setEnterInputCallback(std::function<void()> callback) { entered_ = std::move(callback); }
  void executeCallBack();

  // --- Touches
  bool getEnabled() const { return enabled_; }
  void setEnabled(bool enabled) { enabled_ = enabled; }
  int getTouchPriority() const { return touchPriority_; }
  void setTouchPriority(int priority);
  engine::Size getDesignedSize() const { return designedSize_; }
  void setDesignedSize(engine::Size size);
  engine::Rect getRect() const;  // where it takes touches, counted from its anchor
  bool isInTextField(const engine::Touch& touch) const;

  void onEnter() override;
  void onExit() override;

  static inline float m_fontSize = 0;  // of the field that was made last

 private:
  std::string shownText() const override;
  bool onInsert(TypedLabel&, std::string& text) override;
  bool accepts(char byte) const;
  bool wraps() const { return warp_ && wrapLabel_; }
  void listen();
  bool ccTouchBegan(const engine::Touch& touch);
  void ccTouchEnded(const engine::Touch& touch);

  std::function<void()> entered_;
  int limitNum_ = 30;
  bool isPsw_ = false;
  bool enabled_ = true;
  bool warp_ = false;
  INPUTSTYLE inputStyle_ = INPUTSTYLE::any;
  int touchPriority_ = -125;
  engine::Size designedSize_;
  engine::Held<MultipleLabel> wrapLabel_;
  engine::Held<engine::TouchListener> listener_;
};
