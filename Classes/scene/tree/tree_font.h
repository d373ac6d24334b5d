#pragma once

#include <string>
#include <vector>

#include "engine/draw/sprite.h"

// What belongs to a stage's marker. All are frames of the trunk skin's sheet, which must be loaded; without
// it create() gives null.

// A row of frames that stands on its position, centred. It is itself the first of them.
class FrameRow : public engine::Sprite {
 protected:
  bool showFrames(const std::vector<std::string>& frames);
};

// The last four digits of a number. Style 0 is that of a stage that is not passed.
class TreeFont : public FrameRow {
 public:
  static TreeFont* create(int number, int style) { return engine::createWith<TreeFont>(number, style); }
  using Sprite::init;
  bool init(int number, int style);

  void setNumb(int number, int style);  // and moves to that style's place
  void setPos(engine::Vec2 ofStyle0, engine::Vec2 ofOthers);

 private:
  bool updataTexture();

  int number_ = 0;
  int style_ = 0;
  engine::Vec2 places_[2];
};

// One to three stars.
class TreeStar : public FrameRow {
 public:
  static TreeStar* create(int count) { return engine::createWith<TreeStar>(count); }
  using Sprite::init;
  bool init(int count) { return Sprite::init() && setNumb(count); }
  bool setNumb(int count);
};

// A flower, which opens when the stage beside it is passed.
class TreeFlw : public engine::Sprite {
 public:
  static TreeFlw* create(bool open) { return engine::createWith<TreeFlw>(open); }
  using Sprite::init;
  bool init(bool open) { return Sprite::init() && setFlag(open); }
  bool setFlag(bool open);
  bool isOpen() const { return open_; }

 private:
  bool open_ = false;
};
