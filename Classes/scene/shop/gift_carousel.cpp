/*
 * Slides three pages round in a clipped window, by finger or by itself. press(), drag() and
 * release() follow one touch, with gesture_ telling a tap from a drag; tick() turns the page while
 * nobody touches it. Both ways end in moveEnd(), which animates the pages, moves front_ on if the
 * page turns, and shows the matching dot. holdPages() stops running slides and sets the pages side
 * by side before new movement starts.
 */
#include "Classes/scene/shop/gift_carousel.h"

#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"

namespace {

constexpr engine::Rect kWindow{-285, -125, 570, 250};
constexpr float kPageStep = 575;
constexpr float kTapWithin = 15;
constexpr float kTurnsBeyond = 30;
constexpr int kTicksPerSlide = 3;
constexpr int kNext = 1, kPrevious = 2;  // counted on from the front page

}  // namespace

bool GiftCarousel::init(const Nodes& pages, const Nodes& dots) {
  engine::DrawNode* window = engine::DrawNode::create();
  window->rectangle(kWindow, {});
  setStencil(window);
  pages_ = pages;
  dots_ = dots;
  for (Node* shown : pages) addChild(shown);
  holdPages(0);
  showDot();
  return true;
}

void GiftCarousel::holdPages(float x) {
  for (Node* shown : pages_) shown->stopAllActions();
  page(front_)->setPosition(x, 0);
  page(front_ + kNext)->setPosition(x + kPageStep, 0);
  page(front_ + kPrevious)->setPosition(x - kPageStep, 0);
}

void GiftCarousel::showDot() {
  for (size_t i = 0; i < dots_.size(); ++i) dots_[i]->setVisible(static_cast<int>(i) == front_);
}

void GiftCarousel::press(engine::Vec2 point) {
  if (!isVisible() || !kWindow.contains(point - position())) return release();
  gesture_ = Gesture::pressed;
  dragX_ = 0;
  holdPages(0);
}

void GiftCarousel::drag(engine::Vec2 offset) {
  if (gesture_ == Gesture::none) return;
  // Stays a drag even if the finger comes back, so no tap follows.
  if (offset.length() > kTapWithin) gesture_ = Gesture::dragging;
  dragX_ = offset.x;
  holdPages(dragX_);
}

void GiftCarousel::release() {
  const Gesture ended = std::exchange(gesture_, Gesture::none);
  if (ended == Gesture::none) return;
  moveEnd(dragX_);
  // A tap moved at most 15, less than the 30 that turns a page, so front_ is still the page that
  // was touched.
  if (ended == Gesture::pressed && onTap) onTap(front_);
}

void GiftCarousel::moveEnd(float dragX) {
  const auto move = [this](int offset, float seconds, float x) {
    page(front_ + offset)->run(engine::moveTo(seconds, {x, 0}));
  };
  if (std::abs(dragX) > kTurnsBeyond) {
    const int coming = dragX > 0 ? kPrevious : kNext;
    move(0, 0.3f, dragX > 0 ? kPageStep : -kPageStep);
    move(coming, 0.3f, 0);
    // Changed after the moves, which count from the old front page. From page 0 of three, a drag
    // to the right gives (0 + 2) % 3 = 2.
    front_ = (front_ + coming) % kPages;
  } else {
    move(0, 0.2f, 0);
    move(kNext, 0.2f, kPageStep);
    move(kPrevious, 0.2f, -kPageStep);
  }
  showDot();
  restartTicks();
}

void GiftCarousel::tick() {
  if (!isVisible() || gesture_ != Gesture::none || ++ticks_ < kTicksPerSlide) return;
  holdPages(0);
  // Beyond kTurnsBeyond to the left, so it acts like a drag to the next page.
  moveEnd(-50);
}
