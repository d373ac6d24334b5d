/*
 * Plays levels in which collected pieces wear down an ape while he attacks the board every few
 * moves. Damage is booked when a piece is collected, but the bar follows when the piece arrives,
 * so the stories check the two at different times. Attacks run on a count of moves: marks show the
 * chosen cells one move ahead, and the next move brings the strike unless the marks have been
 * crushed. Most stories change a copied level, enter it through meetApe and spend harmless moves
 * with pass to reach the turn they need.
 */
#include "Classes/scene/modes/attack_cells.h"
#include "Classes/scene/modes/boss_mark_point.h"
#include "Classes/scene/modes/customer.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

using testing::ElementsAre;

constexpr int kHpLabel = 888;
constexpr int kDamageLabel = 720;
constexpr char kCherry[] = "fruit_01_01";  // hurts by 2 in level 7
constexpr char kPear[] = "fruit_02_01";    // does not

// 80 HP and 20 moves on a board of 8 x 8, whose four middle cells are attacked first.
BossLevelInfo& apeLevel() { return copyOf<BossLevelInfo>(levels::mainLine(7)); }

// Returns once he stands idle and the level has settled, so a story's first move is also the first
// that his attack counts.
BaseGameLayer& meetApe(Player& player, const BaseLevelInfo& level, const levels::Options& options = {}) {
  BaseGameLayer& layer = levels::enter(player, level, options);
  waitForAct(player, "action_1");
  levels::settle(player);
  return layer;
}

// Empty when no attack is announced. Callers that need a mark use at(0) or assert the size first.
std::vector<Cell> marks(Player& player) {
  std::vector<Cell> cells;
  for (engine::Node* mark : player.all("boss_mark"))
    cells.push_back(dynamic_cast<BossMarkPoint&>(*mark).getPos());
  return cells;
}

// Pears do no damage in level 7, so this moves the attack on and leaves his health alone. Settling
// after each move lets marks and strikes finish before the next.
void pass(Player& player, int moves = 1) {
  for (int i = 0; i < moves; ++i) {
    moveCollecting(player, kPear);
    levels::settle(player);
  }
}

TEST(BossLevel, TheApeLandsIsWornDownAndThreeAnimalsCheer) {
  play([](Player& player) {
    BossLevelInfo& info = copyOf<BossLevelInfo>(levels::mainLine(14));
    info.hp = 120;
    BaseGameLayer& level = levels::open(player, info);
    EXPECT_EQ(level.getLeftValue(), 120);  // before he has come
    // Collected before he has landed, this pear must not count: the label still reads 120 below.
    collect(player, kPear);
    waitForAct(player, "action_2");
    player.wait(0.5f);
    player.picture("boss_lands");
    levels::waitForStart(player);
    player.wait(1.5f);
    EXPECT_EQ(labelText(level, kHpLabel), "120");
    EXPECT_EQ(barPercent(player), 100);
    player.picture("boss_level");

    // Pears do hurt in this level, by 2: 45 of them take 90 of the 120. The 30 left are the 25 %
    // that the bar shows after the hit.
    collect(player, kPear, 45);
    EXPECT_EQ(level.getLeftValue(), 30);
    EXPECT_EQ(barPercent(player), 100);  // until they arrive
    waitForAct(player, "action_7");
    player.wait(0.15f);
    EXPECT_EQ(labelText(level, kDamageLabel), "-90");
    EXPECT_EQ(barPercent(player), 25);
    player.picture("boss_hit");
    waitForAct(player, "action_6");
    player.wait(1);
    player.picture("boss_weary");

    levels::playToGoal(player);
    waitForAct(player, "action_8");
    player.wait(0.8f);
    player.picture("boss_falls");
    player.waitFor<Customer>();
    EXPECT_FALSE(player.showing<MonsterBase>());
    EXPECT_EQ(labelText(level, kHpLabel), "0");
    waitForState(player, GameState::bonusPause);
    player.waitUntil("they cheer",
                     [&] { return performs(*player.showing<Customer>()->getSkeleton(), "action_7"); });
    player.picture("boss_cheers");
  });
}

TEST(BossLevel, PiecesHurtAsThemselvesAndAsOneOfAGroup) {
  play([](Player& player) {
    BossLevelInfo& info = apeLevel();
    info.hp = 1000;
    // Cherry is listed twice and the later value holds, so a plain one does 3. A special cherry
    // adds the value of its group: 3 + 5 = 8.
    info.damageTypes = {"cherry", "specialEffect", "pear", "cherry", "marshmallow"};
    // A listed type with value 0, like the pear, must not count as a target either; isCustomType
    // is checked against that below.
    info.damageValues = {2, 5, 0, 3, 7};
    BaseGameLayer& level = meetApe(player, info);
    const struct {
      const char* type;
      int amount;
      int damage;
    } cases[] = {{kCherry, 1, 3},       {kCherry, 2, 6}, {"fruit_01_02", 1, 8},    {"fruit_03_05", 1, 5},
                 {"fruit_01_04", 1, 0}, {kPear, 1, 0},   {"obstacle_03_01", 1, 7}, {"fruit_11_01", 1, 0}};
    for (const auto& [type, amount, damage] : cases) {
      const int before = level.getLeftValue();
      collect(player, type, 1, amount);
      EXPECT_EQ(before - level.getLeftValue(), damage) << type;
      EXPECT_EQ(level.isCustomType(TileType(type)), damage > 0) << type;
    }

    player.wait(2);
    collect(player, "fruit_09_02");  // special, but without a picture
    // With no picture there is nothing to fly, so the damage is booked and shown in the same call
    // and both values agree without a wait.
    EXPECT_EQ(bossOf(player).getHp(), bossOf(player).getReadyHp());
  });
}

TEST(BossLevel, MarksComeAMoveAheadAndTheLastAttackRepeats) {
  play([](Player& player) {
    BossLevelInfo& info = apeLevel();
    // The first strike falls on move 3 and later ones two moves apart, on 5 and 7. Marks therefore
    // appear after moves 2, 4 and 6.
    info.atkCDStart = 3;
    info.atkCD = 2;
    info.atkTypes = {{"net"}, {"net", "mutBlock"}};
    meetApe(player, info);
    pass(player);
    EXPECT_THAT(marks(player), ElementsAre());
    pass(player);
    // Stops the story here if there is no mark, since front() on an empty list is undefined.
    ASSERT_EQ(marks(player).size(), 1u);
    const Cell first = marks(player).front();
    EXPECT_TRUE((first.x == 3 || first.x == 4) && (first.y == 3 || first.y == 4));
    pass(player);
    // The net lies on top of the piece and doesn't replace it: the cell still holds a fruit.
    EXPECT_TRUE(levels::current(player).board().getTopOf(first));
    EXPECT_THAT(typeAt(player, first), testing::StartsWith("fruit"));
    EXPECT_THAT(marks(player), ElementsAre());

    pass(player);
    EXPECT_EQ(marks(player).size(), 2u);
    waitForAct(player, "action_3_loop");
    player.picture("boss_marks");
    moveCollecting(player, kPear);
    waitForAct(player, "action_4");
    player.wait(0.5f);
    EXPECT_FALSE(levels::current(player).waitsForMove());
    player.picture("boss_strikes");
    levels::settle(player);
    // One net from the first attack, then a net and a block from the second.
    EXPECT_EQ(tilesOf(player, "top", "top") + tilesOf(player, "object", "obstacle"), 3);
    pass(player);
    // The list has two attacks and this is the third, so the second is used again, with two marks.
    EXPECT_EQ(marks(player).size(), 2u);
    moveCollecting(player, kCherry, 3);
    waitForAct(player, "action_4");
    leaveAtOnce(player);
  });
}

TEST(BossLevel, CrushingTheLastMarkCallsTheAttackOff) {
  play([](Player& player) {
    meetApe(player, apeLevel());
    pass(player, 3);
    // The strike would come with the next move. With its last mark gone he returns to his idle
    // act, and the move after leaves no net.
    levels::crush(player, marks(player).at(0));
    EXPECT_THAT(marks(player), ElementsAre());
    EXPECT_TRUE(performs(*bossOf(player).getAnimation(), "action_1"));
    levels::settle(player);
    pass(player);
    EXPECT_EQ(tilesOf(player, "top", "top"), 0);
    pass(player, 4);
    EXPECT_EQ(marks(player).size(), 2u);
  });
}

TEST(BossLevel, AttacksTakeTheNamedCellsFirstAndSpareTheExcludedOnes) {
  play([](Player& player) {
    const GameManage& board = meetApe(player, apeLevel()).board();
    // Two of the four middle cells are made unfit, one by a special piece and one by something
    // already on top, which leaves {3, 4} and {4, 3}.
    levels::put(player, {3, 3}, "fruit_01_02");
    levels::put(player, {4, 4}, "top_01_01");
    const AttackCells cells(board);
    EXPECT_THAT(cells.choose(board, {"net", "net"}),
                ElementsAre(AttackTarget{{3, 4}, "net"}, AttackTarget{{4, 3}, "net"}));

    // Asking for more than fits must end without repeating a cell: 64 cells less the four spared
    // ones give 60.
    std::set<Cell> hit;
    for (const AttackTarget& target : cells.choose(board, std::vector<std::string>(100, "net")))
      EXPECT_TRUE(hit.insert(target.cell).second);
    EXPECT_EQ(hit.size(), 60u);
    for (const Cell spared : {Cell{0, 0}, {7, 0}, {3, 3}, {4, 4}}) EXPECT_FALSE(hit.contains(spared));
  });
}

TEST(BossLevel, AMarkRidesItsBelt) {
  play([](Player& player) {
    BossLevelInfo& info = copyOf<BossLevelInfo>(levels::mainLine(28));
    info.atkCDStart = 2;
    info.atkTypes = {{"net"}};
    BaseGameLayer& level = meetApe(player, info);
    pass(player);
    const Cell from = marks(player).at(0);
    GameConveyor* belt = level.board().getConveyorOf(from);
    ASSERT_NE(belt->getOffsetOut(), kNoStep);

    // Every belt of the row reports in one turn, and the mark must go only one cell.
    for (int x = 0; x + 1 < level.board().getLayerSize().width; ++x)
      level.onConvey(level.board().getConveyorOf({x, from.y}), {x + 1, from.y}, false);
    player.wait(0.3f);
    EXPECT_THAT(marks(player), ElementsAre(from + kRight));
    // The picture has to follow as well as the stored cell, to within one unit.
    EXPECT_LT(player.node("boss_mark")->position().distanceTo(level.convertTileToLayerPos(from + kRight)), 1);
    pass(player);
    EXPECT_TRUE(level.board().getTopOf(from + kRight));
    player.picture("boss_belt");
  });
}

TEST(BossLevel, ExtraMovesKeepTheAttackAsFarAway) {
  play([](Player& player) {
    BossLevelInfo& info = apeLevel();
    info.step = 2;
    info.atkCDStart = 4;
    meetApe(player, info);
    // Two of the four moves before the strike are used up when the level runs out. Buying moves
    // must neither restart nor shorten the count: one more move brings the mark, the next the
    // strike.
    pass(player, 2);
    waitForAct(player, "action_9");
    player.wait(1);
    player.picture("boss_gloats");
    buyFiveMoves(player);
    waitForAct(player, "action_1");
    levels::settle(player);
    pass(player);
    EXPECT_EQ(marks(player).size(), 1u);
    pass(player);
    EXPECT_EQ(tilesOf(player, "top", "top"), 1);
  });
}

TEST(BossLevel, AKillOnTheLastMoveEndsInHisFallWhateverFollows) {
  play([](Player& player) {
    BossLevelInfo& info = apeLevel();
    info.step = 4;
    BaseGameLayer& level = meetApe(player, info);
    pass(player, 3);
    const Cell mark = marks(player).at(0);
    // 40 cherries at 2 each take exactly his 80, on the same move on which the marked strike is
    // due.
    moveCollecting(player, kCherry, 40);
    waitForAct(player, "action_8");
    // Crushing a mark sends a living ape back to his idle act; here it must not cut his fall
    // short.
    levels::crush(player, mark);
    player.waitFor<Customer>();
    EXPECT_EQ(level.getWinStep(), 0);
    EXPECT_EQ(tilesOf(player, "top", "top"), 0);
    waitForState(player, GameState::won);
  });
}

TEST(BossLevel, ATeamsApeStartsWithWhatItsTargetSays) {
  play([](Player& player) {
    BossLevelInfo& info = apeLevel();
    info.classify = LevelClassify::teamTask;
    TaskTarget target = info.getTaskTarget();
    // Differs from the level's own 80, so the value left shows which of the two he started with.
    target.counts = 30;
    BaseGameLayer& level = meetApe(player, info, {.target = &target});
    constexpr int kSixthsLabel = 222;
    EXPECT_EQ(level.getLeftValue(), 30);
    EXPECT_EQ(labelText(level, kSixthsLabel), "X2");
    // Takes 20 of the 30, and with 10 left the multiplier is gone.
    collect(player, kCherry, 10);
    player.wait(2);
    EXPECT_EQ(barPercent(player), 10);
    EXPECT_EQ(labelText(level, kSixthsLabel), "");
  });
}

}  // namespace
