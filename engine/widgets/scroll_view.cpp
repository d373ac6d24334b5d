/*
 * Moves an inner node about behind a clipping panel. A finger goes through followTouch() to
 * drag(), which moves the content and keeps a running speed, and on release to letGo(), which
 * starts a Glide to where that speed would lead. Drags, glides and calls to the inner node's
 * setPosition() meet in moveInner(), which clamps the place and then calls onScrolled(). Inner's
 * overrides lead back to the view, so the view itself calls Node's versions directly.
 */
#include "engine/widgets/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr int kGlideTag = 1;
constexpr float kGlideSeconds = 0.6f;
constexpr float kSpringSeconds = 0.2f;
constexpr float kSlowestGlide = 50;   // units a second; a slower finger just lets go
constexpr int64_t kRestMillis = 100;  // a finger that stood still so long has no speed any more
constexpr float kFarthestPull = 80;

}  // namespace

class ScrollView::Inner : public Node {
 public:
  bool init(ScrollView* owner) {
    this->owner = owner;
    return Node::init();
  }
  void setPosition(Vec2 place) override {
    if (!owner) return Node::setPosition(place);
    owner->inner();  // lays out what is due
    stopActionByTag(kGlideTag);
    owner->moveInner(place);
  }
  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override {
    if (!owner) return Node::visit(painter, parentToWorld, parentOpacity);
    owner->visitInner(painter, parentToWorld, parentOpacity);
  }
  ScrollView* owner = nullptr;  // null once it is gone
};

// A move that starts at full speed and comes evenly to a halt.
class ScrollView::Glide : public TimedAction {
 public:
  bool init(float seconds, Vec2 end) {
    end_ = end;
    return TimedAction::init(seconds);
  }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    start_ = target->position();
  }
  void update(float share) override {
    // The rest of the way shrinks as a square: at share 0.5 a quarter is left, at 1 nothing.
    const float left = (1 - share) * (1 - share);
    if (ScrollView* owner = static_cast<Inner*>(target())->owner) {
      owner->moveInner(end_ + (start_ - end_) * left, true);
    }
  }

 private:
  Vec2 start_;
  Vec2 end_;
};

ScrollView* ScrollView::create(Size size, Direction direction) {
  ScrollView* view = createWith<ScrollView>();
  if (!view) return nullptr;
  view->setSize(size);
  view->setDirection(direction);
  return view;
}

ScrollView::~ScrollView() {
  // Others may still hold the inner node, which from then on acts as a plain Node.
  if (inner_) static_cast<Inner*>(inner_.get())->owner = nullptr;
}

bool ScrollView::init() {
  if (!Panel::init()) return false;
  setClips(true);
  setTouchEnabled(true);
  inner_ = createWith<Inner>(this);
  if (!inner_) return false;
  addChild(inner_.get());
  return true;
}

Node* ScrollView::inner() { return inner_.get(); }

void ScrollView::visitInner(Painter& painter, const Transform& toWorld, float opacity) {
  // Without the Node:: this would enter Inner::visit(), which calls back here without end.
  inner_->Node::visit(painter, toWorld, opacity);
}

void ScrollView::setInnerSize(Size size) {
  resizeInner({std::max(size.width, this->size().width), std::max(size.height, this->size().height)});
}

void ScrollView::setSize(Size size) {
  if (!inner_ || this->size() == size) return Panel::setSize(size);
  // Keeps the content's top edge in place: with a view 100 high, content 300 high at y -150 gives
  // -50, and a view of 120 then sets y to -130.
  const float top = fromTop();
  Panel::setSize(size);
  inner_->setSize({std::max(inner_->size().width, size.width), std::max(inner_->size().height, size.height)});
  moveInner({inner_->x(), size.height - inner_->size().height - top});
}

float ScrollView::fromTop() const { return size().height - inner_->size().height - inner_->y(); }

void ScrollView::resizeInner(Size wanted) {
  const float top = fromTop();
  inner_->setSize(wanted);
  moveInner({inner_->x(), size().height - wanted.height - top});
}

// Only drags and glides pass mayPull, and a pull past the edge needs bounces_ as well.
void ScrollView::moveInner(Vec2 place, bool mayPull) {
  inner_->Node::setPosition(clamped(place, mayPull && bounces_ ? kFarthestPull : 0));
  onScrolled();
}

Vec2 ScrollView::clamped(Vec2 place, float beyond) const {
  // Content that is shorter than the view hangs at its top.
  const Vec2 room{size().width - inner_->size().width, size().height - inner_->size().height};
  const float pullX = direction_ == Direction::vertical ? 0 : beyond;
  const float pullY = direction_ == Direction::horizontal ? 0 : beyond;
  // A vertical view 100 high with content 300 high allows y from -200 to 0, or from -280 to 80
  // with a pull of 80. For content 60 high both limits are 40 without a pull.
  return {std::clamp(place.x, std::min(room.x, 0.0f) - pullX, pullX),
          std::clamp(place.y, room.y - pullY, std::max(room.y, 0.0f) + pullY)};
}

void ScrollView::jumpToPercent(float percent) {
  Node* content = inner();
  content->stopActionByTag(kGlideTag);
  const float share = std::clamp(percent, 0.0f, 100.0f) / 100;
  const Size room = content->size();
  Vec2 place = content->position();
  // The share is turned round because y grows upwards: with view 100 and content 300, 0 percent is
  // -200, the top, and 100 percent is 0.
  if (direction_ != Direction::horizontal) place.y = (size().height - room.height) * (1 - share);
  if (direction_ != Direction::vertical) place.x = (size().width - room.width) * share;
  content->setPosition(place);
}

void ScrollView::followTouch(TouchPhase phase, const Touch& touch) {
  if (finger_ != kNoFinger && finger_ != touch.finger) return;  // one finger drags at a time
  switch (phase) {
    case TouchPhase::began:
      finger_ = touch.finger;
      inner()->stopActionByTag(kGlideTag);
      dragging_ = false;
      speed_ = {};
      lastMove_ = uptimeMillis();
      break;
    case TouchPhase::moved:
      drag(touch);
      break;
    case TouchPhase::ended:
    case TouchPhase::cancelled:
      // A cancelled touch throws nothing, but after a drag letGo() still brings pulled content
      // back.
      if (phase == TouchPhase::cancelled) speed_ = {};
      if (dragging_) letGo();
      dragging_ = false;
      finger_ = kNoFinger;
      break;
  }
}

void ScrollView::drag(const Touch& touch) {
  const auto along = [this](Vec2 step) {
    return Vec2{direction_ == Direction::vertical ? 0 : step.x,
                direction_ == Direction::horizontal ? 0 : step.y};
  };
  if (!dragging_ && along(touch.point - touch.start).length() <= kDragLimit) return;
  dragging_ = true;
  // Both points are taken in the view's own coordinates, so the content keeps up with the finger
  // in a scaled view too.
  const Vec2 step = along(touch.pointIn(*this) - ownPoint(touch.previous));
  const int64_t now = uptimeMillis();
  // At least one frame's time, so that reports close together don't give a huge speed.
  const float seconds = std::max(static_cast<float>(now - lastMove_) / 1000, Stage::get().frameInterval());
  speed_ = (speed_ + step / seconds) / 2;  // evens out uneven reports
  lastMove_ = now;
  const Vec2 place = inner_->position();
  const bool beyond = bounces_ && place != clamped(place);
  // Past the edge the content resists: 10 units of finger move it 4.
  moveInner(place + step * (beyond ? 0.4f : 1.0f), true);
}

void ScrollView::letGo() {
  if (uptimeMillis() - lastMove_ > kRestMillis || speed_.length() < kSlowestGlide) speed_ = {};
  const Vec2 place = inner_->position();
  // A move that slows down evenly covers half of what its first speed would.
  const Vec2 end = clamped(restingPlace(clamped(place + speed_ * (kGlideSeconds / 2))));
  if (end == place) return;
  inner_->run(createWith<Glide>(speed_ == Vec2{} ? kSpringSeconds : kGlideSeconds, end), kGlideTag);
}

void ScrollView::copyFrom(const Widget& other) {
  Panel::copyFrom(other);
  const auto& view = static_cast<const ScrollView&>(other);
  setDirection(view.direction_);
  bounces_ = view.bounces_;
  // Both sizes come before moveInner(), whose limits depend on them. The inner size follows the
  // view's, as setSize() may enlarge it.
  setSize(view.size());
  inner_->setSize(view.inner_->size());
  copyChildren(*view.inner_, *inner_);
  moveInner(view.inner_->position());
}

}  // namespace engine
