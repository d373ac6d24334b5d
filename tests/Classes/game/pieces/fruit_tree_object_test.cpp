/*
 * Grows fruit trees hit by hit and compares their skeleton with their status. Track 2 holds the
 * standing stage and track 1 the change from one stage to the next. The type's variant decides
 * what a tree bears, and the map properties set its first status and its maximum. The cell itself
 * shows only a trunk, whatever the type says.
 */
#include "Classes/game/pieces/fruit_tree_object.h"

#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct FruitTreeTest : PieceTest {
  FruitTreeObject* plant(const char* type, std::map<std::string, std::string> properties) {
    load({.object = {"t"}, .legend = {{'t', type}}, .objects = {{"object", {0, 0}, std::move(properties)}}});
    return at<FruitTreeObject>({0, 0});
  }
  std::string playing(int track) const { return skeletonAt({0, 0})->currentAnimation(track); }
};

TEST_F(FruitTreeTest, ItsVariantSaysWhatItBears) {
  const std::pair<const char*, const char*> cases[] = {
      {"obstacle_05_01", "fruit_01_01"},
      {"obstacle_05_06", "fruit_06_01"},
      {"obstacle_05_07", "surfacecollect_01_01"},
      {"obstacle_05_08", "obstacle_06_01"},
      {"obstacle_05_09", "obstacle_16_09"},
      {"obstacle_05_10", "obstacle_13_01"},
      {"obstacle_05_11", ""},
      {"obstacle_05_00", ""},
      {"obstacle_04_01", ""},
  };
  for (const auto& [tree, borne] : cases)
    EXPECT_EQ(FruitTreeObject::_getTreeFruitType(TileType(tree), 0), borne);
  // For this variant the number property goes into the type of what is borne: 5 gives
  // obstacle_16_05, while the table above has obstacle_16_09 without a tree.
  EXPECT_EQ(plant("obstacle_05_09", {{"num", "5"}})->getFruitType(), "obstacle_16_05");
}

TEST_F(FruitTreeTest, ShowsItsLastStageJustWhenItIsFull) {
  const struct {
    std::map<std::string, std::string> properties;
    // The stage is 4 less the hits still missing, but at least 1. With a maximum of 6 the statuses
    // 1, 2 and 3 all show stage 1, then 4, 5 and 6 show 2, 3 and 4. A hit on a full tree changes
    // neither.
    std::string stages;  // at first, and after each hit
    int status;
  } cases[] = {{{}, "12344", 4},
               {{{"max", "6"}}, "1112344", 6},
               {{{"max", "2"}}, "344", 2},
               {{{"status", "3"}, {"max", "5"}}, "234", 5}};
  for (const auto& [properties, stages, status] : cases) {
    SCOPED_TRACE(stages);
    FruitTreeObject* tree = plant("obstacle_05_02", properties);
    EXPECT_EQ(playing(2), std::string("state") + stages[0]);
    for (size_t i = 1; i < stages.size(); ++i) {
      const std::string before = playing(2), after = std::string("state") + stages[i];
      tree->onCrash(CrashKind::neighbour, "");
      // A change is named after both ends, such as state1Tostate2. When the stage stays the same,
      // track 1 must remain empty.
      EXPECT_EQ(playing(1), before == after ? "" : before + "To" + after);
      seconds(5);
      EXPECT_EQ(playing(2), after);
    }
    EXPECT_EQ(tree->getStatus(), status);
  }
}

TEST_F(FruitTreeTest, BeginsAnewAtStatusOneWhateverIsStillQueued) {
  FruitTreeObject* tree = plant("obstacle_05_02", {{"status", "3"}});
  tree->growTree();
  // Growing has just queued a change from the old status; the reset and the redraw must win over
  // it once everything has played out.
  tree->resetStatus();
  tree->freshTree();
  seconds(5);
  EXPECT_EQ(playing(2), "state1");
}

TEST_F(FruitTreeTest, ItsCellShowsOnlyTheTrunk) {
  FruitTreeObject* tree = plant("obstacle_05_02", {});
  EXPECT_EQ(pictureAt({0, 0}), "obstacle_05_00");
  // Setting the tile again by its full type, as at the end of a belt's step, must not leave the
  // tree's own picture in the cell once onConvey has run.
  board->changeGameTile(tree, tree->getType());
  tree->onConvey();
  EXPECT_EQ(pictureAt({0, 0}), "obstacle_05_00");
  EXPECT_EQ(typeAt({0, 0}), "obstacle_05_02");
}

}  // namespace
