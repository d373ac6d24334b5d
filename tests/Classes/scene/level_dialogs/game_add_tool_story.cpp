/*
 * Buys boosters through the offer dialog in each of its ways: for diamonds, for money and as a
 * pack. The goods must arrive whether the purchase is made inside a level, answered after the
 * dialog has closed, or restored later by the phone. Purse and stock are set or noted beforehand,
 * so that the checks can demand exact amounts.
 */
#include <regex>

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/level_dialogs/game_add_tool.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/level_layout.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/Classes/scene/shop/shopping.h"
#include "tests/story/levels.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

TEST(BoosterOffer, SellsThreeForLessAndThenUsesOne) {
  play({.passed = 6}, [](Player& player) {
    levels::useStandInMode();
    for (const int item : {Item::hammer, Item::crossBomb})
      logic().addtool(item, -logic().gettoolnum(item), true, 0);
    // One diamond short of a single hammer, create() returns null instead of a dialog. The price
    // of three, set next, is spent to the last diamond.
    logic().player.setDiamond(shopping::priceOf(Item::hammer) - 1);
    EXPECT_EQ(GameAddTool::create(Item::hammer, GameAddTool::kForDiamonds), nullptr);
    logic().player.setDiamond(shopping::priceOfThree(Item::hammer));
    const BaseGameLayer& level = levels::enter(player, levels::mainLine(7));

    player.tapAt(boosterPlace(Item::crossBomb));
    player.waitFor<GameAddTool>();
    player.wait(0.5f);
    // The tap goes to the hammer's place while the first offer is open; that offer has to give way
    // to one for the hammer.
    player.tapAt(boosterPlace(Item::hammer));
    EXPECT_EQ(player.waitFor<GameAddTool>()->getTid(), Item::hammer);
    player.picture("booster_diamonds");
    player.tap("btn_right");
    EXPECT_EQ(logic().player.getDiamond(), 0);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), 3);
    player.waitUntil("the hammer is in hand", [&] { return level.boosters().isArmed(); });
  });
}

TEST(BoosterOffer, MoneyIsHonouredAfterTheDialogHasGone) {
  play([](Player& player) {
    const int before = logic().gettoolnum(Item::magicWand);
    std::vector<bool> told;
    player.open(GameAddTool::create(Item::magicWand, GameAddTool::kForMoney))->setCloseFunc([&](bool bought) {
      told.push_back(bought);
    });
    player.picture("booster_money");
    phone::answerPayments(phone::Answer::held);
    player.tap("btn_jg0");
    player.wait(1);
    player.tap("btn_guanbi");
    player.waitUntilGone<GameAddTool>();
    ASSERT_TRUE(phone::releaseAnswer());
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(logic().gettoolnum(Item::magicWand), before + 1);
    // Closing the dialog reports false once; the late payment brings the goods but does not call
    // back again.
    EXPECT_EQ(told, std::vector{false});
  });
}

TEST(BoosterOffer, APackFillsItsWorthWithDiamondsAndNeverTakesAny) {
  play([](Player& player) {
    // Three hammers at 12 are worth 36, and 192 diamonds fill the pack to 228. At 100 each they
    // are worth 300, which is already more, so the difference of -72 must become 0 and not be
    // taken from the purse.
    for (const auto& [worthOfOne, gained] : {std::pair{12, 192}, {100, 0}}) {
      const_cast<CfgToolInfo*>(ConfigTool::getInstance()->getToolInfoById(Item::hammer))
          ->setDiamond(worthOfOne);
      const int hammers = logic().gettoolnum(Item::hammer), diamonds = logic().player.getDiamond();
      player.open(GameAddTool::create(Item::hammer, GameAddTool::kFirstPack + 1));
      if (gained > 0) player.picture("booster_pack");
      player.tap("btn_ljgm");
      player.waitFor<CommonRewardLayer>();
      player.waitUntilGone<CommonRewardLayer>();
      EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 3);
      EXPECT_EQ(logic().player.getDiamond(), diamonds + gained);

      // A restored purchase is told apart by the userdata of its order, so the latest order's text
      // is handed back and must bring the same goods a second time.
      const std::string order = phone::calls("orderPay").back();
      std::smatch goods;
      ASSERT_TRUE(std::regex_search(order, goods, std::regex("userdata=([0-9_]+)"))) << order;
      phone::restorePurchase(2002, goods[1]);
      player.wait(0.5f);
      EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 6);
      EXPECT_EQ(logic().player.getDiamond(), diamonds + 2 * gained);
    }
  });
}

}  // namespace
