/*
 * Plays levels in which collected fruit feeds a hamster, and checks the count, the bar, the gifts
 * he puts on the board and his acts. A story takes a shipped level, changes the copy before
 * entering it, and then reports moves with a chosen number of cherries, so that the totals are
 * exact. Where an act must be seen, the story waits for it first and settles the level afterwards.
 */
#include "Classes/config/element_catalogue.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

constexpr int kHpLabel = 202;
constexpr char kCherry[] = "fruit_01_01";  // counts 1 in both levels

// 90 HP, with a line piece at 40 % and a diamond at 75 %.
BossForwardLevelInfo& sideLevel() {
  // The copy is one static object that feast() shares, and a new call overwrites it with the
  // shipped values. So changes made by one story don't reach the next, but two levels of this
  // class can't be held at once.
  BossForwardLevelInfo& info = copyOf<BossForwardLevelInfo>(levels::ofMap("side_05"));
  info.hp = 90;
  return info;
}
// Parts of 60, 80 and 120.
BossForwardLevelInfo& feast() { return copyOf<BossForwardLevelInfo>(levels::activity(1)); }

int specials(Player& player) {
  return piecesThat(player, [](const TileType& type) { return type.isFruit() && !fruit::isPlain(type); });
}

// All the cherries belong to one move, so feeding 35 costs the same single move as feeding 1.
void feed(Player& player, int cherries) {
  moveCollecting(player, kCherry, cherries);
  levels::settle(player);
}

TEST(AdvancingBoss, TheHamsterEatsGrowsGivesAndDances) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, sideLevel());
    EXPECT_EQ(level.getTargetValue(), 90);
    player.picture("hamster_level");

    moveCollecting(player, kCherry, 27);
    waitForAct(player, "eat1_loop");
    player.wait(0.5f);
    EXPECT_FALSE(level.waitsForMove());
    player.picture("hamster_eats");
    levels::settle(player);
    EXPECT_EQ(labelText(level, kHpLabel), "27");
    EXPECT_EQ(barPercent(player), 30);
    waitForAct(player, "stand1_1");
    EXPECT_EQ(specials(player), 0);

    // Kinds are kept by cell, to show that a gift makes a piece special without changing its
    // colour. A cell that was empty here would give an empty string below and fail the comparison.
    std::map<Cell, std::string> colours;
    for (const GameObject* piece : level.board().getAllObjects())
      colours[piece->getPos()] = piece->getTileType().kind();
    // 27 + 9 = 36, exactly 40 % of 90: here reaching the mark is enough for the gift.
    moveCollecting(player, kCherry, 9);
    waitForAct(player, "stand1-stand2");
    waitForAct(player, "input2");
    player.wait(0.35f);
    player.picture("hamster_puffs");
    player.wait(0.25f);
    player.picture("hamster_gives");
    levels::settle(player);
    EXPECT_EQ(specials(player), 1);
    for (const GameObject* piece : level.board().getAllObjects())
      EXPECT_EQ(piece->getTileType().kind(), colours[piece->getPos()]);
    EXPECT_EQ(player.node("GiftHP0")->childCount(), 1);  // its tick
    EXPECT_EQ(player.node("GiftHP1")->childCount(), 0);
    feed(player, 1);
    EXPECT_EQ(specials(player), 1);

    // 37 + 35 = 72 passes the second mark at 67.5.
    feed(player, 35);
    EXPECT_EQ(specials(player), 2);
    waitForAct(player, "stand3_1");
    player.picture("hamster_fat");
    levels::playToGoal(player);
    waitForAct(player, "win");
    player.wait(0.3f);
    player.picture("hamster_wins");
    waitForState(player, GameState::bonusPause);
  });
}

TEST(AdvancingBoss, GiftsOfSeveralPartsComeTogetherAndOnlyFruitsAreRecoloured) {
  play([](Player& player) {
    BossForwardLevelInfo& info = sideLevel();
    info.giftTypes = {{"net", "net", "net"}, {"rainbowFruit"}};
    levels::enter(player, info);
    // 70 of 90 passes both marks, 36 and 67.5, in a single move.
    feed(player, 70);
    EXPECT_EQ(tilesOf(player, "top", getFruitTypeByName("net")), 3);
    EXPECT_EQ(tilesOf(player, "object", kRainbow), 1);
    moveCollecting(player, kCherry, 3);
    player.wait(0.5f);
    leaveAtOnce(player);
  });
}

TEST(AdvancingBoss, HeCriesWithoutMovesAndCanBeFedUpOnTheLastOne) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, sideLevel());
    level.setCountedSteps(1);
    feed(player, 1);
    waitForAct(player, "lose1");
    player.wait(0.3f);
    player.picture("hamster_cries");
    buyFiveMoves(player);
    waitForAct(player, "stand1_1");
    player.wait(1);

    level.setCountedSteps(1);
    // Far more than he needs: the label must stop at 90 instead of showing 201.
    feed(player, 200);
    waitForState(player, GameState::won);
    EXPECT_EQ(level.getWinStep(), 0);
    EXPECT_EQ(labelText(level, kHpLabel), "90");
  });
}

TEST(AdvancingBoss, AnActivityShowsOnePartAtATimeAndRepeatsTheLast) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, feast());
    feed(player, 60);  // on the boundary
    EXPECT_EQ(labelText(level, kHpLabel), "100%");
    EXPECT_EQ(specials(player), 0);
    // A full part gives its gift when the next one begins, so it takes the 61st cherry.
    feed(player, 1);
    EXPECT_EQ(labelText(level, kHpLabel), "2%");  // 1 of 80, rounded up
    EXPECT_EQ(specials(player), 1);
    EXPECT_FALSE(player.sees("GiftHP0"));
    feed(player, 40);
    EXPECT_EQ(labelText(level, kHpLabel), "51%");
    player.picture("hamster_activity");

    // 101 + 40 = 141 is one past the second part, which ends at 140. The next 120 go one past the
    // third, at 260, and the last 120 finish its repetition at 380.
    feed(player, 40);
    feed(player, 120);
    EXPECT_EQ(specials(player), 4);
    feed(player, 120);
    EXPECT_EQ(specials(player), 6);
    EXPECT_TRUE(player.sees("GiftHP4"));
  });
}

TEST(AdvancingBoss, NeitherAnEmptyPartNorAPieceWithoutAPictureStopsTheLevel) {
  play([](Player& player) {
    BossForwardLevelInfo& info = feast();
    info.giftHpPercent = {0};
    BaseGameLayer& level = levels::enter(player, info);
    feed(player, 5);
    // The difference of 8 below is five cherries and 3 for this one piece.
    moveCollecting(player, "fruit_09_02");
    EXPECT_TRUE(levels::settle(player));
    EXPECT_EQ(bossOf(player).getFullHp() - bossOf(player).getHp(), 8);
    EXPECT_EQ(labelText(level, kHpLabel), "0%");
    EXPECT_EQ(specials(player), 0);
  });
}

}  // namespace
