/*
 * Plays orders on a simulated phone against a test server and checks what the player is granted
 * and what the server ends up knowing of it. A paid order runs its callback and leaves its fee in
 * logic().feeTool, which holds it until a submission to the server is confirmed. Trouble set on
 * the server makes requests fail, wait or lose their replies at a chosen moment, and the server's
 * own charge list then shows whether each fee arrived exactly once.
 */
#include "tests/Classes/scene/connected/connected.h"

namespace {

using testing::ElementsAre;

constexpr int kSixYuan = 1, kTwelveYuan = 2;  // price points
constexpr int kLedgerRound = 31;              // seconds

void buy(Player& player, int pricePoint) {
  bool isPaid = false;
  logic().orderPay(
      pricePoint, [&isPaid](int) { isPaid = true; }, "", 0);
  player.waitUntil("the order is paid", [&isPaid] { return isPaid; });
}

// Fills logic().chargeInfo from the server and reads it after a fixed wait, so the server must be
// reachable by then.
std::vector<int> feesOnServer(Player& player) {
  logic().nt_chargelist();
  awaitReplies(player);
  std::vector<int> fees;
  for (const ChargeItem& payment : logic().chargeInfo.entries) fees.push_back(payment.getFee());
  return fees;
}

TEST(Payment, EachOfTwoOrdersGetsItsOwnGoodsAndOnlyWhenPaid) {
  play([](Player& player) {
    std::vector<int> granted;
    // With answers held, both orders are open at once. The answers are released in the order of
    // the orders: success belongs to the six yuan, cancel to the twelve.
    phone::answerPayments(phone::Answer::held);
    for (const int pricePoint : {kSixYuan, kTwelveYuan}) {
      logic().orderPay(
          pricePoint, [&granted, pricePoint](int) { granted.push_back(pricePoint); }, "", 0);
      player.frame(5);
    }
    ASSERT_TRUE(phone::releaseAnswer(phone::Answer::success));
    player.frame(5);
    EXPECT_THAT(granted, ElementsAre(kSixYuan));
    ASSERT_TRUE(phone::releaseAnswer(phone::Answer::cancel));
    player.waitForTip("pay_fail");
    EXPECT_THAT(granted, ElementsAre(kSixYuan));
    EXPECT_EQ(logic().getRechagePrice(), 600);
  });
}

TEST(Payment, TheLedgerSurvivesAKillAndALostReplyAndCountsOnce) {
  Story story;
  story.play([](Player& player) {
    // Nothing reaches the server before the kill, so the next session can know the payment from
    // the device alone.
    player.server().cause(Trouble::unreachable);
    buy(player, kSixYuan);
    player.kill();
  });
  story.play([](Player& player) {
    EXPECT_EQ(logic().player.getGold(), 600);
    // The server records the first submission but the device never hears of it and sends the fee
    // again. Two arrivals must still make one entry of 600.
    player.server().cause(Trouble::replyLost, Command::submitPaidItems, 1);
    player.letPass(3 * kLedgerRound);
    EXPECT_EQ(arrivals(player, Command::submitPaidItems), 2u);
    EXPECT_TRUE(logic().feeTool.isNullData());
    EXPECT_THAT(feesOnServer(player), ElementsAre(600));
  });
}

TEST(Payment, ASlowReplyConfirmsOnlyWhatItsRequestCarried) {
  play([](Player& player) {
    buy(player, kSixYuan);
    player.server().cause(Trouble::held, Command::submitPaidItems, 1);
    logic().nt_submitfeetool();
    player.waitUntil("the server has the ledger", [&] { return player.server().heldRequests() == 1; });
    buy(player, kTwelveYuan);
    logic().nt_submitfeetool();
    // The held request, which left before the second order, is let through while the rest stays
    // unreachable. Its reply may clear the 600 but not the 1200, so feeTool is not empty yet.
    player.server().cause(Trouble::unreachable);
    player.server().mend(Command::submitPaidItems);
    awaitReplies(player);
    EXPECT_FALSE(logic().feeTool.isNullData());

    player.server().mend();
    player.letPass(kLedgerRound);
    EXPECT_THAT(feesOnServer(player), testing::UnorderedElementsAre(600, 1200));
  });
}

TEST(Payment, ARestoredOrderGrantsWhatItsDataName) {
  play([](Player& player) {
    struct Case {
      const char* userData;
      int fiveMoves, carts;
    };
    // The data are pairs of item and count: 9_1_12_3 is one of item 9 and three of item 12. An
    // item without a count (9_2_12, 12) and an unknown item grant nothing, yet the 600 paid count
    // in every case.
    for (const Case& c :
         {Case{"9_1", 1, 0}, {"9_1_12_3", 1, 3}, {"9_2_12", 2, 0}, {"12", 0, 0}, {"1000_77777", 0, 0}}) {
      SCOPED_TRACE(c.userData);
      const int moves = logic().gettoolnum(Item::fiveMoves), carts = logic().gettoolnum(Item::fruitCart);
      const int total = logic().player.getGold();
      phone::restorePurchase(kSixYuan, c.userData);
      player.frame(5);
      EXPECT_EQ(logic().gettoolnum(Item::fiveMoves) - moves, c.fiveMoves);
      EXPECT_EQ(logic().gettoolnum(Item::fruitCart) - carts, c.carts);
      EXPECT_EQ(logic().player.getGold() - total, 600);
    }
  });
}

}  // namespace
