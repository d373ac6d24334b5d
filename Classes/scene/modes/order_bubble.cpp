/*
 * Builds a bubble from an icon and a count in a frame, and animates it as a whole. Each animation
 * of the bubble first calls settle(), so that a new one starts from rest and not from the middle
 * of the last. close() ends this for good: the public methods that change or animate the bubble
 * check its flag first.
 */
#include "Classes/scene/modes/order_bubble.h"

#include <algorithm>

#include "Classes/scene/modes/pop_in.h"
#include "Classes/scene/play/pictures.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"

using namespace engine;

OrderBubble* OrderBubble::create(const std::string& picture, Node* icon) {
  return createWith<OrderBubble>(picture, icon);
}

bool OrderBubble::init(const std::string& picture, Node* icon) {
  if (!Sprite::init()) return false;
  setPicture(picture);
  setName("order");
  setVisible(false);
  // An empty node stands in for a missing icon, so the other methods need no null check.
  icon_ = icon ? icon : Node::create();
  icon_->setPosition(53, 60);
  addChild(icon_);
  frame_ =
      addPicture(*this, kCountFramePicture, icon_->position() + Vec2{35, 15 - icon_->size().height / 2}, 3);
  count_ = addDigits(*frame_, kSmallDigits, 0, middleOf(*frame_));
  count_->setName("count");
  return true;
}

void OrderBubble::showCount(const std::string& text) {
  if (isClosed_) return;
  // The flag lets this happen once, so the shift by 5 does not add up; a shorter text later keeps
  // the wide frame.
  if (text.size() >= 3 && !std::exchange(isWide_, true)) {
    frame_->setPicture("ui/gq/order_fruit_num_frame1.png");
    frame_->setX(frame_->x() + 5);
    count_->setPosition(middleOf(*frame_));
  }
  count_->setText(text);
  // Measured after the new text is set. In a frame 40 wide, a text of 40 shrinks to 0.8; a short
  // one is not enlarged.
  count_->setScale(std::clamp((frame_->size().width - 8) / count_->size().width, 0.5f, 1.0f));
}

void OrderBubble::popIn() {
  if (isClosed_) return;
  settle();  // a piece may just have come
  popInFromCorner(*this);
  popInIcon(*icon_);
  popInCount(*frame_);
}

void OrderBubble::settle() {
  // A swelling cut off halfway would leave its scale behind, hence the reset to 1.
  stopAllActions();
  setScale(1);
}

void OrderBubble::takePiece() {
  if (isClosed_) return;
  settle();
  run(swell());
}

void OrderBubble::tickOff() {
  if (isClosed_) return;
  settle();
  run(sequence({swell(), wait(0.12f), scaleTo(0.2f, 0), removeSelf()}));
  const auto throb = [] { return sequence({scaleTo(0.12f, 1.1f), scaleTo(0.12f, 1)}); };
  Sprite* tick = addPicture(*this, kTickPicture, {65, 40}, 4);
  tick->setOpacity(0);
  tick->run(sequence({fadeIn(0.12f), wait(0.15f), throb()}));
  // The wait is the tick's 0.12 and 0.15 together, so both throb at the same time.
  icon_->run(sequence({wait(0.27f), throb()}));
}

void OrderBubble::close() {
  isClosed_ = true;
  frame_->setVisible(false);
}
