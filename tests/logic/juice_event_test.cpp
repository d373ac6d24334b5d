/*
 * Checks how many lives the event offers for diamonds and at what price, with three purchases set
 * as the allowance.
 */
#include "logic/juice_event.h"

#include <gmock/gmock.h>

#include "Classes/config/config_event.h"
#include "tests/logic/fresh_logic.h"

namespace {

TEST(JuiceEventLives, HaveAPriceOrAreNotOnOffer) {
  FreshLogic logic;
  renew<ConfigEvent>().setDiamondTimes(3);
  struct Case {
    std::vector<int> prices;
    int left;
    int onOffer, price;
  };
  // The price goes by the purchases already made: 3 allowed with 1 left makes index 2, so 40, or
  // 20 from a list of two; 7 left would give -4 and takes index 0.
  for (const Case& c : {Case{{10, 20, 40}, 3, 3, 10},
                        {{10, 20, 40}, 1, 1, 40},
                        {{10, 20}, 1, 1, 20},       // the last price stands
                        {{10, 20, 40}, 7, 7, 10}})  // and the first
  {
    logic->actionInfo.diamondBuyPrices = c.prices;
    logic->actionInfo.setDiamondTime(c.left);
    EXPECT_EQ(livesForDiamonds(logic->actionInfo), c.onOffer) << c.left;
    EXPECT_EQ(logic->getPriceByDiamond(), c.price) << c.left;
  }
  logic->player.setToplv(30);
  EXPECT_TRUE(logic->haveActivityChance());
  logic->actionInfo.diamondBuyPrices.clear();
  EXPECT_EQ(livesForDiamonds(logic->actionInfo), 0);
  EXPECT_FALSE(logic->haveActivityChance());
  renew<ConfigEvent>();
}

}  // namespace
