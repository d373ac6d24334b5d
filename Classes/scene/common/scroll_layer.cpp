/*
 * Scrolls a tall map by one number, offset_, which drags, glides and eased jumps change and
 * update() turns into positions once a frame. A touch runs through began, moved and ended; its end
 * either springs back into the range or starts a glide from the way and time of the touch. While
 * nothing else moves the map, update() itself brings it back into the range. The zoom follows from
 * the offset, so it is worked out before the content and the background are placed.
 */
#include "Classes/scene/common/scroll_layer.h"

#include <algorithm>
#include <cmath>

#include "Classes/scene/common/ui.h"
#include "engine/base/log.h"
#include "framework/action_tween_ext.h"
#include "logic/screen_hooks.h"

namespace {

constexpr int kTweenTag = 1000;  // a jump or a spring back: only one runs at a time
constexpr float kSkyAboveContent = 1100;
// A longer frame counts as this much, so after a hitch the glide goes on from where it was instead
// of leaping ahead.
constexpr float kLongestFrame = 0.03f;
constexpr float kBraking = 2500;  // points a second, each second

// The zoom goes from far to near while the view comes down this stretch from the top of the range.
constexpr float kFarScale = 0.48f;
constexpr float kNearScale = 0.655f;
constexpr float kZoomStart = 800;
constexpr float kZoomEnd = 1700;

}  // namespace

bool ScrollLayer::init() {
  if (!ColorLayer::init()) return false;
  setSize({640, 1136});
  registerTouch();
  scheduleUpdate();
  return true;
}

// The base method is named in full because this class has its own setTouchEnabled(), which only
// sets the flag. The layer stays registered while the flag is off.
void ScrollLayer::registerTouch() {
  hearsTouches_ = true;
  Layer::setTouchEnabled(true, TouchMode::allAtOnce);
}

void ScrollLayer::setContentNode(engine::Node* node) {
  setContent(node);
  offset_ = 0;
  updataContent();
  addChild(node);
  node->setAnchor({0, 0});
  // Divided by the zoom because the layer scales its children: at the near zoom the shift on the
  // screen is again the plain centring offset.
  node->setPosition(centringOffset().x / kNearScale, 0);
  setScale(kNearScale);
}

void ScrollLayer::updataContent() {
  if (!content_) return;
  // With a height of 1136 and content of 5000 this is -4964, so the offset runs from -4964 to 0.
  // Content short enough to leave room gives a range from 0 upwards instead.
  const float room = size().height - content_->size().height - kSkyAboveContent;
  minOffset_ = std::min(room, 0.f);
  maxOffset_ = std::max(room, 0.f);
}

void ScrollLayer::setOffset(float fraction, float y, bool animated, float seconds) {
  setOffsetDirect(size().height * fraction - y, animated, seconds);
}

void ScrollLayer::setOffsetDirect(float target, bool animated, float seconds) {
  target = std::clamp(target, minOffset_, maxOffset_);
  resetspeed();
  if (!animated || seconds <= 0) {
    offset_ = target;
    // No time passes on the clock; this only places the content now rather than at the next frame.
    return update(0);
  }
  stopActionByTag(kTweenTag);
  if (offset_ != target) run(engine::ease::sineInOut(tweenOffset("skip", target, seconds)), kTweenTag);
}

engine::TimedAction* ScrollLayer::tweenOffset(const char* name, float target, float seconds) {
  return ActionTweenExt::create(seconds, name, offset_, target,
                                [this](float value, const std::string&) { offset_ = value; });
}

bool ScrollLayer::backscroll() {
  stopActionByTag(kTweenTag);
  const float inside = std::clamp(offset_, minOffset_, maxOffset_);
  if (inside == offset_) return false;
  // Starts from the offset as it is at this moment. The tag lets update() see that a spring back
  // is under way and not start it anew each frame.
  run(tweenOffset("back", inside, 0.2f), kTweenTag);
  return true;
}

void ScrollLayer::addOffset(float delta) {
  const bool furtherOut = (delta < 0 && offset_ < minOffset_) || (delta > 0 && offset_ > maxOffset_);
  // Beyond an end, a finger's 10 points move the map by 4, but only in the outward direction; the
  // way back is not slowed.
  offset_ += furtherOut ? delta * 0.4f : delta;
  if (!isOutBounce_) offset_ = std::clamp(offset_, minOffset_, maxOffset_);
}

void ScrollLayer::onTouchesBegan(const std::vector<engine::Touch>& touches) {
  if (!hearsTouches_) return;
  resetspeed();
  // A touch that is still current keeps its starting points, even though the glide has been
  // stopped above.
  if (touching_ || touches.empty()) return;
  touching_ = true;
  dragging_ = false;
  beginY_ = lastY_ = touches.front().pointIn(*this).y;
  beganAt_ = clock_;
}

bool ScrollLayer::followsTouch(const std::vector<engine::Touch>& touches) const {
  return hearsTouches_ && touching_ && !touches.empty() && !screenHooks().isInTutorial();
}

void ScrollLayer::onTouchesMoved(const std::vector<engine::Touch>& touches) {
  if (!followsTouch(touches)) return;
  const float y = touches.front().pointIn(*this).y;
  if (dragging_) {
    addOffset(y - std::exchange(lastY_, y));
  } else if (std::abs(y - lastY_) > 20) {
    // lastY_ follows in steps of more than 20 points while beginY_ stays, so the whole way counts
    // towards the slow offset. The move that starts the drag does not scroll, which keeps the map
    // from jumping by the distance already covered.
    dragging_ = !slowTouch_ || std::abs(y - beginY_) > static_cast<float>(slowOffset_);
    lastY_ = y;
  }
}

// An end that is not heard leaves the touch current: the next one goes on from its points.
void ScrollLayer::onTouchesEnded(const std::vector<engine::Touch>& touches) {
  if (!followsTouch(touches) || (slowTouch_ && !dragging_)) return;
  endY_ = touches.front().pointIn(*this).y;
  // Adds what the finger did after the last move that was taken in. A mere tap leaves lastY_ at
  // beginY_ and so moves nothing.
  if (std::abs(beginY_ - lastY_) > 15) addOffset(endY_ - lastY_);
  touching_ = false;
  endedAt_ = clock_;
  if (!backscroll()) autoscroll();
}

bool ScrollLayer::autoscroll() {
  const float way = endY_ - beginY_;
  const auto seconds = static_cast<float>(endedAt_ - beganAt_);
  resetspeed();
  if (std::abs(way) < 10 || seconds > 0.5f) return false;
  // A flick of 200 points in 0.1 s counts as 0.2 s and gives 1000 points a second; flingSpeed_ is
  // then 800. The lower limit on the time keeps very short touches from giving huge speeds, or a
  // division by zero.
  speed_ = way / std::max(seconds, 0.2f);
  flingSpeed_ = std::clamp(speed_, -800.f, 800.f);
  return true;
}

void ScrollLayer::update(float seconds) {
  seconds = std::min(seconds, kLongestFrame);
  clock_ += seconds;
  if (speed_ != 0) {
    glide(seconds);
  } else if (!touching_ && !actionByTag(kTweenTag)) {
    backscroll();
  }
  if (content_) placeContent();
}

void ScrollLayer::glide(float seconds) {
  float braking = seconds * kBraking;
  if (braking > std::abs(speed_)) return resetspeed();
  const bool beyondEnd = speed_ > 0 ? offset_ > maxOffset_ : offset_ < minOffset_;
  // Past the end a glide also loses a tenth of its limited starting speed each frame: 80 for a
  // flingSpeed_ of 800.
  if (beyondEnd) braking += std::abs(flingSpeed_) / 10;
  speed_ -= std::copysign(braking, speed_);
  addOffset(seconds * speed_);
  if (std::abs(speed_) < 50) resetspeed();
}

void ScrollLayer::placeContent() {
  // Must come first, since the offset on the screen is taken with the new scale.
  setScalePos();
  const float onScreen = offset_ * scale();
  if (background_) background_->move(onScreen - lastBgOffset_, scale(), size().height);
  content_->setY(offset_);
  lastBgOffset_ = onScreen;
}

void ScrollLayer::setScalePos() {
  // At 1250 points above minOffset_ the share is 450 / 900 = 0.5 and the zoom 0.5675. The layer
  // then rises by 0.0875 * 1136, about 99 points, to make up for the height it lost.
  const float share = (offset_ - minOffset_ - kZoomStart) / (kZoomEnd - kZoomStart);
  const float zoom = std::lerp(kFarScale, kNearScale, std::clamp(share, 0.f, 1.f));
  setScale(zoom);
  setY((kNearScale - zoom) * size().height);  // its upper edge stays in place
}

void ScrollLayer::onMouseScroll(float wheel) {
  constexpr float kSmallest = 0.5f;
  if (wheel >= 0 && mouseScale_ < kNearScale) mouseScale_ = std::min(mouseScale_ * 1.1f, kNearScale);
  if (wheel < 0 && mouseScale_ > kSmallest) mouseScale_ = std::max(mouseScale_ * 0.9f, kSmallest);
  setScale(mouseScale_);
  engine::log(engine::fillText("onMouseScroll  -----   getScrollY  = %f ", {wheel}));
}
