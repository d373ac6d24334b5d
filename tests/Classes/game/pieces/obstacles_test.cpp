/*
 * Hits each obstacle once and checks what is left in its cell. What a hit does depends on the type
 * and on the kind of crash: it takes off a stage, turns the piece into another or collects it. The
 * remaining cases look at side effects, such as cleared neighbours and the water mark on a layer
 * of its own.
 */
#include "Classes/game/pieces/obstacles.h"

#include "Classes/game/pieces/fruit.h"
#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

using ObstaclesTest = PieceTest;
using enum CrashKind;

TEST_F(ObstaclesTest, WhatOneHitMakesOfThem) {
  const struct {
    const char* type;
    CrashKind kind;
    // Where the type is the same as before, the hit is ignored: a closed obstacle_19_01 stays
    // under a neighbour's or a swap's hit, opens under an effect or a full-screen crash, and is
    // collected by a match.
    std::string after;  // "": it was collected
  } cases[] = {
      {"obstacle_01_03", neighbour, "obstacle_01_02"},
      {"obstacle_01_01", effect, ""},
      {"obstacle_03_05", effect, "obstacle_03_04"},
      {"obstacle_03_01", neighbour, ""},
      {"obstacle_17_02", fullScreen, "obstacle_17_01"},
      {"obstacle_22_03", neighbour, "obstacle_22_02"},
      {"obstacle_13_01", effect, ""},
      {"obstacle_13_02", neighbour, ""},
      {"obstacle_07_01", neighbour, "fruit_04_01"},
      {"obstacle_07_01", effect, ""},
      {"obstacle_06_01", effect, "obstacle_06_02"},
      {"obstacle_06_01", fullScreen, "obstacle_06_02"},
      {"obstacle_06_01", match, ""},
      {"obstacle_06_01", neighbour, ""},
      {"obstacle_06_02", effect, ""},
      {"obstacle_19_01", match, ""},
      {"obstacle_19_01", neighbour, "obstacle_19_01"},
      {"obstacle_19_01", swap, "obstacle_19_01"},
      {"obstacle_19_01", effect, "obstacle_19_02"},
      {"obstacle_19_01", fullScreen, "obstacle_19_02"},
      {"obstacle_16_05", effect, ""},
  };
  for (const auto& [type, kind, after] : cases) {
    SCOPED_TRACE(type + (" hit by " + std::to_string(static_cast<int>(kind))));
    load({.object = {"o"}, .legend = {{'o', type}}});
    // The cause matters to obstacle_07_01 alone among the results here: from fruit_04_03 it takes
    // the colour but not the variant, and becomes fruit_04_01.
    hit({0, 0}, kind, "fruit_04_03");
    EXPECT_EQ(typeAt({0, 0}), after);
    EXPECT_EQ(pictureAt({0, 0}), after);
    // Changing the stage or the type must not count as a collection; removal counts exactly once.
    EXPECT_EQ(heard.startingWith("collect").size(), after.empty() ? 1u : 0u);
  }
}

TEST_F(ObstaclesTest, WhatTheyTurnIntoIsANewPieceThatShows) {
  load({.object = {"j c"}, .legend = {{'j', "obstacle_07_01"}, {'c', "obstacle_06_01"}}});
  hit({0, 0}, neighbour, "fruit_04_01");
  hit({1, 0}, effect);
  // The class must change with the type, or the new piece would go on behaving as the old one.
  EXPECT_TRUE(at<Fruit>({0, 0}));
  EXPECT_TRUE(at<CoconutJuice>({1, 0}));
  for (const GameObject* piece : board->getAllObjects()) EXPECT_TRUE(piece->getSprite()->isVisible());
}

TEST_F(ObstaclesTest, AnOpenDragonFruitClearsTheCellsAroundIt) {
  load({.object = {"R G B Y",  //
                   "G d Y R",  //
                   "B Y R G"},
        .legend = {{'d', "obstacle_19_02"}}});
  // All eight neighbours go with it, the diagonal ones too, so just the fourth column is left. The
  // board is locked during the hit, which keeps the gaps open for the comparison.
  hit({1, 1}, neighbour);
  EXPECT_EQ(rows(), (Rows{". . . Y", ". . . R", ". . . G"}));
}

TEST_F(ObstaclesTest, ADropLeavesAWaterMarkThatShowsAfterHalfASecond) {
  for (const char* before : {".", "w"}) {  // a mark that is there already is collected with the drop
    SCOPED_TRACE(before);
    load({.object = {"d"},
          .surfacecollect = {before},
          .legend = {{'d', "obstacle_02_01"}, {'w', kWaterMark}}});
    hit({0, 0}, match);
    EXPECT_EQ(typeAt({0, 0}), "");
    // Checked with an assertion, as the next line reads the sprite of the mark.
    ASSERT_EQ(typeAt({0, 0}, "surfacecollect"), kWaterMark);
    const engine::Sprite* mark = at<GameTile>({0, 0}, "surfacecollect")->getSprite();
    // The time counts from the hit, whose own DURATION_CRASH + 0.1 seconds have already gone by.
    // The mark is in its cell from then on but hidden at first.
    seconds(0.15f);
    EXPECT_FALSE(mark->isVisible());
    seconds(0.15f);
    EXPECT_TRUE(mark->isVisible());
  }
}

TEST_F(ObstaclesTest, ADropJustGoesOnAMapWithoutALayerForItsMark) {
  // With no surfacecollect layer there is nowhere to put the mark, and the drop must still vanish.
  load({.object = {"d"}, .legend = {{'d', "obstacle_02_01"}}, .withoutLayers = {"surfacecollect"}});
  hit({0, 0}, match);
  EXPECT_EQ(typeAt({0, 0}), "");
  EXPECT_EQ(typeAt({0, 0}, "surfacecollect"), "");
}

}  // namespace
