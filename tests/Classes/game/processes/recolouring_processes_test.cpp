/*
 * Checks two processes that dye fruits: changers on the surface, which dye the fruit lying on
 * them, and juice pots, which burst after a hit and dye their diagonal neighbours. Dyeing changes
 * the colour part of the type and keeps the effect part, so fruit_01_02 becomes fruit_03_02.
 * Rainbows, ladybugs and pieces that are no fruits keep their type.
 */
#include "Classes/game/processes/recolouring_processes.h"

#include "Classes/game/pieces/juice_pot.h"
#include "engine/skeleton/skeleton.h"
#include "tests/Classes/game/processes/process_fixture.h"

namespace {

using RecolouringTest = ProcessTest;

const Legend kLegend{{'h', "surface_03_03"},  {'r', "fruit_01_02"},    {'b', "fruit_03_02"},
                     {'l', "fruit_01_08"},    {'i', "top_02_01"},      {'w', "top_01_01"},
                     {'p', "obstacle_12_03"}, {'q', "obstacle_12_04"}, {'z', "obstacle_12_00"}};

TEST_F(RecolouringTest, AChangerDyesTheOpenFruitOnItWhichKeepsItsEffect) {
  loadStill({.object = {"R r * l X R R"},
             .top = {". . . . . w ."},
             .surface = {"h h h h h h ."},
             .legend = kLegend});
  ASSERT_TRUE(start<HuanseqiProcess>());
  EXPECT_EQ(rows(), Rows{"B b * l X R R"});
  EXPECT_EQ(
      dynamic_cast<engine::Skeleton&>(*at<GameTile>({0, 0}, "surface")->paintNode()).currentAnimation(0),
      "hsq");
  // The type is already new, but the old picture stays until the sprite has faded out. Halfway
  // through the 0.5 s it is invisible, and at the end it is back with the new picture.
  seconds(0.25f);
  EXPECT_EQ(pictureAt({0, 0}), "fruit_01_01");
  EXPECT_EQ(at({0, 0})->getSprite()->opacity(), 0);

  EXPECT_NEAR(finish(), 0.25f, kAboutAFrame);
  EXPECT_EQ(pictureAt({1, 0}), "fruit_03_02");
  EXPECT_EQ(at({0, 0})->getSprite()->opacity(), 255);
}

TEST_F(RecolouringTest, AChangerTakesItsTurnForAFruitOfItsOwnColourButNotForARainbow) {
  loadStill({.object = {"B"}, .surface = {"h"}, .legend = kLegend});
  // A blue fruit on a blue changer still counts as work, although its type stays the same.
  EXPECT_TRUE(turn<HuanseqiProcess>());
  loadStill({.object = {"*"}, .surface = {"h"}, .legend = kLegend});
  EXPECT_FALSE(turn<HuanseqiProcess>());
}

TEST_F(RecolouringTest, OnlyAPotThatWasHitBurstsAndDyesItsDiagonals) {
  loadStill({.object = {"r R R", "R p R", "R R *"}, .top = {". . w", ". . .", "i . ."}, .legend = kLegend});
  EXPECT_FALSE(turn<JuicepotProcess>());
  const int children = board->childCount();

  at<JuicePot>({1, 1})->triggleBomb();
  ASSERT_TRUE(start<JuicepotProcess>());
  EXPECT_EQ(board->childCount(), children + 2);
  EXPECT_NEAR(finish(), 0.3f, kAboutAFrame);
  // The cover top_01_01 lets the juice through, so the upper right fruit turns blue, while
  // top_02_01 protects the lower left one. The same top_01_01 does stop a changer.
  EXPECT_EQ(rows(), (Rows{"b R B", "R . R", "R R *"}));
  EXPECT_EQ(pictureAt({0, 2}), "fruit_03_02");
  EXPECT_EQ(heard.startingWith("collect"), Reports{"collect obstacle_12_03 at 1,1"});
  EXPECT_EQ(board->childCount(), children);
}

TEST_F(RecolouringTest, TheLastDropDecidesAndAPotWithoutAColourHasNone) {
  loadStill({.object = {"z . .", ". R .", "p . q"}, .legend = kLegend});
  for (const Cell pot : {Cell{0, 0}, {2, 0}, {0, 2}}) at<JuicePot>(pot)->triggleBomb();
  EXPECT_TRUE(turn<JuicepotProcess>());
  // All three pots touch the R in the middle. The pot of colour 04 comes after that of 03 and
  // wins, and the pot with 00 dyes nothing.
  EXPECT_EQ(rows(), (Rows{". . .", ". Y .", ". . ."}));
}

}  // namespace
