/*
 * Plays queued messages one at a time inside a clipped rectangle. addStringToQueue() starts a
 * message at once if none is showing; otherwise it waits in queue_. Each label runs one sequence
 * of rise, wait, slide, rise and pause, and the last step calls destroyLabel(), which starts the
 * next message or reports the end. label_ is the sign that a message is under way, so it must be
 * null before showNext() can go on.
 */
#include "framework/views/scroll_label.h"

#include <algorithm>

#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"
#include "framework/views/color_text.h"

namespace {
constexpr float kSwitchSeconds = 0.5f;
}

ScrollLabel* ScrollLabel::create(const engine::Rect& visible, std::string fontName, int fontSize) {
  return engine::createWith<ScrollLabel>(visible, std::move(fontName), fontSize);
}

bool ScrollLabel::init(const engine::Rect& visible, std::string fontName, int fontSize) {
  if (!Layer::init()) return false;
  initVisableRect(visible);
  setFontName(std::move(fontName));
  setFontSize(fontSize);
  return true;
}

void ScrollLabel::initVisableRect(const engine::Rect& visible) {
  const float width = visible.width, height = visible.height;
  engine::DrawNode* stencil = engine::DrawNode::create();
  stencil->polygon({{0, 0}, {width, 0}, {width, height}, {0, height}}, {}, 1, {});
  clip_ = engine::ClippingNode::create(stencil);
  clip_->setSize({width, height});
  clip_->setAnchor({0.5f, 0.5f});
  clip_->setPosition(visible.center());
  addChild(clip_);
}

void ScrollLabel::addStringToQueue(std::string text, std::string colour, std::string extra) {
  if (text.empty()) return;
  queue_.push_back({std::move(colour), std::move(text), std::move(extra)});
  showNext();
}

void ScrollLabel::showNext() {
  if (isScrolling() || queue_.empty()) return;
  // The message is passed as a reference into the queue, so it may only be popped afterwards.
  switchLabel(queue_.front());
  queue_.pop_front();
}

void ScrollLabel::switchLabel(const BroadMessage& message) {
  if (!message.colour.empty()) setFontColor(Color3BFromString(message.colour));
  const float height = clip_->size().height;
  label_ = engine::Label::create(message.text, fontName_, static_cast<float>(fontSize_));
  label_->setAlignment(engine::Align::center, engine::Align::start);
  label_->setColor(fontColor_);
  label_->setOpacity(0);
  label_->setAnchor({0, 0.5f});
  // The label's middle starts half a height below the rectangle, and each rise adds a full height.
  // For a height of 40 it goes from -20 to 20, the middle, and then to 60, out of sight at the
  // top.
  label_->setPosition(0, -height / 2);
  clip_->addChild(label_);

  const auto rise = [height](engine::Action* fade) {
    return engine::together({fade, engine::moveBy(kSwitchSeconds, {0, height})});
  };
  // The sequence is built now, so scrollVertical() needs label_ and its text already set in order
  // to measure them.
  label_->run(engine::sequence({rise(engine::fadeIn(kSwitchSeconds)), engine::wait(3), scrollVertical(),
                                rise(engine::fadeOut(kSwitchSeconds)), engine::wait(displayTime_),
                                engine::call([this] { destroyLabel(); })}));
}

engine::Action* ScrollLabel::scrollVertical() const {
  const float hidden = label_->size().width - clip_->size().width;
  const float way = hidden + 15;
  // A text of 500 in a rectangle of 300 hides 200, so it slides 215 in 2.15 seconds. Short ways
  // take 2 seconds.
  engine::Action* slide = hidden > 0 ? engine::moveBy(std::max(way * 0.01f, 2.f), {-way, 0}) : nullptr;
  return engine::sequence({slide, engine::wait(1.5f)});
}

void ScrollLabel::destroyLabel() {
  // The finish callback may drop the last other hold on this layer, so one is kept until the
  // method ends.
  const engine::Held<Node> alive = this;
  // Clears label_ before the removal, so that isScrolling() is false when showNext() asks.
  std::exchange(label_, nullptr)->removeFromParent();
  if (!queue_.empty()) return showNext();
  if (const auto finished = finished_) finished();
}
