/*
 * Stories that play the fruit shop and the dialog for getting more fruit as a player would: they
 * tap nodes by name, then compare labels with the balances held in logic(). Balances are set just
 * before the tap they matter to, and a reward is collected before the count it changes is read.
 * The ready video and the channel's answer are likewise arranged before the dialog or tap that
 * depends on them.
 */
#include "Classes/scene/level_dialogs/game_add_tool.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/fruit_shop.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "engine/widgets/loading_bar.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "tests/Classes/scene/shop/shopping.h"

namespace {

using namespace shopping;

// Both plays share one Story, so the purchase of the first is still known in the second, as the
// single "hasbuy" mark there.
TEST(FruitShop, TradesEachOfferOnceAndRemembersIt) {
  Story story;
  story.play({.passed = 30, .fruit = 123456}, [](Player& player) {
    main_screen::enter(player);
    main_screen::tapInSideMenu(player, ButtonId::fruitShop);
    player.waitFor<FruitShop>();
    // The entries are read only after the six buttons show, because the stock comes later than the
    // dialog.
    player.waitUntil("the stock is there", [&] { return player.all("btn_buy").size() == 6; });
    EXPECT_EQ(player.text("sgnum_0"), "12/");

    const FruitShopCft offer = logic().fruitShop.entries[1];
    const int before = owned(offer.getid());
    // Brings the balance to exactly the price, by a negative amount if the player has more: at a
    // price of 500, 123456 fruit would change by -122956. The purchase must then leave 0.
    logic().addfruit(offer.getprice() - fruit(), false);
    player.tap(player.all("btn_buy")[1]);
    collectReward(player);
    EXPECT_EQ(player.text("sgnum_0"), "0");
    EXPECT_EQ(owned(offer.getid()), before + offer.getnumb());
    player.picture("fruit_shop");

    // With no fruit left, the need is the whole price.
    player.tap(player.all("btn_buy")[0]);
    EXPECT_EQ(player.waitFor<AddFruit>()->getNeed(), logic().fruitShop.entries[0].getprice());
  });
  story.play([](Player& player) {
    player.open(FruitShop::create());
    EXPECT_EQ(player.all("hasbuy").size(), 1u);
    // More than a week ahead gives question marks, and a time already past stays at zero instead
    // of going negative.
    for (const auto& [seconds, text] : {std::pair{7 * 86400 + 60, "????"}, {-5, "00:00"}}) {
      logic().setShopresettime(logic().getAutotime() + seconds);
      player.wait(1.1f);
      EXPECT_EQ(player.text("txt_time"), text);
    }
  });
}

// A basket brings 1000 fruit and a crate 3000. With 600 of 2500 the bar stands at 24 percent; 600
// + 1000 + 3000 = 4600 then brings the need to 0.
TEST(AddFruit, UsesAndSellsPacksUntilTheNeedIsMet) {
  play({.diamonds = 30, .fruit = 600, .phone = withoutAds}, [](Player& player) {
    own(Item::fruitBasket, 1);
    own(Item::fruitCart, 100);
    AddFruit* dialog = player.open(AddFruit::create(2500));
    player.picture("add_fruit_needed");
    EXPECT_FLOAT_EQ(static_cast<engine::LoadingBar*>(player.node("bar"))->percent(), 24);
    EXPECT_TRUE(player.sees("item3/green_0"));
    EXPECT_FALSE(player.sees("down"));

    player.tap("item1/btn_sy");
    EXPECT_EQ(player.text("numb_star1_0"), "1600");
    EXPECT_FALSE(player.sees("item1/btn_sy"));
    EXPECT_EQ(player.node("item1/btn_gm")->scale(), 0);

    player.tap("item2/btn_gm");
    player.waitFor<ShopItemDialog>();
    player.tap("btn_left");
    collectReward(player);
    EXPECT_EQ(diamonds(), 4);
    player.tap("item2/btn_sy");
    EXPECT_EQ(fruit(), 4600);
    EXPECT_EQ(dialog->getNeed(), 0);
    EXPECT_TRUE(player.sees("mupan"));

    // One of 100 carts is used, and the node seen changes from "green_0" to "green".
    player.tap("item3/btn_sy");
    EXPECT_TRUE(player.sees("item3/green"));

    // Outside the shop, the offer stays below the prompt.
    player.tap("item2/add");
    player.waitFor<ShopItemDialog>();
    player.tap("btn_left");
    player.node("btn_qmzs");
    EXPECT_TRUE(player.sees("btn_left"));
    player.showing<ShopItemDialog>()->removeFromParent();

    // Some channels offer a pack for money in place of the prompt.
    pelora::MMChnlManager::getInstance()->getMMChnl()->parse(
        "<response><zunel>10,11</zunel><giftSequence>6</giftSequence></response>");
    // The 4 diamonds left of 30 still cannot pay for a crate that costs 26.
    player.tap("btn_left");
    player.waitFor<GameAddTool>();
    EXPECT_FALSE(player.showing<ShopItemDialog>());
    player.picture("pack_for_money");
    player.tap("btn_ljgm");
    player.waitUntilGone<GameAddTool>();
    player.waitUntil("the crates show", [&] { return player.sees("item2/btn_sy"); });
  });
}

TEST(AddFruit, AVideoGivesWhatWasShownThoughNoOtherIsReady) {
  const auto marketWithoutBaskets = [] { phone::answer("PayManagerNative.getMarketType", "7"); };
  play({.phone = marketWithoutBaskets}, [](Player& player) {
    // The order matters: one video has to be loaded before further loads are made to fail.
    player.waitUntil("a video is ready", [] { return logic().isVedioAdReady("add_fruit_mfzs"); });
    withoutAds();
    player.open(AddFruit::create());
    player.picture("add_fruit_video");
    EXPECT_FALSE(player.sees("item1"));
    EXPECT_EQ(Player::middleOf(player.node("item2")).x + Player::middleOf(player.node("item3")).x, 640);
    // An event for another place gives nothing. After the tap, a second event for this place adds
    // no second basket.
    logic().dispatchEvent(Event::videoWatched, 0, 0, "dj_mfzs");
    EXPECT_EQ(owned(Item::fruitBasket), 0);
    player.tap("btn_shiping");
    collectReward(player);
    logic().dispatchEvent(Event::videoWatched, 0, 0, "add_fruit_mfzs");
    EXPECT_EQ(owned(Item::fruitBasket), 1);
    EXPECT_EQ(Ui(player.showing<AddFruit>()).text("item1/numb")->text(), "1");
    EXPECT_FALSE(player.sees("down"));
  });
}

}  // namespace
