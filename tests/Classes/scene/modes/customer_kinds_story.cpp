/*
 * Brings single customers into a plain level and calls them directly, to check how they count
 * deliveries and which act gives way to which. A wanted piece is booked as sent at once, while the
 * count shown drops when its picture arrives, so the stories compare values before and after the
 * flight. Counts must be set before a customer is added and starts to move.
 */
#include "Classes/scene/modes/customer_fruit_juice.h"
#include "Classes/scene/modes/customer_ladybug.h"
#include "Classes/scene/modes/customer_popsicles.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

constexpr engine::Vec2 kCell{200, 400};
constexpr engine::Vec2 kCup{300, 860};

// On a level that is none of its business.
template <class Kind>
Kind& bringIn(Player& player, Kind* customer, const std::vector<int>& counts) {
  // The order of counts is that of the types given to create.
  customer->setCounts(counts);
  customer->setPosition(320, 920);
  levels::current(player).addChild(customer, Guest::kZ);
  customer->startMove();
  // Gives the customer time to walk in, so that what follows doesn't meet the entrance.
  player.wait(4);
  return *customer;
}

void waitForArrivals(Player& player) {
  player.waitUntil("all has arrived", [&] { return !player.sees("flyingPiece"); });
}

TEST(CustomerKinds, ATargetCountsAtSendingAndAtArrivalAndNeverBelowNothing) {
  play([](Player& player) {
    const BaseLevelInfo& info = enterPlainLevel(player).getLevelInfo();
    // Two types but three counts: the 9 has no type and is left out, so the total is 1 + 2 = 3.
    auto& hedgehog = bringIn(player, CustomerFruitJuice::create(&info, {"blueberry", "corn"}), {1, 2, 9});
    int arrivals = 0;
    hedgehog.collectFunc = [&arrivals](const std::string&) { ++arrivals; };
    EXPECT_EQ(hedgehog.getTotalLeftCounts(), 3);
    // -1 means that the type is no target at all, as opposed to 0 for one that is done.
    EXPECT_EQ(hedgehog.getCountsByType("fruit_04_01"), -1);
    EXPECT_FALSE(hedgehog.removeOneEle(kCell, "fruit_04_01", kCup));

    EXPECT_TRUE(hedgehog.removeOneEle(kCell, "fruit_03_02", kCup));
    // One more than is wanted. It still flies and reports its arrival, but the count stops at 0.
    EXPECT_TRUE(hedgehog.removeOneEle({200, 1100}, "fruit_03_01", kCup));  // from above the top of its arc
    EXPECT_EQ(hedgehog.getReadyCountsByType("fruit_03_01"), 0);
    EXPECT_EQ(hedgehog.getCountsByType("fruit_03_01"), 1);
    waitForArrivals(player);
    EXPECT_EQ(hedgehog.getCountsByType("fruit_03_01"), 0);
    EXPECT_EQ(arrivals, 2);

    // Corn makes no drop, so it is there at once.
    EXPECT_FALSE(hedgehog.removeOneEle(kCell, "obstacle_13_02", kCup));
    EXPECT_EQ(hedgehog.getTotalLeftCounts(), 1);
    EXPECT_FALSE(hedgehog.isCompleteOrder());
  });
}

TEST(CustomerKinds, ADrinkIsNotInterruptedAndTearsEndWithNewMoves) {
  play([](Player& player) {
    const BaseLevelInfo& info = enterPlainLevel(player).getLevelInfo();
    auto& hedgehog = bringIn(player, CustomerFruitJuice::create(&info, {"blueberry"}), {5});
    hedgehog.drunkJuice("fruit_03_01");
    // The request comes in the middle of the drink and must be dropped, not played in its place.
    hedgehog.setAnimation(CustomerBase::received, true);
    EXPECT_TRUE(performs(*hedgehog.getSkeleton(), "finish_bule"));
    waitForAct(player, hedgehog, "standby_1");

    hedgehog.updateStep(0);
    hedgehog.setAnimation(CustomerBase::received, true);
    EXPECT_TRUE(performs(*hedgehog.getSkeleton(), "lose"));
    hedgehog.updateStep(3);
    EXPECT_TRUE(performs(*hedgehog.getSkeleton(), "standby_1"));

    hedgehog.setWinFlag(true);
    // Looks at the win track alone and compares only the beginning of the name, which performs
    // can't do as it wants the whole name.
    const auto cheers = [&body = *hedgehog.getSkeleton()] {
      return body.currentAnimation(CustomerBase::win).starts_with("win_loop");
    };
    player.waitUntil("it cheers", cheers);
    player.wait(5);
    EXPECT_TRUE(cheers());
  });
}

TEST(CustomerKinds, LadybugsThatStartTogetherSwingApart) {
  play([](Player& player) {
    const BaseLevelInfo& info = enterPlainLevel(player).getLevelInfo();
    auto& bear = bringIn(player, CustomerLadybug::create(&info), {2});
    bear.removeOneEle({480, 200}, "fruit_01_08");
    bear.removeOneEle({490, 200}, "fruit_05_08");
    player.wait(0.75f);
    const auto flyers = player.all("flyingPiece");
    ASSERT_EQ(flyers.size(), 2);
    // They start 10 apart, so a distance over 100 can't come from the start alone.
    EXPECT_GT(std::abs(flyers[0]->x() - flyers[1]->x()), 100);
    waitForArrivals(player);
    EXPECT_EQ(player.all("spriteGou").size(), 1);
  });
}

TEST(CustomerKinds, TheSealTicksOffItsTargetsAndTakesNewOnes) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    auto& seal = bringIn(
        player, CustomerPopsicles::create(&level.getLevelInfo(), {"hide_01_01", "hide_01_02"}, &level),
        {2, 1});
    seal.showTargets();
    // The type is read from the name of the picture, and one that is not among the targets is
    // refused.
    EXPECT_FALSE(seal.removeOneIce("images/hide_01_03_1x1.png", kCell, 0));
    EXPECT_TRUE(seal.removeOneIce("images/hide_01_02_1x2.png", kCell, 90));
    player.wait(2.05f);
    EXPECT_TRUE(performs(*seal.getSkeleton(), "finish"));
    // The count waits for the end of the flight: still 2 + 1 after 2.05 seconds, one less 0.2
    // seconds later.
    EXPECT_EQ(seal.getTotalLeftCounts(), 3);
    player.wait(0.2f);
    EXPECT_EQ(seal.getTotalLeftCounts(), 2);
    EXPECT_TRUE(player.sees("spriteGou1"));
    EXPECT_FALSE(player.sees("Count1"));

    // The new list is shorter than the old one, so the tick of the second target has to go too.
    seal.freshTargets({"hide_01_04"}, {6});
    player.wait(0.6f);
    EXPECT_EQ(player.text("Count0"), "6");
    EXPECT_FALSE(player.sees("spriteGou1"));

    seal.updateStep(0);
    waitForAct(player, seal, "lose_loop");
    // Blowing must not end the tears, but winning may.
    seal.blowPopsicles();
    EXPECT_TRUE(performs(*seal.getSkeleton(), "lose_loop"));
    seal.playWin();
    waitForAct(player, seal, "win");
  });
}

}  // namespace
