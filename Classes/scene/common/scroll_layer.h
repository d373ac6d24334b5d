#pragma once

#include <optional>
#include <vector>

#include "engine/draw/color_layer.h"

// What moves behind a map, more slowly than the map does.
class ScrollBackground {
 public:
  // How far the map has moved on the screen since the last call, and the scroller's scale and height.
  virtual void move(float delta, float scale, float height) = 0;

 protected:
  ~ScrollBackground() = default;
};

// The scroller of a tree's map: drag, glide, eased jumps, and a zoom that shows the crown from further
// away than the trunk. The offset is the content's y: maxOffset shows the foot of the tree, minOffset the sky
// above its crown. Give it the anchor (0.5, 0), about which it zooms. It rests during the tutorial.
class ScrollLayer : public engine::ColorLayer {
 public:
  static ScrollLayer* create() { return engine::createWith<ScrollLayer>(); }
  bool init() override;

  // --- What it scrolls
  void setContentNode(engine::Node* node);  // adds it, and takes the range from its size
  void updataContent();                     // after that size has changed; the offset stays
  virtual engine::Node* getContent() const { return content_.get(); }
  virtual void setContent(engine::Node* node) { content_ = node; }  // only holds it
  virtual ScrollBackground* getBgLayer() const { return background_; }
  virtual void setBgLayer(ScrollBackground* background) { background_ = background; }  // must outlive its use

  // --- Where it stands. Targets are kept within the range.
  float getOffset() const { return offset_; }
  float getMinOffset() const { return minOffset_; }
  float getMaxOffset() const { return maxOffset_; }
  // Brings the content's height y to this share of the scroller's height, or to its middle.
  void setOffset(float fraction, float y, bool animated, float seconds);
  void setOffset(float y, bool animated, float seconds) { setOffset(0.5f, y, animated, seconds); }
  void setOffsetDirect(float target, bool animated, float seconds);
  void addOffset(float delta);  // as a finger would
  bool backscroll();            // ends an eased jump; true when it then springs back into the range
  bool autoscroll();            // glides on from the last touch; false when that was no flick
  void resetspeed() { speed_ = flingSpeed_ = 0; }
  void setScalePos();  // the zoom for the present offset

  // --- Fingers
  void setTouchEnabled(bool enabled) { hearsTouches_ = enabled; }
  // On: a drag begins only beyond the slow offset, so that a finger may shake the crown.
  virtual bool getSlowTouch() const { return slowTouch_; }
  virtual void setSlowTouch(bool slow) { slowTouch_ = slow; }
  virtual int getSlowOffset() const { return slowOffset_; }
  virtual void setSlowOffset(int points) { slowOffset_ = points; }
  // On: a drag may go beyond the range, against a resistance.
  virtual bool getIsOutBounce() const { return isOutBounce_; }
  virtual void setIsOutBounce(bool bounces) { isOutBounce_ = bounces; }

  void onTouchesBegan(const std::vector<engine::Touch>& touches) override;
  void onTouchesMoved(const std::vector<engine::Touch>& touches) override;
  void onTouchesEnded(const std::vector<engine::Touch>& touches) override;
  void onMouseScroll(float wheel);  // zooms; nothing calls it by itself
  void update(float seconds) override;

 private:
  void registerTouch();
  bool followsTouch(const std::vector<engine::Touch>& touches) const;
  engine::TimedAction* tweenOffset(const char* name, float target, float seconds);
  void glide(float seconds);
  void placeContent();

  engine::Held<engine::Node> content_;
  ScrollBackground* background_ = nullptr;
  float offset_ = 0;
  float minOffset_ = 0;
  float maxOffset_ = 0;
  float lastBgOffset_ = 0;  // on the screen
  float speed_ = 0;         // points a second, upwards
  float flingSpeed_ = 0;    // at the start of the glide, and limited
  float mouseScale_ = 1;

  bool hearsTouches_ = false;
  bool isOutBounce_ = false;
  bool slowTouch_ = false;
  int slowOffset_ = 100;

  // The present or the last touch, in the scroller's own space and on its clock
  bool touching_ = false;
  bool dragging_ = false;
  float beginY_ = 0;
  float lastY_ = 0;
  float endY_ = 0;
  double beganAt_ = 0;
  double endedAt_ = 0;
  double clock_ = 0;
};
