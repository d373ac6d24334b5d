// Random games on every shipped map. They find the faults that need several pieces to meet.
//
// LONG_PLAY_SEED and LONG_PLAY_MOVES in the environment play other and longer games.
#include <gmock/gmock.h>

#include <cstdlib>

#include "tests/board/long_play/allocations.h"
#include "tests/board/long_play/random_player.h"
#include "tests/engine/draw/null_painter.h"

namespace {

constexpr int kPausesToWarmUp = 3;  // each creature has shown all that it does
constexpr int kSettledFrames = 600;

int setting(const char* name, int otherwise) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

class LongPlayTest : public testing::TestWithParam<ShippedMap> {
 public:
  // Gives the board as it is at the end.
  std::string play(int moves) const {
    RandomPlayer player(GetParam(), seed);
    int move = 1;
    try {
      for (; move <= moves; ++move) player.makeMove();
      return describe(*player.board());
    } catch (const BoardFault& fault) {
      ADD_FAILURE() << GetParam().file << ", seed " << seed << ", move " << move << ": " << fault.what()
                    << '\n'
                    << (player.board() ? describe(*player.board()) : "");
      return "";
    }
  }

  const unsigned seed = static_cast<unsigned>(setting("LONG_PLAY_SEED", 1));
  const int moves = setting("LONG_PLAY_MOVES", USUAL_MOVES);
};

// The first game fills the caches, with just the files that the second one asks for.
TEST_P(LongPlayTest, NothingIsLostOrLeftOverAndTheGameRepeats) {
  const std::string first = play(moves);
  if (HasFailure()) return;
  const int64_t before = allocationsAlive();
  EXPECT_EQ(play(moves), first);
  EXPECT_EQ(allocationsAlive(), before) << "blocks of memory";
}

TEST_P(LongPlayTest, ASettledFrameAllocatesNothing) {
  RandomPlayer player(GetParam(), seed);
  player.makeMove();
  player.board()->setPromptsEnabled(false);  // each new hint is an action
  for (int i = 0; i < kPausesToWarmUp; ++i) player.pause();
  engine::NullPainter painter;
  player.board()->visit(painter, {}, 1);
  const int64_t before = allocationsMade();
  for (int i = 0; i < kSettledFrames; ++i) player.frame();
  player.board()->visit(painter, {}, 1);
  EXPECT_EQ(allocationsMade(), before);
}

INSTANTIATE_TEST_SUITE_P(Shipped, LongPlayTest, testing::ValuesIn(shippedMaps()),
                         [](const auto& test) { return test.param.name(); });

}  // namespace
