#pragma once

#include <functional>
#include <vector>

#include "Classes/scene/play/base_game_layer.h"

namespace engine {
class Skeleton;
}

// What the layers of all modes share.
class ModeLayer : public BaseGameLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;  // the mode's scenery (play/scenery.h)
  void settimescale(float scale) override;

 protected:
  // They keep their own pace when the level is sped up. Nulls are passed over.
  virtual std::vector<engine::Skeleton*> animals() const = 0;

  // The goal is reached: no more moves count, and after a while the banner comes, or what the mode shows in
  // its place. False, and nothing happens, when it was reached already.
  bool winAfter(float seconds, std::function<void()> show = {});
  // Locks the board for that long. Then it looks for matches again, and goes on.
  void holdBoardFor(float seconds);
  void addLivingScenery(const char* skeleton, engine::Vec2 place);  // what moves before the background
  void showDoubled(const GameTile& tile);                           // the mark over a piece that counts twice
  // Three different animals come to the counter and cheer. The dialog of the win waits for them.
  void addCheeringAnimals();
  static float counterPlace(int index);  // the x of the three places at the counter
};

// On a phone with a notch the animals are smaller, by a factor of their own.
float scaleUnderNotch(float factor);
