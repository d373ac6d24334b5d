#pragma once

#include <optional>

#include "Classes/config/level_groups.h"
#include "engine/stage/node.h"

class FruitBtn;

constexpr int firstStageOf(int treeLevel) { return kStagesOfTreeLevel * (treeLevel - 1) + 1; }
constexpr int lastStageOf(int treeLevel) { return kStagesOfTreeLevel * treeLevel; }

// What stands for the stages on a tree: for each a fruit to tap, its number, its stars and perhaps a flower.
class StageMarkers : public engine::Node {
 public:
  // A child's tag is ten times its stage, plus this.
  enum Part : int { kFruit = 0, kNumber = 1, kStars = 2, kFlower = 3 };

  static StageMarkers* create() { return engine::createWith<StageMarkers>(); }

  // Its fruit, which takes no tap yet; null without the skin's sheet. show() gives them their look.
  FruitBtn* add(int stage, engine::Vec2 place, std::optional<engine::Vec2> flowerPlace);
  void show(int stage, std::optional<int> stars, bool isCurrent);  // with stars, it is passed
  FruitBtn* fruit(int stage) const;                                // null for a stage that is not there

  // The fruit grows after one delay, number and stars fade in after the other.
  void popIn(int stage, float fruitDelay, float numberDelay);
  void endPopIn(int stage);
  void showOnlyAround(int piece);  // of the trunk, from 0 for the base

  static constexpr float kPopInStep = 0.08335f;  // from one stage to the next
  static constexpr float kNumbersFollow = 1.11689f;
  static constexpr float kNumbersFade = 0.2f;

 private:
  template <class Kind = engine::Node>
  Kind* part(int stage, Part which) const {
    return static_cast<Kind*>(childByTag(10 * stage + which));
  }
};
