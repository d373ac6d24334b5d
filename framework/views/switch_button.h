#pragma once

#include <functional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/input/touch.h"

enum class SwitchEventType { first = 0, second = 1 };  // which picture shows

// Two pictures, of which one shows. It flips as soon as a finger goes down on that one, and lets the
// touch pass on. It is asked after all nodes, so whatever swallows the touch keeps it from flipping.
class SwitchButton : public engine::Node {
 public:
  using Callback = std::function<void(SwitchButton* sender, SwitchEventType state)>;

  // Null when a picture is missing.
  static SwitchButton* create(const std::string& firstFile, const std::string& secondFile,
                              SwitchEventType state);
  static SwitchButton* create(engine::Texture* first, engine::Texture* second, SwitchEventType state);
  using Node::init;
  bool init(engine::Texture* first, engine::Texture* second, SwitchEventType state);

  void setTarget(Callback callback) { callback_ = std::move(callback); }
  SwitchEventType state() const { return state_; }
  void _switchState();  // only the state: no picture changes, nobody is called
  void updateState();   // shows the state's picture

  virtual bool ccTouchBegan(const engine::Touch& touch);
  void onEnter() override;
  void onExit() override;

 private:
  engine::Sprite* first_ = nullptr;
  engine::Sprite* second_ = nullptr;
  SwitchEventType state_ = SwitchEventType::first;
  Callback callback_;
  engine::Held<engine::TouchListener> listener_;
};
