/*
 * Crushes fruits on surface tiles to see what the tiles become, and lets clearer surfaces crush
 * fruits by themselves. The tests build a small board from letters, let simulated time pass, then
 * compare rows, pictures and the reports in heard. Rows are written from the top down while cells
 * count from the lower left corner, so the last row is y = 0.
 */
#include "Classes/game/pieces/surfaces.h"

#include <gmock/gmock.h>

#include "Classes/splash/board_timings.h"
#include "tests/board/board_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const Legend kBlueClearer{{'c', "surface_05_03"}, {'w', "top_01_01"}};

class Surfaces : public BoardTest {};

TEST_F(Surfaces, LoseAStageWithEachFruitThatIsCrushedOnThem) {
  const std::vector<std::string> cases[] = {
      {"surface_01_02", "surface_01_01", ""},
      {"surface_02_01", ""},
      {"surfacecollect_02_03", "surfacecollect_02_02", "surfacecollect_02_01", ""},
      {"surfacecollect_01_01", ""},
      {"surface_06_03", "surface_06_03"},  // roads stay
  };
  for (const auto& stages : cases) {
    const std::string layer = TileType(stages.front()).layerName();
    // The refill drops a new R after each crush, so that the next stage has a fruit to crush.
    BoardText text{.object = {"R"}, .legend = {{'s', stages.front()}}, .refill = "R"};
    (layer == "surface" ? text.surface : text.surfacecollect) = {"s"};
    load(text);
    for (size_t next = 1; next < stages.size(); ++next) {
      board->crashObject(at({0, 0}), DURATION_CRASH, CrashKind::match, "", "");
      settle();
      EXPECT_EQ(typeAt({0, 0}, layer), stages[next]);
      EXPECT_EQ(board->getTypeByGid(board->getGidAt(board->getLayer(layer), {0, 0})), stages[next]);
    }
    EXPECT_EQ(heard.startingWith("collect surface").size(), stages.back().empty() ? 1u : 0u);
  }
}

TEST_F(Surfaces, AColourClearerTakesFruitsOfItsColourOnceTheyRest) {
  // B and Y fall together. The board lists B at 0,0 while its sprite is still falling, so the
  // clearer must wait for the landing; then B goes and Y ends up in its place.
  load({.object = {"Y", "B", ".", "."}, .surface = {".", ".", ".", "c"}, .legend = kBlueClearer});
  seconds(0.15f);
  EXPECT_EQ(typeAt({0, 0}), "fruit_03_01");  // on its way
  EXPECT_THAT(heard.reports, IsEmpty());
  seconds(1);
  EXPECT_EQ(rows(), (Rows{".", ".", ".", "Y"}));
  EXPECT_THAT(heard.startingWith("crash 3 fruit"),
              ElementsAre("crash 3 fruit_03_01 at 0,0 by surface_05_03"));
}

TEST_F(Surfaces, AColourClearerWaitsForTheLockAndSparesWhatItCannotReach) {
  load({.object = {"B B B B"}, .top = {". w . ."}, .surface = {"c c c c"}, .legend = kBlueClearer});
  at({2, 0})->setCrashEffect(false);
  board->lock();
  seconds(0.5f);
  EXPECT_EQ(rows(), Rows{"B B B B"});

  const engine::Held<GameTile> removed = at<GameTile>({3, 0}, "surface");
  board->removeGameTile(removed.get());
  board->unlock();
  seconds(0.5f);
  // Fruit 0 is crushed, 1 lies under a cover, 2 has its crash effect switched off and 3 has lost
  // its clearer.
  EXPECT_EQ(rows(), Rows{". B B B"});
  EXPECT_EQ(removed->referenceCount(), 1);
  EXPECT_FALSE(board->checkColorClear(at<GameTile>({2, 0}, "surface")));
}

TEST_F(Surfaces, AColourClearerThatOutlivesItsBoardIsSilent) {
  load({.object = {"B"}, .surface = {"c"}, .legend = kBlueClearer});
  const engine::Held<GameTile> clearer = at<GameTile>({0, 0}, "surface");
  load({.object = {"R"}});
  seconds(0.5f);
  EXPECT_THAT(heard.reports, IsEmpty());
}

TEST_F(Surfaces, ARoadIsOpenInEveryDirectionThatItsPropertiesName) {
  // The value 1 lacks a second number and the key other does not contain direction, so neither
  // opens the road. A step to the left enters through the opening on the right, hence
  // joins(kLeft).
  const Road road({0, 0}, nullptr,
                  {{"type", "surface_06_05"},
                   {"direction1", "1,0"},
                   {"my_direction", "0,-1"},
                   {"direction3", "1"},
                   {"other", "0,1"}});
  EXPECT_THAT(road.directions, testing::UnorderedElementsAre(kRight, kDown));
  EXPECT_TRUE(road.joins(kLeft));
  EXPECT_FALSE(road.joins(kRight));
}

}  // namespace
