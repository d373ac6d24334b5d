#pragma once

#include "engine/widgets/typed_label.h"
#include "engine/widgets/widget.h"

namespace engine {

// A line of text that the player types. A tap opens the keyboard, a tap beside it closes it.
class TextField : public Widget, private TypedLabelDelegate {
 public:
  enum class Change { inserted, deleted };

  static TextField* create(const std::string& placeholder = {}, const std::string& font = {},
                           float fontSize = 20);
  ~TextField() override;
  bool init() override;

  const std::string& text() const { return label_->typedText(); }
  void setText(const std::string& text);  // cut to the limit
  int limit() const { return limit_; }
  void setLimit(int characters) { limit_ = characters; }  // 0: none
  // After the player changed the text.
  void setChangeHandler(std::function<void(TextField*, Change)> handler) { changed_ = std::move(handler); }
  bool openKeyboard();
  bool closeKeyboard() { return label_->closeKeyboard(); }
  bool isKeyboardOpen() const { return label_->isKeyboardOpen(); }

  // The looks; another input box may take them over.
  std::string font() const { return label_->font(); }
  float fontSize() const { return label_->fontSize(); }
  void setFont(const std::string& font, float fontSize);
  Color textColor() const { return label_->typedColor(); }
  void setTextColor(Color color) { label_->setTypedColor(color); }
  const std::string& placeholder() const { return label_->placeholder(); }
  void setPlaceholder(const std::string& text) { label_->setPlaceholder(text); }
  Color placeholderColor() const { return label_->placeholderColor(); }
  void setPlaceholderColor(Color color) { label_->setPlaceholderColor(color); }

  void setSize(Size size) override;
  void onExit() override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
  void onClick(const Touch&) override { openKeyboard(); }

 private:
  bool onDetach(TypedLabel&) override;
  bool onInsert(TypedLabel&, std::string& text) override;
  bool onDelete(TypedLabel&, const std::string& text) override;
  void tellChange(Change change);

  Held<TypedLabel> label_;
  Held<TouchListener> beside_;  // while the keyboard is open
  int limit_ = 0;
  std::function<void(TextField*, Change)> changed_;
};

}  // namespace engine
