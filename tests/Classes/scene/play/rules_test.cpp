// The rules of a level that need no stage.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Classes/config/level_info.h"
#include "Classes/scene/play/combination.h"
#include "Classes/scene/play/refill.h"
#include "Classes/scene/play/share_code.h"

namespace {

// Each row names the moved piece, its partner and the expected result. A piece ending in 04 stands
// first in one row and second in the next, yet both give 400 points and sound 13; the other piece
// decides between threeRows and threeColumns. The rows with fruit_11_01 have no effect of this
// kind.
TEST(Combination, HasItsScoreSoundAndEffect) {
  const struct {
    const char *moved, *partner;
    int score, sound;
    EffectKind effect;
  } kCases[] = {
      {"fruit_01_02", "fruit_02_03", 200, 12, EffectKind::cross},
      {"fruit_01_04", "fruit_02_02", 400, 13, EffectKind::threeRows},
      {"fruit_01_03", "fruit_02_04", 400, 13, EffectKind::threeColumns},
      {"fruit_01_03", "fruit_02_05", 250, 14, EffectKind::star},
      {"fruit_01_04", "fruit_02_06", 400, 33, EffectKind::greatBlast},
      {"fruit_01_05", "fruit_02_04", 350, 34, EffectKind::wideDiagonals},
      {"fruit_11_01", "fruit_02_01", 0, 5, EffectKind::none},
      {"fruit_11_01", "fruit_02_08", 0, 5, EffectKind::none},
      {"fruit_02_02", "fruit_11_01", 500, 25, EffectKind::none},
      {"fruit_11_01", "fruit_11_01", 800, 55, EffectKind::none},
  };
  for (const auto& each : kCases) {
    // Three checks share the loop, so the trace tells which pair failed.
    SCOPED_TRACE(std::string(each.moved) + " " + each.partner);
    const Combination combination{TileType(each.moved), TileType(each.partner)};
    EXPECT_EQ(combination.score, each.score);
    EXPECT_EQ(combination.sound, each.sound);
    EXPECT_EQ(combination.effect, each.effect);
  }
}

// The two lists belong together by index: each chance is that of the element at the same place.
BaseLevelInfo levelWith(std::vector<std::string> elements, std::vector<float> chances) {
  BaseLevelInfo level;
  level.fallCube = std::move(elements);
  level.fallProb = std::move(chances);
  return level;
}

TEST(Refill, ACellsQueueGoesByItsFallType) {
  using Types = std::vector<std::string>;
  // The first two are what the cell's own cherry and pear turn into.
  const std::string a = "fruit_01_01", b = "fruit_02_01", nut = "obstacle_14_01";
  const struct {
    const char *fallType, *chances;
    int fallNum, chestnuts;
    Types expected;
  } kCases[] = {
      {"listQueue", "", 3, 0, {a, b, a, ""}},        {"listQueue", "", 2, 1, {nut, a, b, ""}},
      {"loopQueue", "", 1, 0, {b, a, b, a}},         {"loopQueue", "", 7, 0, {a, b, a, b}},
      {"containQueue", "0,1", 2, 0, {b, b, "", ""}}, {"contain", "1,0", 0, 0, {a, a, a, a}},
      {"other", "", 3, 0, {"", "", "", ""}},
  };
  for (const auto& each : kCases) {
    // The level's list differs from the cell's, so a draw from the wrong one shows in the result.
    Refill refill(levelWith({"grape", "banana"}, {0.5f, 0.5f}));
    FallParam cell({2, 5}, {});
    cell.fallType = each.fallType;
    cell.fallCube = "cherry,pear";
    cell.fallProb = each.chances;
    cell.fallNum = each.fallNum;
    // Asking again for the same cell must give the same queue, since the chestnuts set here are
    // used up by the draws below. They come first and do not count towards fallNum: one chestnut
    // and a fallNum of 2 give nut, a, b and then nothing.
    refill.queueAt(cell).chestnutsToDrop = each.chestnuts;
    Types drawn;
    // The loop ends by number and not at the first empty name, so it also shows that a finished
    // queue stays empty.
    while (drawn.size() < each.expected.size())
      drawn.push_back(refill.queueAt(cell).getObjName(each.fallNum));
    EXPECT_EQ(drawn, each.expected) << each.fallType;
  }
}

TEST(Refill, JuiceStopsAtItsLimitEvenWhenNothingElseIsDrawn) {
  // Juice has the whole chance and a limit of two. The third draw must turn to the pear although
  // its chance is 0, and with juice alone and a limit of 0 a plain fruit comes instead.
  Refill refill(levelWith({"juice1", "pear"}, {1, 0}), 2);
  EXPECT_THAT(refill.next(), testing::StartsWith("obstacle_17"));
  EXPECT_THAT(refill.next(), testing::StartsWith("obstacle_17"));
  EXPECT_EQ(refill.next(), "fruit_02_01");
  EXPECT_EQ(Refill(levelWith({"juice1", "juice1"}, {0.5f, 0.5f}), 0).next(), "fruit_01_01");
}

TEST(ShareCode, TheFirstReasonCounts) {
  const std::vector<WinFacts::Rival> friends{{"a", 300}, {"b", 900}, {"c", 500}, {"d", 700}, {"e", 100}};
  // Stands for a win without a code as -1.
  const auto codeOf = [](WinFacts win) { return shareCodeOf(win).value_or(-1); };
  const auto among = [&](int score, const char* player, bool onLastMove = false) {
    WinFacts win;
    win.level = 5, win.score = score, win.onLastMove = onLastMove, win.playerId = player,
    win.friends = friends;
    return win;
  };
  // Drawing level with a friend is enough: 900 equals the best of them and 100 the last, while 99
  // reaches nobody.
  EXPECT_EQ(codeOf(among(900, "me")), 6);
  EXPECT_EQ(codeOf(among(950, "b")), -1);
  EXPECT_EQ(codeOf(among(100, "me")), 5);
  EXPECT_EQ(codeOf(among(100, "me", true)), 1);
  // From here reasons are added to the same win and none is taken away, so each new code shows
  // that its reason goes before the earlier ones.
  WinFacts win = among(99, "me");
  EXPECT_EQ(codeOf(win), -1);
  win.opensMode = true, win.mode = LevelModeType::mud;
  EXPECT_EQ(codeOf(win), 21);
  win.level = 24;
  EXPECT_EQ(codeOf(win), 2);
  win.newPassesInARow = 5;
  EXPECT_EQ(codeOf(win), 3);
}

}  // namespace
