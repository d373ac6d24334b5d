/*
 * Lets mud and jam spread by shots. NiguaiProcess turns a neighbouring fruit into mud, and
 * GuojiangProcess lays a jam cover over a neighbour. The shot is a skeleton in a paint layer, and
 * the target changes when its animation ends, so the tests look at the board between start() and
 * finish().
 */
#include "Classes/game/processes/spreading_processes.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "tests/Classes/game/processes/process_fixture.h"

namespace {

class SpreadingTest : public ProcessTest {
 public:
  void lay(BoardText text) {
    text.legend.insert({{'m', "obstacle_08_01"},
                        {'M', "obstacle_08_02"},
                        {'J', "obstacle_23_01"},
                        {'j', "top_04_01"},
                        {'n', "top_01_01"},
                        {'r', "fruit_01_02"},
                        {'l', "fruit_01_08"}});
    loadStill(text);
  }
  std::string shotIn(const std::string& layer) const {
    // The shot is added after the paint nodes already in the layer, so it is the last child.
    const auto nodes = board->getPaintLayer(layer)->children();
    return nodes.empty() ? "" : dynamic_cast<engine::Skeleton&>(*nodes.back()).currentAnimation(0);
  }
};

TEST_F(SpreadingTest, TheShotFacesItsTargetAndHitsWhenItEnds) {
  const struct {
    Cell target;
    std::string animation;
  } cases[] = {{{0, 1}, "zidanzuo"}, {{2, 1}, "zidanyou"}, {{1, 0}, "xia"}, {{1, 2}, "shang"}};
  for (const auto& [target, animation] : cases) {
    SCOPED_TRACE(animation);
    // The corners hold fruits too, yet the shot must go to the inserted one, since diagonal cells
    // are no targets.
    lay({.object = {"R . R", ". m .", "R . R"}});
    board->insertObject(target, "fruit_01_01");
    ASSERT_TRUE(start<NiguaiProcess>());
    EXPECT_EQ(shotIn("object"), "niguai_" + animation);
    EXPECT_EQ(typeAt(target), "fruit_01_01");
    finish();
    EXPECT_EQ(typeAt(target), "obstacle_08_01");

    board->insertObject({1, 1}, "obstacle_23_01");
    ASSERT_TRUE(start<GuojiangProcess>());
    EXPECT_EQ(shotIn("top"), "guojiang_" + animation);
    finish();
    EXPECT_EQ(typeAt(target, "top"), "top_04_01");
  }
}

TEST_F(SpreadingTest, MudTakesOnlyAPlainFreeFruitThatNoWallShields) {
  // Around m lie a covered fruit, a ladybug and a fruit behind a wall, and beside M lie a fruit
  // with an effect and a rainbow. None of them may be taken.
  lay({.object = {"r M *", "R m l", "X R X"},
       .top = {". . .", "n . .", ". . ."},
       .objects = {wall({1, 0}, {1, 1})}});
  EXPECT_FALSE(turn<NiguaiProcess>());
}

TEST_F(SpreadingTest, WhatJamCovers) {
  const std::pair<const char*, bool> cases[] = {
      {"fruit_11_01", true},     {"obstacle_01_01", true},  {"obstacle_08_01", true},
      {"obstacle_08_02", false}, {"obstacle_09_01", false}, {"obstacle_23_01", false},
      {"obstacle_11_01", false}, {"obstacle_20_01", false}, {"obstacle_21_02", false}};
  for (const auto& [type, covered] : cases) {
    lay({.object = {"J ."}});
    board->insertObject({1, 0}, type);
    turn<GuojiangProcess>();
    EXPECT_EQ(rows("top"), Rows{covered ? ". j" : ". ."}) << type;
  }
}

TEST_F(SpreadingTest, JamSpreadsFromJamByOneCellAndNeverOntoACover) {
  lay({.object = {"R G B Y"}, .top = {"n j . ."}});
  turn<GuojiangProcess>();
  // Jam in the top layer is a source of its own. The new cover at 2 does not spread again in the
  // same turn, so 3 stays free.
  EXPECT_EQ(rows("top"), Rows{"n j j ."});
  EXPECT_FALSE(at({2, 0})->canTouch());
}

TEST_F(SpreadingTest, EachRestsAfterAMoveThatCrushedSomeOfIt) {
  // The hole keeps the two apart: m can take just R, and J can cover just G.
  lay({.object = {"m R # J G"}});
  // Despite its name, this flag makes the mud rest and leaves the jam its turn; setGuojCrashed()
  // below does the reverse.
  board->setJamCrashed(true);
  EXPECT_FALSE(turn<NiguaiProcess>());
  EXPECT_TRUE(turn<GuojiangProcess>());

  lay({.object = {"m R # J G"}});
  board->setGuojCrashed(true);
  EXPECT_TRUE(turn<NiguaiProcess>());
  EXPECT_FALSE(turn<GuojiangProcess>());
}

TEST_F(SpreadingTest, AShotThatCannotBeShownHitsAtOnce) {
  // The loaded skeleton is dropped first, so that the next shot has to read the broken file.
  SkeletonAnimationEx::getInstance()->disposeAnimation("spine/tsys/niguai1.json");
  folder.put("spine/tsys/niguai1.json", "broken");
  lay({.object = {"m R"}, .objects = {{.group = "object", .cell = {1, 0}, .tile = "obstacle_00_02"}}});
  // Without an animation to wait for, the board is not locked, but R has become mud all the same.
  EXPECT_FALSE(turn<NiguaiProcess>());
  EXPECT_EQ(rows(), Rows{"m m"});

  lay({.object = {"J R"}, .withoutLayers = {"top"}});
  EXPECT_FALSE(turn<GuojiangProcess>());
  EXPECT_EQ(rows(), Rows{"J R"});
}

}  // namespace
