#pragma once

#include <functional>

#include "engine/stage/node.h"

class SpriteBtn;

// The chest beside a stage that has a reward. For any other stage it is empty, and takes no tap.
class TreeGift : public engine::Node {
 public:
  static TreeGift* create(int stage) { return engine::createWith<TreeGift>(stage); }
  using Node::init;
  bool init(int stage);

  void addClickEventListener(std::function<void()> clicked);
  SpriteBtn* getGiftbtn() const { return button_; }

 private:
  SpriteBtn* button_ = nullptr;
};

// What a stage gives once it is passed. No item: nothing, or nothing that the game knows.
struct StagePrize {
  int item = 0;
  int count = 0;
};
StagePrize prizeOfStage(int stage);
bool isStagePrizeWaiting(int stage);  // the stage has a reward that was not taken
