/*
 * Sends a raft along the line of its map object and reads each trip before making it. A trip has
 * as many steps as the moves property says, and the raft turns round at either end, even in the
 * middle of a trip.
 */
#include "Classes/game/pieces/grids.h"

#include "tests/board/board_fixture.h"

namespace {

using GridsTest = BoardTest;
using Trip = std::vector<Cell>;

TEST_F(GridsTest, ARaftGoesAlongItsLineAndBackForEver) {
  const struct {
    std::vector<Cell> line;
    const char* moves;
    std::vector<Trip> trips;
  } cases[] = {
      {{{2, 1}}, "2", {{kRight, kRight}, {kUp, kDown}, {kLeft, kLeft}, {kRight, kRight}}},
      {{{2, 1}}, "4", {{kRight, kRight, kUp, kDown}, {kLeft, kLeft, kRight, kRight}}},
      {{{0, 1}, {1, 0}}, "3", {{kUp, kRight, kDown}, {kUp, kLeft, kDown}}},
      {{{2, 1}}, "-1", {{}, {}}},
      {{}, "1", {{}}},
  };
  for (const auto& [line, moves, trips] : cases) {
    load(
        {.object = {"# # #", ". # #"},
         .conveyor = {". . .", "r . ."},
         .legend = {{'r', "conveyor_05_01"}},
         .objects = {{.group = "conveyor", .cell = {0, 0}, .properties = {{"moves", moves}}, .line = line}}});
    auto* raft = at<MoveGrid>({0, 0}, "conveyor");
    for (const Trip& trip : trips) {
      EXPECT_EQ(raft->getUnitMovePath(), trip) << moves;
      raft->move();
    }
  }
}

}  // namespace
