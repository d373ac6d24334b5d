/*
 * Lets full trees throw and checks which cells they choose. A tree of fruits replaces plain fruits
 * of other colours by its own, and a tree of water puts water under fruits that have none. A tree
 * that throws starts its count again at once, while the targets change at the end of the turn. A
 * tree that finds no target stays full and does not take the turn.
 */
#include "Classes/game/processes/tree_process.h"

#include <algorithm>

#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_tree_object.h"
#include "tests/Classes/game/processes/process_fixture.h"

namespace {

class TreeProcessTest : public ProcessTest {
 public:
  // All trees are full.
  void plant(BoardText text) {
    text.legend = {{'t', "obstacle_05_01"}, {'u', "obstacle_05_07"}, {'g', "fruit_02_02"},
                   {'l', "fruit_02_08"},    {'n', "top_01_01"},      {'w', kWaterMark}};
    loadStill(text);
    // A tree takes a turn when its status has reached its maximum, so this makes the trees ready
    // without crushing anything beside them.
    for (const auto& tree : board->getGameTileList("object")->all<FruitTreeObject>())
      tree->setStatus(tree->getMax());
  }
  int statusAt(Cell cell) const { return at<FruitTreeObject>(cell)->getStatus(); }
};

TEST_F(TreeProcessTest, ReplacesOnlyPlainFreeFruitsOfOtherColoursThatTheLevelDoesNotWant) {
  struct WantsYellow : RecordingDelegate {
    bool isCustomType(const TileType& type) override { return type.kind() == "04"; }
  } level;
  plant({.object = {"t G R g * l B Y P"}, .top = {". . . . . . n . ."}});
  board->setCrashDelegate(&level);
  const engine::Held<GameObject> red = at({2, 0});

  ASSERT_TRUE(start<TreeProcess>());
  EXPECT_EQ(statusAt({0, 0}), 1);
  seconds(0.45f);
  EXPECT_EQ(typeAt({1, 0}), "fruit_02_01");
  EXPECT_NEAR(finish(), 0.15f, kAboutAFrame);
  // G and P are replaced. R already has the tree's colour, g has an effect, B is covered and the
  // level wants Y; the rainbow and the ladybug are no plain fruits.
  EXPECT_EQ(rows(), Rows{"t R R g * l B Y R"});
  EXPECT_EQ(red, at({2, 0}));
  // The delegate is a local of this test, so the board must let go of it before it ends.
  board->setCrashDelegate(nullptr);
}

TEST_F(TreeProcessTest, EachTreeDropsThreeOnFruitsOfItsOwnAndThenMustGrowAgain) {
  plant({.object = {"t t G G G G G G G"}});
  EXPECT_TRUE(turn<TreeProcess>());
  const std::string row = rows()[0];
  // Two trees take three each of the seven fruits. One G is left over, so the next turn fails
  // because the trees are not full, not for lack of a target.
  EXPECT_EQ(std::count(row.begin(), row.end(), 'R'), 6);
  EXPECT_FALSE(turn<TreeProcess>());
}

TEST_F(TreeProcessTest, ATreeWithoutATargetStaysFull) {
  plant({.object = {"t t G"}});
  EXPECT_TRUE(turn<TreeProcess>());
  EXPECT_EQ(statusAt({0, 0}), 1);
  // The first tree has already taken the single target, so the second keeps its full count of 4.
  EXPECT_EQ(statusAt({1, 0}), 4);
  EXPECT_FALSE(turn<TreeProcess>());
}

TEST_F(TreeProcessTest, WaterGoesUnderAnyFruitThatHasNone) {
  plant({.object = {"u R * X l"}, .surfacecollect = {". w . . ."}});
  EXPECT_TRUE(turn<TreeProcess>());
  EXPECT_EQ(rows(), Rows{"u R * X l"});
  // R has water already and X is no fruit, so the rainbow and the ladybug get it.
  EXPECT_EQ(rows("surfacecollect"), Rows{". w w . w"});

  plant({.object = {"u R"}, .withoutLayers = {"surfacecollect"}});
  turn<TreeProcess>();
  EXPECT_EQ(rows(), Rows{"u R"});
}

TEST_F(TreeProcessTest, ANewFruitInheritsOnlyTheBubbleOfItsCell) {
  plant({.object = {"t G G"}, .objects = {{.group = "object", .cell = {1, 0}, .tile = "obstacle_00_02"}}});
  const engine::Held<Fruit> old = at<Fruit>({1, 0});
  ASSERT_TRUE(old->hasBubble());
  old->getSprite()->run(engine::rotateBy(10, 360));
  start<TreeProcess>();
  // This cover arrives while the throw is under way, so the new fruit has to look for covers when
  // it is placed.
  board->insertGameTile({2, 0}, "top_02_01");
  finish();

  EXPECT_EQ(rows(), Rows{"t R R"});
  EXPECT_TRUE(at<Fruit>({1, 0})->hasBubble());
  // The bubble moves from the old fruit to the new one, but the rotation running on the old sprite
  // does not go along.
  EXPECT_EQ(old->paintNode(), nullptr);
  EXPECT_EQ(at({1, 0})->getSprite()->runningActions(), 0);
  EXPECT_TRUE(at({1, 0})->canTouch());
  EXPECT_FALSE(at({2, 0})->canTouch());
}

}  // namespace
