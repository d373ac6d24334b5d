#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/draw/clipping_node.h"
#include "engine/draw/label.h"
#include "engine/input/layer.h"

// A marquee. One message after the other rises into a rectangle, slides left when it is too wide for it,
// and rises out again.
class ScrollLabel : public engine::Layer {
 public:
  struct BroadMessage {
    std::string colour;  // as color_text.h reads it, also for the messages after it; "" keeps the last one
    std::string text;
    std::string extra;  // not shown
  };

  static ScrollLabel* create(const engine::Rect& visible, std::string fontName, int fontSize);
  using Layer::init;
  bool init(const engine::Rect& visible, std::string fontName, int fontSize);

  // A message without a text is skipped.
  void addStringToQueue(std::string text, std::string colour, std::string extra);
  bool isScrolling() const { return label_ != nullptr; }
  // Called each time the last waiting message has gone.
  void setFinishCallfunc(std::function<void()> callback) { finished_ = std::move(callback); }
  void setDisplayTime(float seconds) { displayTime_ = seconds; }  // the pause after each message

  virtual const std::string& getFontName() const { return fontName_; }
  virtual void setFontName(std::string name) { fontName_ = std::move(name); }
  virtual int getFontSize() const { return fontSize_; }
  virtual void setFontSize(int size) { fontSize_ = size; }
  virtual engine::Color getFontColor() const { return fontColor_; }
  virtual void setFontColor(engine::Color color) { fontColor_ = color; }

 private:
  void initVisableRect(const engine::Rect& visible);
  void showNext();
  void switchLabel(const BroadMessage& message);
  engine::Action* scrollVertical() const;  // in spite of its name, the slide to the left
  void destroyLabel();

  std::deque<BroadMessage> queue_;
  engine::ClippingNode* clip_ = nullptr;
  engine::Label* label_ = nullptr;
  float displayTime_ = 0.5f;
  std::function<void()> finished_;
  std::string fontName_;
  int fontSize_ = 0;
  engine::Color fontColor_;
};
