/*
 * Draws the crown of a tree and takes it through its stages as hits arrive. The properties must be
 * loaded before the paint node is made, because the fruit type picks the skin, and status and max
 * pick the first stage. After that growTree raises the status and queues the change, while
 * freshTree shows the stage of the present status at once.
 */
#include "Classes/game/pieces/fruit_tree_object.h"

#include <algorithm>
#include <cstdint>
#include <iterator>

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"
#include "engine/base/text_format.h"

namespace {

constexpr char kBareTree[] = "obstacle_05_00";  // the cell's picture; the crown is the paint node
constexpr char kCoconut[] = "obstacle_06_01";
constexpr char kCorn[] = "obstacle_13_01";
constexpr int kUsualPineappleCount = 9;

// With max 6, statuses 1 to 3 are stage 1 and status 6 is stage 4. With max 3, status 1 is already
// stage 2.
constexpr int kFullStage = 4;
constexpr int kGrowthTrack = 1;
constexpr int kStageTrack = 2;

// The crown has four stages, the last one for a full tree. A tree that needs more hits stays longer in the
// first, one that needs fewer begins further on.
int64_t stageOf(int64_t status, int64_t max) { return std::max<int64_t>(status - max + kFullStage, 1); }

std::string stageAnimation(int64_t stage) { return engine::fillText("state%d", {stage}); }

// Null when the crown has none for that type.
const char* skinFor(const TileType& borne) {
  constexpr const char* kFruitSkins[] = {"Strawberry", "pear", "Blueberry", "Banana", "Grape", "Carrot"};
  if (borne.name() == kWaterMark) return "water";
  if (borne.name() == kCoconut) return "Coconut";
  if (borne.name() == kCorn) return "corn";
  // Compared by kind alone, because the variant carries the count and differs from tree to tree.
  if (borne.kind() == "16") return "Pineapple";
  const int colour = borne.isFruit() ? borne.kindNumber() : 0;
  // Colours count from 1 and the skins from 0, so colour 1 is the first skin. Zero stands for no
  // fruit and gets none.
  return colour >= 1 && colour <= std::ssize(kFruitSkins) ? kFruitSkins[colour - 1] : nullptr;
}

}  // namespace

std::string FruitTreeObject::_getTreeFruitType(const TileType& tree, int num) {
  if (tree.category() != "obstacle" || tree.kind() != "05") return {};
  const int variant = tree.variantNumber();
  if (variant >= 1 && variant <= 6) {
    // Only the category is exchanged at first: obstacle_05_03 becomes fruit_05_03. Then the tree's
    // variant 03 becomes the kind, and the variant is set to plain.
    const TileType asFruit("fruit" + tree.name().substr(tree.category().size()));
    return asFruit.withKind(tree.variant()).withVariant(fruit::kPlain).name();
  }
  switch (variant) {
    case 7:
      return kWaterMark;
    case 8:
      return kCoconut;
    case 9:
      // A num of 5 gives obstacle_16_05, and 0 falls back to obstacle_16_09.
      return engine::fillText("obstacle_16_%02d", {num != 0 ? num : kUsualPineappleCount});
    case 10:
      return kCorn;
    default:
      return {};
  }
}

void FruitTreeObject::loadCustomProperty(const engine::ValueMap& properties) {
  if (properties.contains("status")) status = properties.at("status").asInt();
  if (properties.contains("max")) max = properties.at("max").asInt();
  fruitType = _getTreeFruitType(getTileType(), engine::valueAt(properties, "num").asInt());
}

engine::Node* FruitTreeObject::createPaintNode() {
  engine::Skeleton* crown = createSkeleton("spine/fruitTree/FruitTree_ani90", getSprite()->box().center());
  if (const char* skin = skinFor(TileType(fruitType))) crown->setSkin(skin);
  crown->play(kStageTrack, stageAnimation(stageOf(status, max)), true);
  return crown;
}

void FruitTreeObject::onEnter() { board->setSpriteOf(getPos(), kBareTree); }

void FruitTreeObject::onConvey() {
  GameObject::onConvey();
  board->setSpriteOf(getPos(), kBareTree);
}

void FruitTreeObject::onCrash(CrashKind, const std::string&) { growTree(); }

void FruitTreeObject::growTree() {
  const int64_t before = stageOf(status, max);
  status = status < max ? status + 1 : max;
  const int64_t stage = stageOf(status, max);
  engine::Skeleton* crown = skeletonOf(*this);
  // Several hits can fall within one stage: with max 6, going from status 1 to 2 stays in stage 1,
  // and nothing is queued. The same holds for a tree at max.
  if (!crown || stage <= before) return;
  // Queued, not played, so that a quick second hit does not cut off the growth still being shown.
  crown->queue(kGrowthTrack, engine::fillText("state%dTostate%d", {before, stage}), false);
  crown->queue(kStageTrack, stageAnimation(stage), true);
}

void FruitTreeObject::freshTree() {
  if (engine::Skeleton* crown = skeletonOf(*this))
    crown->play(kStageTrack, stageAnimation(stageOf(status, max)), true);
}
