/*
 * Plays levels in which customers stand at a counter, three at a time, while the rest of the
 * orders wait. Most tests report collected pieces directly and then compare three things that
 * change at different times: the count a customer still needs, the number in the bubble, and the
 * customer's animation. The need falls at once, whereas the bubble follows when the flying piece
 * arrives, so many checks depend on whether time has passed.
 */
#include <set>

#include "Classes/scene/modes/order_level_layer.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

constexpr char kCherry[] = "fruit_01_01";
constexpr char kPear[] = "fruit_02_01";
constexpr char kBlueberry[] = "fruit_03_01";
const Start kVeteran{.passed = 48};

const BaseLevelInfo& ordering(std::vector<std::string> elements, std::vector<int> counts) {
  // The two lists belong together by index: the first count goes with the first element.
  auto& level = copyOf<OrderLevelInfo>(levels::mainLine(3));
  level.targetTypes = std::move(elements);
  level.targetCounts = std::move(counts);
  return level;
}

// Once all bubbles show.
OrderLevelLayer& enterCounter(Player& player, const BaseLevelInfo& info, const TaskTarget* target = nullptr) {
  auto& level = dynamic_cast<OrderLevelLayer&>(levels::enter(player, info, {.target = target}));
  player.waitUntil("all have ordered", [&] { return player.all("order").size() == level.standing().size(); });
  player.wait(0.6f);
  return level;
}

std::string bubbleOf(const engine::Node& customer) {
  // The customer must already have a bubble, because the label is used without a check for null.
  return dynamic_cast<engine::Label&>(*customer.findByName("count")).text();
}

// Gives what each one at the counter still needs, in the order of their places. Orders that wait
// for a place are not included.
std::vector<int> wanted(const OrderLevelLayer& level) {
  std::vector<int> counts;
  for (const auto& customer : level.standing()) counts.push_back(customer->getCounts());
  return counts;
}

TEST(OrderLevel, TheQueueMovesUpAndThreeCheerWhenTheLastHasLeft) {
  play(kVeteran, [](Player& player) {
    OrderLevelLayer& level =
        enterCounter(player, ordering({"cherry", "pear", "blueberry", "banana"}, {12, 2, 120, 3}));
    const auto first = level.standing();
    EXPECT_EQ(
        std::set({first[0]->getSkeletonType(), first[1]->getSkeletonType(), first[2]->getSkeletonType()})
            .size(),
        3);
    EXPECT_EQ(player.text("customersLeft"), "4");
    player.picture("order_level");

    collect(player, "fruit_04_01");  // the fourth does not stand yet
    // Three pears meet an order for 2. The need stops at 0, and only two pieces fly.
    collect(player, kPear, 3);
    EXPECT_THAT(wanted(level), testing::ElementsAre(12, 0, 120));
    // The need is already 0, but the pears are still in the air and the bubble keeps its old
    // number.
    EXPECT_EQ(bubbleOf(*first[1]), "2");
    EXPECT_EQ(player.all("flyingPiece").size(), 2);
    EXPECT_FALSE(level.isCustomType(TileType(kPear)));
    // Of 12 + 2 + 120 + 3 = 137 pieces 135 are left, which is 98.5 percent and is cut to 98. The
    // banana collected too early does not count.
    EXPECT_EQ(level.getLeftPercent(), 98);
    waitForAct(player, *first[1], "action_6");
    player.wait(0.3f);
    player.picture("order_served");

    // The handles from before still reach the customer after it has left the scene, so its place
    // can be compared with that of its successor.
    player.waitUntil("it has left", [&] { return !first[1]->parent(); });
    EXPECT_EQ(player.text("customersLeft"), "3");
    const engine::Held<Customer> next = level.standing()[2];
    EXPECT_EQ(next->getCounts(), 3);
    EXPECT_EQ(next->x(), first[1]->x());
    for (const auto& other : first) EXPECT_NE(next->getSkeletonType(), other->getSkeletonType());

    // The need is lowered although the customer is not yet in sight, so its whole order of 3 can
    // be filled while it is on its way.
    collect(player, "fruit_04_01", 3);  // before it shows
    collect(player, kCherry, 12);
    collect(player, kBlueberry, 120);
    EXPECT_EQ(level.getGameState(), GameState::goalReached);
    waitForState(player, GameState::bonus);
    EXPECT_EQ(level.getLeftValue(), 0);
    ASSERT_EQ(player.all("customer").size(), 3);
    EXPECT_TRUE(performs(*player.showing<Customer>()->getSkeleton(), "action_7"));
    EXPECT_FALSE(player.sees("order"));
    player.picture("order_cheers");
    leaveAtOnce(player);
  });
}

TEST(OrderLevel, TheSignCountsAGuestWhoIsServedWhileAFrameTakesLong) {
  play(kVeteran, [](Player& player) {
    enterCounter(player, ordering({"cherry", "pear"}, {1, 9}));
    collect(player, kCherry);
    // The piece must have arrived first, so that the long frame falls into the departure of the
    // guest and not into the flight.
    player.waitUntil("it has arrived", [&] { return !player.sees("flyingPiece"); });
    player.letPass(1);  // in one frame
    EXPECT_EQ(player.text("customersLeft"), "1");
  });
}

TEST(OrderLevel, APieceGoesToWhoWantsLeastAndAlsoToWhoWantsItsGroup) {
  play(kVeteran, [](Player& player) {
    OrderLevelLayer& level = enterCounter(player, ordering({"cherry", "cherry", "specialEffect"}, {9, 8, 5}));
    // Both want cherries, 9 and 8. The smaller need is served, so 8 becomes 7 and 9 stays.
    collect(player, kCherry);
    EXPECT_THAT(wanted(level), testing::ElementsAre(9, 7, 5));
    collect(player, "fruit_02_05");
    collect(player, "fruit_02_04");  // a diamond is no such effect
    EXPECT_THAT(wanted(level), testing::ElementsAre(9, 7, 4));
    // One piece that counts double takes 7 down to 5.
    collect(player, kCherry, 1, 2);
    EXPECT_THAT(wanted(level), testing::ElementsAre(9, 5, 4));
    player.wait(0.3f);
    player.picture("order_doubled");

    levels::calmBoard(player);
    // This piece is a cherry and a special effect at once, so it serves two customers: 5 becomes 4
    // and 4 becomes 3.
    levels::put(player, {0, 3}, "fruit_01_02");
    level.onCollect(level.board().getObjectOf({0, 3}), 1);
    EXPECT_THAT(wanted(level), testing::ElementsAre(9, 4, 3));
    leaveAtOnce(player);  // with all of them in the air
  });
}

// Only pears are collected, so the first customer goes without while the second is served on every
// move. Orders of 50 are large enough that nobody is finished and leaves during the test.
TEST(OrderLevel, MoodsFollowTheMoves) {
  play(kVeteran, [](Player& player) {
    OrderLevelLayer& level = enterCounter(player, ordering({"cherry", "pear", "blueberry"}, {50, 50, 50}));
    const auto customers = level.standing();
    const Customer& hungry = *customers[0];
    const auto move = [&](int times) {
      for (int i = 0; i < times; ++i) {
        moveCollecting(player, kPear);
        player.frame(3);
      }
    };
    // Five moves without a cherry are borne calmly, and the sixth brings on the impatience.
    move(5);
    EXPECT_TRUE(performs(*hungry.getSkeleton(), "action_1"));
    move(1);
    waitForAct(player, hungry, "action_3_loop");
    player.wait(0.8f);
    player.picture("order_impatient");
    EXPECT_FALSE(performs(*customers[1]->getSkeleton(), "action_3_loop"));

    collect(player, kCherry);
    // The three have to come in this order: the impatient loop is ended, the served one is thanked
    // for, and the calm one returns.
    for (const char* animation : {"action_3_end", "action_5", "action_1"})
      waitForAct(player, hungry, animation);
    EXPECT_EQ(bubbleOf(hungry), "49");

    // From here the mood depends on the moves left: few of them cause worry, and using the last
    // one brings the loop that ends when more are bought.
    level.setCountedSteps(5);
    move(1);
    waitForAct(player, hungry, "action_4");
    player.wait(0.4f);
    player.picture("order_worried");
    level.setCountedSteps(1);
    move(1);
    waitForAct(player, hungry, "action_8_loop");
    player.wait(0.15f);
    player.picture("order_out_of_moves");
    buyFiveMoves(player);
    player.waitUntil("it has dried its tears",
                     [&] { return !performs(*hungry.getSkeleton(), "action_8_loop"); });
  });
}

TEST(OrderLevel, TheLastMoveWinsWhileAnEarlierCustomerStillWalksOff) {
  play(kVeteran, [](Player& player) {
    OrderLevelLayer& level = enterCounter(player, ordering({"cherry", "pear"}, {1, 1}));
    level.setCountedSteps(2);
    moveCollecting(player, kCherry);
    // Five frames are too few for the first customer to be gone, so the last order is filled
    // during that departure.
    player.frame(5);
    moveCollecting(player, kPear);
    EXPECT_EQ(level.getGameState(), GameState::goalReached);
    waitForState(player, GameState::won);
  });
}

TEST(OrderLevel, TheListEndsAtAnOrderWithoutNameOrCount) {
  // Each list breaks off after its first entry: by a missing name, by a count of 0, or by fewer
  // counts than names. The value left is 1 because customers are counted here, not the 3 cherries.
  const std::pair<std::vector<std::string>, std::vector<int>> kLists[] = {
      {{"cherry", "", "pear"}, {3, 3, 3}},
      {{"cherry", "pear", "grape"}, {3, 0, 3}},
      {{"cherry", "pear"}, {3}}};
  play(kVeteran, [&](Player& player) {
    for (const auto& [elements, counts] : kLists) {
      EXPECT_EQ(levels::open(player, ordering(elements, counts)).getLeftValue(), 1);
      player.frame(2);
      leaveAtOnce(player);
    }
  });
}

TEST(OrderLevel, ATeamsTargetReplacesTheOrdersAndIsCountedUp) {
  play(kVeteran, [](Player& player) {
    TaskTarget target;
    target.targetTypes = {"pear"};
    target.targetCounts = {30};
    OrderLevelLayer& level = enterCounter(player, levels::teamTask(1), &target);
    EXPECT_THAT(wanted(level), testing::ElementsAre(30));
    collect(player, kPear, 12);
    // The number in the bubble follows the arrivals, so it reads 12/30 only when nothing is in
    // flight any more.
    player.waitUntil("they have arrived", [&] { return !player.sees("flyingPiece"); });
    EXPECT_EQ(bubbleOf(*level.standing()[0]), "12/30");
    player.picture("order_team");
  });
}

TEST(OrderLevel, APieceWithoutAPictureArrivesAtOnce) {
  play(kVeteran, [](Player& player) {
    OrderLevelLayer& level = enterCounter(player, ordering({"potions"}, {1}));
    // Nothing flies for this piece, so its arrival has to be counted without a flight. Otherwise
    // the level would wait for it and never be won.
    collect(player, "obstacle_12_99");
    EXPECT_FALSE(player.sees("flyingPiece"));
    level.setCountedSteps(0);
    waitForState(player, GameState::won);
  });
}

}  // namespace
