#pragma once

#include <functional>

#include "engine/input/touch.h"
#include "engine/stage/node.h"

namespace engine {

// Base of everything a finger can press. Its anchor is its middle.
//
// A widget takes a touch that goes down inside its box when its touch is on, it is enabled, it and
// all its parents are visible and every clipping panel above it shows the point. It then swallows
// the touch, also without a handler; every other widget lets it fall through to what lies below.
// Opacity does not matter.
//
// A click is a press that is released inside. On a widget that lets touches through, or that lies
// in a scrolling view, a drag of more than 15 from the start ends the press.
class Widget : public Node {
 public:
  static constexpr float kDragLimit = 15;

  static Widget* create();
  Widget();
  ~Widget() override;
  bool init() override;

  bool isTouchEnabled() const { return listener_.get() != nullptr; }
  void setTouchEnabled(bool enabled);  // leaves the look alone
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);  // off: no touches, and bright goes off; on: bright too
  bool isBright() const { return bright_; }
  void setBright(bool bright) { bright_ = bright; }  // only the look
  // Takes touches without swallowing them: a drag may begin here.
  bool letsThrough() const { return letsThrough_; }
  void setLetsThrough(bool lets);

  // A click first calls the one common callback (the sound, with the widget's mark), then the
  // widget's own handler, which may free the widget. Widgets that no one listens to make no click.
  using Handler = std::function<void(Widget*)>;
  void setClickHandler(Handler handler) { clickHandler_ = std::move(handler); }
  static void setCommonClick(std::function<void(Widget*, int mark)> callback);
  int soundMark() const { return soundMark_; }
  void setSoundMark(int mark) { soundMark_ = mark; }
  // Hears a press begin and end or be cancelled, apart from the click.
  void setPressHandler(std::function<void(Widget*, TouchPhase)> handler) {
    pressHandler_ = std::move(handler);
  }
  bool isPressed() const { return pressed_; }             // a finger is down on it and still inside
  int64_t pressChanged() const { return pressChanged_; }  // when that last changed, in uptimeMillis()

  // A copy with everything below it: names, tags, texts, pictures, places, flags. No callbacks, no
  // user objects, no actions. Children that are neither widgets nor plain nodes are left out.
  Widget* clone() const;

  void onExit() override;

  // The scrolling view that follows a touch: this one, or the nearest above it that takes touches.
  Widget* scrollingView();
  virtual bool isScrollingView() const { return false; }
  virtual void followTouch(TouchPhase, const Touch&) {}
  // Whether children that stand at this point of the world show there.
  virtual bool showsChildrenAt(Vec2 /*world*/) const { return true; }

 protected:
  // For clone(): an empty widget of the same kind, and all that this kind adds to a widget.
  virtual Widget* makeAlike() const { return create(); }
  virtual void copyFrom(const Widget& other);
  static void copyChildren(const Node& from, Node& to);

  virtual bool answersClicks() const { return clickHandler_ != nullptr; }
  virtual void onClick(const Touch&) {}  // between the common callback and the handler

 private:
  bool isHitBy(const Touch& touch) const;
  bool isDrag(const Touch& touch);
  bool touchBegan(const Touch& touch);
  void touchMoved(const Touch& touch);
  void touchEnded(const Touch& touch);
  void endPress(TouchPhase phase, const Touch& touch);
  void setPressed(bool pressed);
  void click(const Touch& touch);

  Held<TouchListener> listener_;
  Handler clickHandler_;
  std::function<void(Widget*, TouchPhase)> pressHandler_;
  int soundMark_ = 0;
  bool enabled_ = true;
  bool bright_ = true;
  bool letsThrough_ = false;

  bool held_ = false;  // a finger went down here and may still click
  bool pressed_ = false;
  int64_t pressChanged_ = -1000000;
  Touch touch_;        // the finger that is down
  Held<Widget> view_;  // follows that finger
};

}  // namespace engine
