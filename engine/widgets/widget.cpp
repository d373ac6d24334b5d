/*
 * Gives nodes touch handling, clicks and copying. While touch is enabled, a widget has a listener
 * that leads to touchBegan, touchMoved and touchEnded; these follow one finger and pass its
 * touches on to a scrolling view around the widget. Release, cancelling, disabling and leaving the
 * scene all finish the press through endPress. Handlers may remove the widget or replace
 * themselves, so the touch methods hold the widget and call copies of the handlers.
 */
#include "engine/widgets/widget.h"

#include <typeinfo>
#include <utility>

#include "engine/base/clock.h"
#include "engine/widgets/action_number.h"
#include "engine/widgets/window_panel.h"

namespace engine {
namespace {

std::function<void(Widget*, int)>& commonClick() {
  static auto* callback = new std::function<void(Widget*, int)>;
  return *callback;
}

void copyPlace(const Node& from, Node& to) {
  to.setName(from.name());
  to.setTag(from.tag());
  to.setZ(from.z());
  to.setAnchor(from.anchor());
  to.setIgnoresAnchorForPosition(from.ignoresAnchorForPosition());
  to.setSize(from.size());
  to.setPosition(from.position());
  to.setScale(from.scaleX(), from.scaleY());
  to.setRotation(from.rotation());
  to.setVisible(from.isVisible());
  to.setOpacity(from.opacity());
  to.setCascadesOpacity(from.cascadesOpacity());
  to.setColor(from.color());
  // Of the components only these two are copied. Others, and running actions, stay behind.
  if (const auto* number = from.component<ActionNumber>()) {
    ActionNumber::lend(to, number->number, number->custom).shift = number->shift;
  }
  if (const auto* hold = from.component<WindowHold>()) {
    const auto copy = Held<WindowHold>::adopt(new WindowHold(*hold));
    to.addComponent(copy.get());
  }
}

}  // namespace

Widget* Widget::create() { return createWith<Widget>(); }
Widget::Widget() = default;
Widget::~Widget() = default;

bool Widget::init() {
  setAnchor({0.5f, 0.5f});
  return Node::init();
}

void Widget::setTouchEnabled(bool enabled) {
  if (enabled == isTouchEnabled()) return;
  if (!enabled) {
    Input::get().remove(listener_.get());
    listener_ = nullptr;
    endPress(TouchPhase::cancelled, touch_);
    return;
  }
  listener_ = Held<TouchListener>::adopt(new TouchListener);
  listener_->swallows = !letsThrough_;
  listener_->began = [this](const Touch& touch) { return touchBegan(touch); };
  listener_->moved = [this](const Touch& touch) { touchMoved(touch); };
  listener_->ended = [this](const Touch& touch) { touchEnded(touch); };
  listener_->cancelled = [this](const Touch& touch) {
    // Input may cancel a finger that this widget ignores; that must not end the press of the one
    // it follows.
    if (touch.finger == touch_.finger) endPress(TouchPhase::cancelled, touch);
  };
  Input::get().add(listener_.get(), this);
}

void Widget::setEnabled(bool enabled) {
  enabled_ = enabled;
  bright_ = enabled;
  if (!enabled) endPress(TouchPhase::cancelled, touch_);
}

void Widget::setLetsThrough(bool lets) {
  letsThrough_ = lets;
  if (listener_) listener_->swallows = !lets;
}

void Widget::setCommonClick(std::function<void(Widget*, int)> callback) {
  commonClick() = std::move(callback);
}

void Widget::onExit() {
  endPress(TouchPhase::cancelled, touch_);
  Node::onExit();
}

Widget* Widget::scrollingView() {
  // The search begins with the widget itself, so a scrolling view finds itself. Views that are
  // disabled or take no touches are passed over in favor of one further out.
  for (Node* node = this; node; node = node->parent()) {
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && widget->isScrollingView() && widget->isTouchEnabled() && widget->enabled_) return widget;
  }
  return nullptr;
}

bool Widget::isHitBy(const Touch& touch) const {
  if (!enabled_ || !isVisibleWithParents()) return false;
  if (!Rect{0, 0, size().width, size().height}.contains(touch.pointIn(*this))) return false;
  // A parent that hides its children at this point, such as one that clips, also keeps them from
  // being hit there.
  for (const Node* node = parent(); node; node = node->parent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->showsChildrenAt(touch.point)) return false;
  }
  return true;
}

bool Widget::isDrag(const Touch& touch) {
  // Distance alone makes no drag. Where nothing could scroll, the finger may wander off and
  // return, and the release still clicks.
  return touch.point.distanceTo(touch.start) > kDragLimit && (letsThrough_ || scrollingView());
}

bool Widget::touchBegan(const Touch& touch) {
  if (!isHitBy(touch)) return false;
  // view_ is asked too because a drag clears held_ while the view still follows the first finger.
  // touch_ stays as it is, so the second finger's moves and release are ignored.
  if (held_ || view_) return true;  // a second finger changes nothing
  touch_ = touch;
  held_ = true;
  setPressed(true);
  // What lets the touch through leaves it to the views below to hear it themselves.
  view_ = letsThrough_ && !isScrollingView() ? nullptr : scrollingView();
  const Held<Widget> alive = this;
  if (const Held<Widget> view = view_) view->followTouch(TouchPhase::began, touch);
  if (const auto handler = pressHandler_) handler(this, TouchPhase::began);
  return true;
}

void Widget::touchMoved(const Touch& touch) {
  if (touch.finger != touch_.finger) return;
  touch_ = touch;
  const Held<Widget> alive = this;
  if (const Held<Widget> view = view_) view->followTouch(TouchPhase::moved, touch);
  if (!held_) return;
  if (isDrag(touch)) {
    // The press ends here for good, and moving back won't click. view_ stays set, so the view
    // hears the rest of the drag.
    held_ = false;
    setPressed(false);
    if (const auto handler = pressHandler_) handler(this, TouchPhase::cancelled);
  } else {
    setPressed(isHitBy(touch));
  }
}

void Widget::touchEnded(const Touch& touch) {
  if (touch.finger != touch_.finger) return;
  const Held<Widget> alive = this;
  // Worked out first, because endPress clears held_. enabled_ is asked again afterwards, since a
  // press handler may have disabled the widget.
  const bool clicked = held_ && isHitBy(touch) && !isDrag(touch);
  endPress(TouchPhase::ended, touch);
  if (clicked && enabled_) click(touch);
}

void Widget::endPress(TouchPhase phase, const Touch& touch) {
  // The state is copied and cleared before anyone is called. If a handler disables or removes the
  // widget, the nested endPress finds nothing to end, and no handler hears the same end twice.
  const Held<Widget> view = view_;
  const bool wasHeld = held_;
  view_ = nullptr;
  held_ = false;
  setPressed(false);
  if (view) view->followTouch(phase, touch);
  if (const auto handler = wasHeld ? pressHandler_ : nullptr) handler(this, phase);
}

void Widget::setPressed(bool pressed) {
  // The time moves only on a real change, not with each touch that keeps the state.
  if (std::exchange(pressed_, pressed) != pressed) pressChanged_ = uptimeMillis();
}

void Widget::click(const Touch& touch) {
  if (answersClicks()) {
    if (const auto callback = commonClick()) callback(this, soundMark_);
  }
  onClick(touch);
  if (const Handler handler = clickHandler_) handler(this);
}

Widget* Widget::clone() const {
  Widget* copy = makeAlike();
  if (!copy) return nullptr;
  copy->copyFrom(*this);
  copyPlace(*this, *copy);
  copyChildren(*this, *copy);
  return copy;
}

void Widget::copyFrom(const Widget& other) {
  setLetsThrough(other.letsThrough_);
  setTouchEnabled(other.isTouchEnabled());
  // Set directly, because setEnabled would overwrite the brightness.
  enabled_ = other.enabled_;
  bright_ = other.bright_;
  soundMark_ = other.soundMark_;
}

void Widget::copyChildren(const Node& from, Node& to) {
  for (const Held<Node>& child : from.children()) {
    const Node& node = *child;
    if (const auto* widget = dynamic_cast<const Widget*>(&node)) {
      to.addChild(widget->clone());
    } else if (typeid(node) == typeid(Node)) {
      Node* copy = Node::create();
      copyPlace(node, *copy);
      copyChildren(node, *copy);
      to.addChild(copy);
    }
  }
}

}  // namespace engine
