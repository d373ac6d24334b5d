/*
 * Draws numbers and stars as rows of frames and a flower as a single one. The first frame is the
 * sprite itself and the others are its children, so the row moves, fades and hides as one.
 */
#include "Classes/scene/tree/tree_font.h"

#include <algorithm>

bool FrameRow::showFrames(const std::vector<std::string>& frames) {
  setCascadesOpacity(true);
  removeAllChildren();
  if (!setFrame(frames.front())) return false;
  float width = size().width;
  for (size_t i = 1; i < frames.size(); ++i) {
    Sprite* next = Sprite::createWithFrame(frames[i]);
    if (!next) return false;
    next->setAnchor({0, 0});
    next->setPosition(width, 0);
    addChild(next);
    width += next->size().width;
  }
  // An anchor counts in widths of the first frame alone. If that is 20 wide and the row 60, the
  // anchor is 1.5, which is 30 and thus the middle.
  if (size().width > 0) setAnchor({width / (2 * size().width), 0});
  return true;
}

bool TreeFont::init(int number, int style) {
  number_ = number;
  style_ = style;
  return Sprite::init() && updataTexture();
}

void TreeFont::setNumb(int number, int style) {
  if (number != number_ || style != style_) {
    number_ = number;
    style_ = style;
    updataTexture();
  }
  // Outside the test, so that places changed by setPos() take effect even for the same number.
  setPosition(places_[style != 0]);
}

void TreeFont::setPos(engine::Vec2 ofStyle0, engine::Vec2 ofOthers) {
  places_[0] = ofStyle0;
  places_[1] = ofOthers;
}

bool TreeFont::updataTexture() {
  std::vector<std::string> frames;
  // 12345 gives 2345, and 10007 just 7, without leading zeros. In style 1 that 7 is frame 17.png.
  for (const char digit : std::to_string(std::max(number_, 0) % 10000))
    frames.push_back(std::to_string(digit - '0' + 10 * style_) + ".png");
  return showFrames(frames);
}

bool TreeStar::setNumb(int count) {
  return showFrames(std::vector<std::string>(static_cast<size_t>(std::clamp(count, 1, 3)), "26.png"));
}

bool TreeFlw::setFlag(bool open) {
  open_ = open;
  return setFrame(open ? "24.png" : "23.png");
}
