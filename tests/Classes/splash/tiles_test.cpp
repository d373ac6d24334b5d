/*
 * Checks single pieces with no board around them: how a type name is split, compared and read for
 * numbers, which flags a property map changes, and what becomes of paint nodes and actions. Many
 * pieces are built from a cell, a null sprite and a property map, so these parts of the pieces
 * have to work without a sprite. The tests of painting and carrying need real sprites, and take
 * the layer or the running of actions from the engine.
 */
#include <gtest/gtest.h>

#include "Classes/splash/action_tags.h"
#include "tests/board/board_text.h"
#include "tests/engine/stage/stage_fixture.h"

namespace {

using Tile = engine::StageTest;
engine::ValueMap typed(const char* type) { return {{"type", type}}; }

TEST(TileType, HasTheNonEmptyPartsAndTheLayerOfItsCategory) {
  // Doubled or outer underscores leave no empty part. The layer name is compared with case:
  // "fruit" leads to "object", but "Fruit" stays "Fruit".
  const struct {
    const char* name;
    std::vector<std::string> parts;
    const char* layer;
  } cases[] = {{"fruit_04_01", {"fruit", "04", "01"}, "object"},
               {"_obstacle__05_", {"obstacle", "05"}, "object"},
               {"random", {"random"}, "object"},
               {"surfacecollect_01_01", {"surfacecollect", "01", "01"}, "surfacecollect"},
               {"Fruit_01", {"Fruit", "01"}, "Fruit"},
               {"", {}, ""}};
  for (const auto& [name, parts, layer] : cases) {
    EXPECT_EQ(TileType(name).parts(), parts) << name;
    EXPECT_EQ(TileType(name).layerName(), layer) << name;
    EXPECT_EQ(TileType::layerNameOf(name), layer) << name;
  }
}

TEST_F(Tile, IsKnownByItsFirstThreeParts) {
  const GameTile tile({}, nullptr, typed("fruit_04_01_7"));
  EXPECT_EQ(tile.getNormalType(), "fruit_04_01");
  EXPECT_TRUE(tile.isSimilar(TileType("fruit_04_01_8")));
  for (const char* other : {"fruit_04_02", "fruit_03_01", "top_04_01", "fruit_04"})
    EXPECT_FALSE(tile.isSimilar(TileType(other))) << other;
  // The missing third part still leaves its underscore, so this name can't equal that of
  // "fruit_04_01".
  EXPECT_EQ(GameTile({}, nullptr, typed("fruit_04")).getNormalType(), "fruit_04_");
}

TEST_F(Tile, ChangesOnlyTheFlagsThatPropertiesName) {
  GameObject piece({}, nullptr, {{"type", "fruit_01_01"}, {"canFall", "1"}, {"canTouch", true}});
  piece.loadProperties({{"canTouch", "false"}, {"crashRule", "yes"}});
  EXPECT_TRUE(piece.canFall());
  EXPECT_FALSE(piece.canTouch());
  EXPECT_TRUE(piece.isCrashRuleEnable());
  EXPECT_FALSE(piece.canPass() || piece.isCrashEffectEnable() || piece.isCrashCollisionEnable());
}

TEST_F(Tile, ReadsHitPointsAndSteps) {
  // The third part holds the hit points: "03" gives 3, and a name without one gives 0.
  EXPECT_EQ(GameTop({}, nullptr, typed("top_02_03")).hp, 3);
  EXPECT_EQ(GameSurface({}, nullptr, typed("surface_02")).getHp(), 0);
  // A single number is no step, a third one is ignored, and text that is no number reads as 0, so
  // "x,1" is (0, 1).
  const std::pair<const char*, Cell> steps[] = {
      {"0,-1", kDown}, {"1", kNoStep}, {"1,0,5", kRight}, {"x,1", kUp}};
  for (const auto& [text, step] : steps) {
    const GameConveyor belt({}, nullptr, {{"type", "conveyor_02_01"}, {"offsetOut", text}});
    EXPECT_EQ(belt.getOffsetOut(), step) << text;
    EXPECT_EQ(belt.getOffsetIn(), kNoStep);
  }
}

TEST_F(Tile, TakesItsOwnPaintNodeWithIt) {
  engine::Node* layer = addNode();
  const auto painted = [layer] {
    auto tile = std::make_unique<GameTile>(Cell{}, engine::Sprite::create(), typed("top_01_01"));
    tile->initPaint(layer);
    tile->addPaintNode(engine::Node::create());
    return tile;
  };
  auto first = painted(), second = painted();
  EXPECT_EQ(layer->childByName(second->HashStr()), second->paintNode());
  // Both tiles paint into one layer, so exactly one node must go with the first.
  first.reset();
  EXPECT_EQ(layer->childCount(), 1);

  second->paintNode()->removeFromParent();
  EXPECT_EQ(second->paintNode(), nullptr);
}

TEST_F(Tile, EndsOnlyItsIdleActionWhenItIsCarried) {
  GameTile tile({}, engine::Sprite::create(), typed("fruit_01_01"));
  for (const int tag : {kIdleTag, kFallTag}) tile.getSprite()->run(engine::wait(1), tag);
  tile.onConvey();
  EXPECT_FALSE(tile.runs(kIdleTag));
  EXPECT_TRUE(tile.runs(kFallTag));
}

}  // namespace
