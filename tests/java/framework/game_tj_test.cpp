/*
 * Checks how the game's statistics are turned into calls of TJManagerNative, the Java side of the
 * bridge. The tests call GameTJ, or DataTJManager beneath it, and compare the text that Java
 * recorded, where a number with a decimal point arrived as a floating-point one. Prices are
 * converted on the way, and some arguments, such as order numbers and reasons, do not arrive.
 */
#include "framework/game_tj.h"

#include <gmock/gmock.h>

#include "source/pelora/tj/data_tj_manager.h"
#include "tests/java/jvm.h"

using testing::ElementsAre;

namespace {

class GameTJTest : public JavaTest {
 protected:
  // Calls made by init() itself are dropped, so each test sees only its own.
  GameTJTest() {
    pelora::tj::DataTJManager::init();
    takeCalls();
  }
};

}  // namespace

TEST_F(GameTJTest, ReportsPricesForOnePieceInCoins) {
  // The total is divided by the count in whole numbers: 10 / 3 gives 3.0 and 7 / -2 gives -3.0. A
  // count of 0 gives the price 0.0 instead of a division by zero.
  GameTJ::buyItem("hammer", "tool", 3, 10, GameCurrencyType::COIN, "");
  GameTJ::buyItem("hammer", "tool", -2, 7, "fruit", "");
  GameTJ::buyItem("hammer", "tool", 0, 7, GameCurrencyType::COIN, "");
  // 50 of this currency are worth 0.5 coins, a hundredth each. The plain text "fruit" above is not
  // this currency and counts one for one.
  GameTJ::buyItem("hammer", "tool", 1, 50, GameCurrencyType::FRUIT, "");
  // The price comes in hundredths, so 648 is reported as 6.48.
  GameTJ::payGiftSuccess("order", "pack", 648, 2, 5);
  GameTJ::payCoinSuccess("order", "coins", 600, 1, 60);
  EXPECT_THAT(
      takeCalls(),
      ElementsAre("TJManagerNative.buy(\"hammer\", 3, 3.0)", "TJManagerNative.buy(\"hammer\", -2, -3.0)",
                  "TJManagerNative.buy(\"hammer\", 0, 0.0)", "TJManagerNative.buy(\"hammer\", 1, 0.5)",
                  "TJManagerNative.pay(6.48, \"pack\", 1, 5.0, 2)", "TJManagerNative.pay(6.0, 60.0, 1)"));
}

TEST_F(GameTJTest, ReportsPlayersItemsLevelsAndEvents) {
  GameTJ::login("7");
  GameTJ::setUserLevel(7);
  GameTJ::consumeItem("hammer", "tool", 2, 1.5f, "reason");
  GameTJ::bonusItem("hammer", "tool", 2, "reason", 1.5f, kBonusTask);
  // This form has no item: Java gets only the amount, as 20.0, and the number of the source.
  GameTJ::bonusItem("Coin", 20, "reason", kBonusAd);
  GameTJ::beginLevel("l1");
  GameTJ::completeLevel("l1");
  GameTJ::failLevel("l1", "reason");
  GameTJ::event("login", "login");
  GameTJ::event("login", std::unordered_map<std::string, std::string>{{"kind", "a"}});
  EXPECT_THAT(
      takeCalls(),
      ElementsAre("TJManagerNative.profileSignIn(\"7\", \"\")", "TJManagerNative.setPlayerLevel(7)",
                  "TJManagerNative.use(\"hammer\", 2, 1.5)", "TJManagerNative.bonus(\"hammer\", 2, 1.5, 8)",
                  "TJManagerNative.bonus(20.0, 10)", "TJManagerNative.startLevel(\"l1\")",
                  "TJManagerNative.finishLevel(\"l1\", \"\")", "TJManagerNative.failLevel(\"l1\", \"\")",
                  "TJManagerNative.event(\"login\", \"login\")",
                  "TJManagerNative.event(\"login\", {kind=a})"));
}

TEST_F(GameTJTest, TheRestOfTheBridgeReachesJavaToo) {
  using pelora::tj::DataTJManager;
  DataTJManager::profileSignOff();
  // A null map arrives as null and not as an empty map.
  DataTJManager::event("id", nullptr);
  DataTJManager::event("id", {{"a", "b"}}, 5);
  DataTJManager::setFirstLaunchEvent({{"a", "b"}});
  DataTJManager::onPageStart("p");
  DataTJManager::onPageEnd("p");
  EXPECT_THAT(takeCalls(),
              ElementsAre("TJManagerNative.profileSignOff()", "TJManagerNative.event(\"id\", null)",
                          "TJManagerNative.eventValue(\"id\", {a=b}, 5)",
                          "TJManagerNative.setFirstLaunchEvent({a=b})", "TJManagerNative.onPageStart(\"p\")",
                          "TJManagerNative.onPageEnd(\"p\")"));
}

TEST(GameTJNames, NamesTheSourcesOfABonus) {
  EXPECT_STREQ(GameTJ::getReasonBySource(kBonusSystem), "source system");
  EXPECT_STREQ(GameTJ::getReasonBySource(kBonusActivity), "source activity");
  // Numbers without a source of their own, here 0 and 12, share one text.
  EXPECT_STREQ(GameTJ::getReasonBySource(0), "other reason");
  EXPECT_STREQ(GameTJ::getReasonBySource(12), "other reason");
  EXPECT_EQ(GameTJ::proportionOfCoin("fruit"), 1.0f);
}
