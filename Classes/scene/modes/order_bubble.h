#pragma once

#include <string>

#include "engine/draw/sprite.h"

namespace engine {
class Label;
}

inline constexpr char kTickPicture[] = "ui/dljli/QD_yiling.png";
inline constexpr char kCountFramePicture[] = "ui/gq/order_fruit_num_frame.png";

// The speech bubble of a Customer: what it wants, and how many. Hidden until it pops in.
class OrderBubble : public engine::Sprite {
 public:
  static OrderBubble* create(const std::string& picture, engine::Node* icon);  // the icon may be null
  using Sprite::init;
  bool init(const std::string& picture, engine::Node* icon);

  void showCount(const std::string& text);  // from three characters on in a wider frame
  void popIn();
  void takePiece();
  void tickOff();  // then it shrinks, and removes itself
  void close();    // hides the count. From then on it does none of the above

 private:
  void settle();

  engine::Node* icon_ = nullptr;
  engine::Sprite* frame_ = nullptr;
  engine::Label* count_ = nullptr;
  bool isWide_ = false;
  bool isClosed_ = false;
};
