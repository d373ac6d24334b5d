/*
 * Lets ladybugs crawl over still boards. In a turn a ladybug swaps places with the fruit above it,
 * or with one beside it if it cannot go up, and one that is at the top when its turn begins leaves
 * the board. The rows change as soon as the turn starts and the animation follows under the lock.
 */
#include "Classes/game/processes/laybug_process.h"

#include "tests/Classes/game/processes/process_fixture.h"

namespace {

using LaybugProcessTest = ProcessTest;

const Legend kLegend{{'a', "fruit_01_08"}, {'b', "fruit_02_08"}};

TEST_F(LaybugProcessTest, WhereLadybugsCrawl) {
  const struct {
    const char* name;
    Rows before;
    Rows after;
  } cases[] = {
      {"up", {"B", "G", "a"}, {"B", "a", "G"}},
      {"sideways under an empty cell", {"X . Y", "G a B"}, {"X . Y", "G B a"}},
      {"nowhere", {"X", "a"}, {"X", "a"}},
      {"the lower one comes first, and waits", {"G", "b", "a"}, {"b", "G", "a"}},
      {"two push one fruit", {"Y X X X", "G a b X"}, {"Y X X X", "a b G X"}},
  };
  // In G a b the first ladybug swaps with G, which gives a G b, and the second then swaps with the
  // same G: a b G. The lower one of a stacked pair has its turn before the upper one has moved
  // away, so it waits.
  for (const auto& [name, before, after] : cases) {
    SCOPED_TRACE(name);
    loadStill({.object = before, .legend = kLegend});
    const bool moves = start<LaybugProcess>();
    EXPECT_EQ(moves, before != after);
    EXPECT_EQ(rows(), after);
    EXPECT_NEAR(finish(), moves ? 0.66f : 0, kAboutAFrame);
    for (const GameObject* piece : board->getAllObjects()) {
      EXPECT_EQ(pictureAt(piece->getPos()), piece->paintNode() ? kNoPicture : piece->getType());
      // The pieces change size while they swap, and must be back at full size at the end.
      EXPECT_NEAR(piece->paintNode() ? piece->paintNode()->scale() : 1, 1, 0.001f);
    }
  }
}

TEST_F(LaybugProcessTest, OneThatHasReachedTheTopLeavesAfterTheNextMove) {
  loadStill({.object = {"# X", "G X", "a X"}, .legend = kLegend});
  EXPECT_TRUE(turn<LaybugProcess>());
  EXPECT_EQ(heard.reports, Reports{});
  // The hole above 0,1 makes that cell the top. Leaving is reported but does not lock the board.
  EXPECT_FALSE(turn<LaybugProcess>());
  EXPECT_EQ(heard.reports, Reports{"message 0 fruit_01_08 at 0,1"});
  EXPECT_EQ(rows(), (Rows{"# X", ". X", "G X"}));
}

TEST_F(LaybugProcessTest, OneThatIsHeldStays) {
  loadStill({.object = {"a"}, .legend = kLegend});
  at({0, 0})->setCanTouch(false);
  EXPECT_FALSE(turn<LaybugProcess>());
  EXPECT_EQ(rows(), Rows{"a"});
}

}  // namespace
