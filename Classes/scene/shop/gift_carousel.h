#pragma once

#include <array>
#include <functional>

#include "engine/draw/clipping_node.h"

// A window in which three pages go round: by a swipe, or by themselves when left alone. Its position is its
// middle, in the window's coordinates. It hears no touches itself; its owner hands them on.
class GiftCarousel : public engine::ClippingNode {
 public:
  static constexpr int kPages = 3;
  using Nodes = std::array<engine::Node*, kPages>;

  // It takes the pages; of the dots it shows that of the front page.
  static GiftCarousel* create(const Nodes& pages, const Nodes& dots) {
    return engine::createWith<GiftCarousel>(pages, dots);
  }
  using ClippingNode::init;
  bool init(const Nodes& pages, const Nodes& dots);

  std::function<void(int page)> onTap;  // pages count from 0
  int front() const { return front_; }
  engine::Node* page(int index) const { return pages_[static_cast<size_t>(index % kPages)]; }

  void press(engine::Vec2 point);  // one beside it begins no gesture
  void drag(engine::Vec2 offset);  // from where the finger went down
  void release();

  void tick();  // it slides at every third, while it shows and no finger holds it
  void restartTicks() { ticks_ = 0; }

 private:
  enum class Gesture { none, pressed, dragging };

  void holdPages(float x);
  void moveEnd(float dragX);
  void showDot();

  Nodes pages_{};
  Nodes dots_{};
  int front_ = 0;
  int ticks_ = 0;
  Gesture gesture_ = Gesture::none;
  float dragX_ = 0;
};
