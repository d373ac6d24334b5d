#pragma once

#include <functional>

#include "Classes/scene/common/base_dialog.h"

// An unseen layer over a screen that turns swipes into the moves of a sliding panel or of pages. It only
// watches: every touch also reaches what lies below.
//
//   addChild(ActionTouchLayer::create({.left = [this] { moveLeft(); }, .right = [this] { moveRight(); }}),
//   5);
class ActionTouchLayer : public BaseDialog {
 public:
  // Each may be left out.
  struct Moves {
    std::function<void()> up{};    // a swipe up from the lowest 250 points
    std::function<void()> down{};  // a swipe down from the top of a raised panel, or a touch just above it
    std::function<void()> left{};
    std::function<void()> right{};
  };

  static ActionTouchLayer* create(Moves moves) {
    return engine::createWith<ActionTouchLayer>(std::move(moves));
  }
  using BaseDialog::init;
  virtual bool init(Moves moves);

  virtual bool getTouch() const { return hearsTouches_; }
  virtual void setTouch(bool hears) { hearsTouches_ = hears; }

  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;
  void update(float seconds) override { elapsed_ += seconds; }

 private:
  void make(const std::function<void()>& move);

  Moves moves_;
  bool hearsTouches_ = true;
  float elapsed_ = 0;  // since the touch began
  engine::Vec2 start_;
};
