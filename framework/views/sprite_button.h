#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/input/touch.h"

// How a sprite button without a pressed picture looks under the finger. The weight says how strongly.
enum class ButtonStyle {
  none = 0,
  faded = 1,
  enlarged = 2,
  shrunk = 3,
  darkened = 4,  // a ZkLongClickButton fades a little instead
};
using E_BUTTON_SEL_STYLE = ButtonStyle;
using E_LBUTTON_SEL_STYLE = ButtonStyle;

// What ZkButton and ZkLongClickButton share: a sprite that claims and swallows the touches which begin
// inside it, with a look for being pressed. Unlike a widget it makes no sound, and it asks only its own
// visible flag, not those of its parents.
class SpriteButton : public engine::Sprite {
 public:
  using Callback = std::function<void(engine::Node* sender)>;

  void setTarget(Callback callback) { callback_ = std::move(callback); }
  bool getEnabled() const { return enabled_; }
  void setEnabled(bool enabled) { enabled_ = enabled; }  // off: claims no touch and calls nothing
  bool isTouchEnabled() const { return touchEnabled_; }
  void setTouchEnabled(bool enabled);
  int getTouchPriority() const { return touchPriority_; }
  void setTouchPriority(int priority);  // only kept: buttons are asked in drawing order

  ButtonStyle getSelectedType() const { return style_; }
  void setSelectedType(ButtonStyle style) { style_ = style; }
  uint8_t intSelectedWeight() const { return weight_; }
  void setSelectedWeight(uint8_t weight) { weight_ = weight; }
  // The scale to which the button returns after a press. Its children keep their size on the screen.
  void setButtomScale(float x, float y);

  engine::Counted* getObject1() const { return object_.get(); }
  void setObject1(engine::Counted* object) { object_ = object; }  // anything the owner wants held

  void _hilight();  // shows the pressed look
  void _restore();  // and the normal one
  void _activate() { call(callback_); }
  static void NodeToGray(engine::Node* sprite, bool dark);

  virtual bool ccTouchBegan(const engine::Touch& touch) = 0;
  virtual void ccTouchMoved(const engine::Touch& touch);
  virtual void ccTouchEnded(const engine::Touch& touch) = 0;
  virtual void registerWithTouchDispatcher();
  void onEnter() override;
  void onExit() override;

 protected:
  bool isPressed() const { return pressed_; }
  bool takes(const engine::Touch& touch) const;
  void call(Callback callback);  // unless disabled
  virtual void showDarkened(bool pressed) = 0;
  void setPressedFrame(const engine::Frame& frame);  // the present picture becomes the normal one

 private:
  bool isInside(const engine::Touch& touch) const;
  void showPressed(bool pressed);
  void unregister();

  Callback callback_;
  ButtonStyle style_ = ButtonStyle::faded;
  uint8_t weight_ = 100;
  bool pressed_ = false;
  bool enabled_ = true;
  bool touchEnabled_ = true;
  int touchPriority_ = -1;
  engine::Vec2 baseScale_{1, 1};
  engine::Frame normalFrame_;
  engine::Frame pressedFrame_;  // without a texture when there is none
  engine::Held<engine::TouchListener> listener_;
  engine::Held<engine::Counted> object_;
};

// The ways to make a button of one kind. All give null without the normal picture; a pressed picture
// that is missing is done without.
template <class Button>
class SpriteButtonOf : public SpriteButton {
 public:
  static Button* create() { return engine::createWith<Button>(); }
  static Button* create(const std::string& normalFile, const std::string& pressedFile = {}) {
    Button* button = createWithTexture(engine::TextureCache::get().load(normalFile));
    if (button && !pressedFile.empty())
      button->setPressedFrame(whole(engine::TextureCache::get().load(pressedFile)));
    return button;
  }
  static Button* create(const std::string& file, const engine::Rect& part) {
    Button* button = createWithTexture(engine::TextureCache::get().load(file), part);
    if (button) button->setCascadesOpacity(true);
    return button;
  }
  static Button* createWithTexture(engine::Texture* texture) {
    return createWithTexture(texture, whole(texture).rect);
  }
  static Button* createWithTexture(engine::Texture* texture, const engine::Rect& part) {
    Button* button = texture ? create() : nullptr;
    if (button) button->setPicture(texture, part);
    return button;
  }
  static Button* createWithSpriteFrame(const engine::Frame* normal, const engine::Frame* pressed = nullptr) {
    Button* button = normal ? createWithTexture(normal->texture.get(), normal->rect) : nullptr;
    if (button && pressed) {
      button->setPressedFrame(*pressed);
      button->setCascadesOpacity(true);
    }
    return button;
  }
  static Button* createWithSpriteFrameName(const std::string& normal, const std::string& pressed = {}) {
    const engine::FrameCache& frames = engine::FrameCache::get();
    const engine::Frame* frame = frames.find(normal);
    if (!frame)
      engine::logAssertion("sprite_button.h", __func__, __LINE__, "Invalid spriteFrameName: " + normal);
    return createWithSpriteFrame(frame, pressed.empty() ? nullptr : frames.find(pressed));
  }

 private:
  static engine::Frame whole(engine::Texture* texture) {
    if (!texture) return {};
    return {texture, {0, 0, texture->size().width, texture->size().height}};
  }
};
