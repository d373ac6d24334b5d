/*
 * Keeps the markers of the stages as children that are found again by tag, so the parts of one
 * stage need no record of their own. add() creates them, and show() must follow to give them the
 * look of a stage that is ahead, current or passed. A user object on a child marks it as hidden
 * for good until show() takes the mark away; popIn() and showOnlyAround() both heed it.
 */
#include "Classes/scene/tree/stage_markers.h"

#include <cstdlib>

#include "Classes/scene/tree/sprite_btn.h"
#include "Classes/scene/tree/tree_font.h"
#include "engine/stage/actions.h"

namespace {

constexpr engine::Vec2 kNumberBelow{-5, -30};
constexpr engine::Vec2 kNumberOnFruit{-5, 20};
constexpr engine::Vec2 kStarsOffset{-5, -35};

}  // namespace

FruitBtn* StageMarkers::add(int stage, engine::Vec2 place, std::optional<engine::Vec2> flowerPlace) {
  FruitBtn* marker = FruitBtn::create(FruitBtn::Kind::ahead);
  TreeFont* number = TreeFont::create(stage, 0);
  TreeStar* stars = TreeStar::create(1);
  // Checked before anything is added, so a stage has all three parts or none. The other methods
  // rely on this and test the fruit alone.
  if (!marker || !number || !stars) return nullptr;
  marker->setPosition(place);
  marker->setName("stage" + std::to_string(stage));
  number->setPos(place + kNumberBelow, place + kNumberOnFruit);
  stars->setPosition(place + kStarsOffset);
  // Stage 12 has the tags 120 to 122, and 123 for a flower.
  addChild(marker, 0, 10 * stage + kFruit);
  addChild(number, 1, 10 * stage + kNumber);
  addChild(stars, 1, 10 * stage + kStars);
  if (TreeFlw* flower = flowerPlace ? TreeFlw::create(false) : nullptr) {
    flower->setPosition(*flowerPlace);
    addChild(flower, 1, 10 * stage + kFlower);
  }
  return marker;
}

FruitBtn* StageMarkers::fruit(int stage) const {
  // The upper bound also keeps ten times the stage within an int.
  return stage > 0 && stage < 100'000 ? part<FruitBtn>(stage, kFruit)
                                      : nullptr;  // a friend's may be anything
}

void StageMarkers::show(int stage, std::optional<int> stars, bool isCurrent) {
  FruitBtn* marker = fruit(stage);
  if (!marker) return;
  using Kind = FruitBtn::Kind;
  const bool passed = stars.has_value();
  // Passed goes before current when both hold.
  marker->setFlag(passed ? Kind::passed : isCurrent ? Kind::current : Kind::ahead);
  if (isCurrent) marker->setTouchEnabled(true);
  part<TreeFont>(stage, kNumber)->setNumb(stage, passed);

  auto* row = part<TreeStar>(stage, kStars);
  // The row can't show fewer than one star, so a stage without any gets one and is hidden below.
  row->setNumb(stars.value_or(1));
  row->setVisible(passed);
  row->setUserObject(passed ? nullptr
                            : engine::CountedText::create("1"));  // showOnlyAround() leaves it hidden
  if (auto* flower = part<TreeFlw>(stage, kFlower)) flower->setFlag(passed);
}

void StageMarkers::popIn(int stage, float fruitDelay, float numberDelay) {
  using namespace engine;
  Node* marker = fruit(stage);
  if (!marker) return;
  marker->setScale(0);
  marker->run(sequence({wait(fruitDelay), rotateTo(0.08335f, -34), rotateTo(0.13336f, 5),
                        rotateTo(0.06668f, -11), rotateTo(0.05001f, 0)}));
  // Runs beside the turning and is done after 0.21671 seconds, just when the second turn ends
  // (0.08335 + 0.13336).
  marker->run(sequence({wait(fruitDelay), scaleTo(0.21671f, 1)}));
  for (Node* label : {part(stage, kNumber), part(stage, kStars)}) {
    if (label->userObject()) continue;
    label->setOpacity(0);
    label->run(sequence({wait(numberDelay), fadeIn(kNumbersFade)}));
  }
}

// Stopped actions leave a node wherever they had got to, so the final scale, rotation and opacity
// are set by hand.
void StageMarkers::endPopIn(int stage) {
  if (!fruit(stage)) return;
  for (Node* node : {part(stage, kFruit), part(stage, kNumber), part(stage, kStars)}) {
    node->stopAllActions();
    node->setScale(1);
    node->setRotation(0);
    node->setOpacity(255);
  }
}

void StageMarkers::showOnlyAround(int piece) {
  constexpr int kTagsOfPiece = 10 * kStagesOfTreeLevel;
  // Reaches two pieces' worth of tags to either side. With N stages to a tree level, piece 3 shows
  // the tags from 10 * N to 50 * N.
  for (const auto& child : children())
    child->setVisible(std::abs(child->tag() - kTagsOfPiece * piece) <= 2 * kTagsOfPiece &&
                      !child->userObject());
}
