/*
 * Stories of the shop: goods for diamonds, gift packs that go round, diamonds for money and
 * diamonds for a video. The fake phone decides how payments and videos end, and replaced payment
 * services decide which channels and prices exist; both are set before the tap that asks for them.
 * Balances are chosen so that a purchase comes out exactly or falls just short. Several stories
 * close a dialog or change the page while an answer is held, to show that the goods still arrive.
 */
#include "Classes/config/config_shop.h"
#include "Classes/scene/shop/charge_record_layer.h"
#include "Classes/scene/shop/choose_recharge_layer.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/skins/skins.h"
#include "engine/skeleton/skeleton.h"
#include "framework/qm_user_default.h"
#include "source/pelora/core/sdk_services.h"
#include "tests/Classes/scene/shop/shopping.h"

namespace {

using namespace shopping;
using phone::Answer;

// Page 3 is found by exclusion: it is also the result when neither of the two dots can be seen, so
// this is only meaningful while the gift packs are on screen.
int frontPage(Player& player) { return player.sees("andian1") ? 1 : player.sees("andian2") ? 2 : 3; }

// The point is given in design coordinates and shifted by the centring offset, so that it meets
// the packs on screens of other shapes. A negative distance leads to the next page; the wait lets
// the page come to rest.
void swipeGifts(Player& player, float by) {
  const engine::Vec2 from = engine::Vec2{460, 680} + centringOffset();
  player.drag(from, from + engine::Vec2{by, 0});
  player.wait(0.4f);
}

// Only places the order. How it ends depends on the answer set for payments beforehand, and after
// a failure the list of channels stays open for another try.
void payThrough(Player& player, const std::string& pack, const std::string& channel) {
  player.tap(pack + "/btn_jg");
  player.waitFor<ChooseRechargeLayer>();
  player.tap(channel + "/btn_fs");
}

TEST(Shop, SellsGoodsSinglyOrThreeAtADiscountAndOnlyOncePerDialog) {
  play({.passed = 12}, [](Player& player) {
    const int price = priceOf(Item::hammer), ofThree = priceOfThree(Item::hammer);
    // Enough for three at the discount and then one more: at a price of 10 that is 24 + 10, which
    // leaves 10 after the first purchase and 0 after the second.
    logic().player.setDiamond(ofThree + price);
    main_screen::enter(player);
    player.tap(ButtonId::shop);
    player.waitFor<ShopLayer>();
    player.picture("diamonds");
    EXPECT_EQ(player.sees("btn_zfjl"), !player.isEnglish());
    player.tap("btn_hyxj_0");
    player.picture("goods");

    const int hammers = owned(Item::hammer);
    player.tap(player.all("dj_1").front());
    player.waitFor<ShopItemDialog>();
    player.picture("item_offer");
    EXPECT_EQ(player.text("btn_right/num_zuanshi"), std::to_string(ofThree));
    EXPECT_EQ(player.text("btn_right/num_dazhe"), std::to_string(3 * price));
    // Remembered before the purchase, because the second tap goes to a place and not to a node.
    // Had the dialog sold twice, there would be four hammers and no diamonds left.
    const engine::Vec2 one = Player::middleOf(player.node("btn_left"));
    player.tap("btn_right");
    player.tapAt(one);
    collectReward(player);
    EXPECT_EQ(owned(Item::hammer), hammers + 3);
    EXPECT_EQ(player.text("zsnum_0"), std::to_string(price));

    player.tap(player.all("dj_1").front());
    player.waitFor<ShopItemDialog>();
    player.tap("btn_left");  // with the last diamond
    collectReward(player);
    EXPECT_EQ(owned(Item::hammer), hammers + 4);
    EXPECT_EQ(diamonds(), 0);
  });
}

TEST(Shop, TooFewDiamondsLeadToTheirPageOfTheSameShop) {
  play([](Player& player) {
    // One diamond short of the price, the closest case that must still be turned down.
    const int tooFew = static_cast<int>(ConfigShop::getInstance()->getShopGiftinfo(1)->getPrice()) - 1;
    logic().player.setDiamond(tooFew);
    ShopLayer* shop = player.open(ShopLayer::create(ShopLayer::kGoodsPage));
    player.tap("Image_xslb/Button_58");
    player.waitFor<ShopItemDialog>();
    player.tap("btn_right");
    player.wait(0.4f);
    player.picture("too_few_diamonds");
    player.tap("btn_qmzs");
    player.waitUntilGone<ShopItemDialog>();
    // The same pointer proves that the open shop changed its page and that no second shop was put
    // on top.
    EXPECT_EQ(player.showing<ShopLayer>(), shop);
    EXPECT_TRUE(player.sees("pack_1"));
    EXPECT_EQ(diamonds(), tooFew);
  });
}

TEST(Shop, ThePromptOpensAShopThatTellsWhenItIsLeft) {
  play([](Player& player) {
    bool isBack = false;
    player.open(ShopItemDialog::createDiamondPrompt())->shopExitFunc = [&] { isBack = true; };
    // The callback must stay silent while the shop is open, and run once it has closed.
    player.tap("btn_qmzs");
    player.waitFor<ShopLayer>();
    EXPECT_FALSE(isBack);
    player.tap("close_0");
    player.waitUntilGone<ShopLayer>();
    EXPECT_TRUE(isBack);
  });
}

TEST(Shop, GiftPacksGoRoundAndTheFrontOneIsSold) {
  play({.diamonds = 400}, [](Player& player) {
    player.open(ShopLayer::create(ShopLayer::kGoodsPage));
    // The packs move on by themselves somewhere between 5 and 6.4 seconds after opening.
    player.wait(5);
    EXPECT_EQ(frontPage(player), 1);
    player.wait(1.4f);
    EXPECT_EQ(frontPage(player), 2);
    player.picture("gift_page_2");
    // A drag of 29 is too short to turn the page, while 32 is enough. From page 3 the next one is
    // 1, and from 1 backwards it is 3. Even a drag of 200 turns one page only, and none of them
    // counts as a tap on a pack.
    for (const auto& [by, page] : {std::pair{-29.f, 2}, {-32.f, 3}, {-200.f, 1}, {100.f, 3}}) {
      swipeGifts(player, by);
      EXPECT_EQ(frontPage(player), page) << by;
      EXPECT_FALSE(player.showing<ShopItemDialog>());
    }
    player.picture("gift_page_3");

    player.tapAt(engine::Vec2{480, 680} + centringOffset());
    player.waitFor<ShopItemDialog>();
    player.picture("gift_offer");
    EXPECT_TRUE(player.hasLogged("tap_propshop,gift3"));
    // Eight seconds would be enough for a turn, but the packs stand still while an offer is open.
    // The purchase thus concerns the pack that was tapped, and costs 368 of the 400 diamonds.
    player.letPass(8);
    EXPECT_EQ(frontPage(player), 3);
    const int wands = owned(Item::magicWand), moves = owned(Item::fiveMoves);
    player.tap("btn_right");
    collectReward(player);
    EXPECT_EQ(diamonds(), 32);
    EXPECT_EQ(owned(Item::magicWand), wands + 5);
    EXPECT_EQ(owned(Item::fiveMoves), moves + 3);

    player.showing<ShopLayer>()->showanim(ShopItemDialog::kGiftPack, 3, 1);
    player.wait(0.45f);
    EXPECT_EQ(player.all("flyer").size(), 5u);
  });
}

TEST(Shop, AllGoodsHaveAPictureOfTheirOwnAndUnknownOnesNoDialog) {
  play([](Player& player) {
    // Choosing fruit 4 decides which animation one of the goods shows; "gs4_8k" is looked for
    // below.
    Skins::getInstance()->cgFruit(4);
    std::set<std::string> animations;
    for (const auto& [id, row] : ConfigShop::getInstance()->items.records()) {
      ShopItemDialog* offer = player.open(ShopItemDialog::create(ShopItemDialog::kGoods, id, 0));
      // A set drops repeats, so two goods with the same animation would make it smaller than the
      // table of goods.
      animations.insert(static_cast<engine::Skeleton*>(offer->findByName("picture"))->currentAnimation(0));
      if (row.getEnId() == Item::fruitCart) player.picture("item_offer_cart");
      offer->removeFromParent();
    }
    EXPECT_EQ(animations.size(), ConfigShop::getInstance()->items.records().size());
    EXPECT_TRUE(animations.contains("gs4_8k"));
    EXPECT_FALSE(ShopItemDialog::create(ShopItemDialog::kGiftPack, 77, 0));
    EXPECT_FALSE(ShopItemDialog::create(ShopItemDialog::kGoods, 77, 0));
    EXPECT_FALSE(ChooseRechargeLayer::create(77, true));
    // Neither looking at offers nor asking for an unknown pack may use up the doubling of the
    // first purchase.
    EXPECT_EQ(owned(Item::firstPurchaseMark), 0);
  });
}

TEST(Shop, OnlyTheFirstPaidPackIsDoubledAndPaymentsAreListed) {
  play({.diamonds = 0}, [](Player& player) {
    player.open(ShopLayer::create(ShopLayer::kDiamondPage));
    EXPECT_TRUE(player.sees("pack_2/scsb"));
    // The failed try must not count as the first purchase. The second try, from the same list of
    // channels, still brings 264, twice the 132 of this pack, and the next pack adds its plain 60
    // to make 324.
    phone::answerPayments(Answer::failure);
    payThrough(player, "pack_2", "wx");
    player.waitForTip("pay_fail");
    EXPECT_EQ(diamonds(), 0);
    player.wait(4);
    player.picture("channels");

    phone::answerPayments(Answer::success);
    player.tap("zfb/btn_fs");
    collectReward(player);
    EXPECT_EQ(player.text("zsnum_0"), "264");
    EXPECT_THAT(phone::calls("orderPay").back(), testing::HasSubstr("102_264"));
    EXPECT_EQ(owned(Item::firstPurchaseMark), 1);
    EXPECT_FALSE(player.sees("scsb"));

    payThrough(player, "pack_1", "wx");
    collectReward(player);
    EXPECT_EQ(diamonds(), 324);
    player.picture("diamonds_after_the_first");

    // The payments are handed in before the list is asked for. Two entries are expected, so the
    // failed order is not among them.
    logic().nt_submitfeetool();
    logic().nt_chargelist();
    player.waitUntil("the payments are known", [] { return logic().chargeInfo.entries.size() == 2; });
    // The English edition has no button for the records, so the layer is opened directly. The cast
    // gives both branches the type void, as the conditional operator demands.
    player.isEnglish() ? (void)player.open(ChargeRecordLayer::create(), 5) : player.tap("btn_zfjl");
    player.wait(0.4f);
    player.picture("payments");
    EXPECT_TRUE(player.reads("12.00"));
    EXPECT_TRUE(player.reads("2026-03-04 10:00"));
    // Clearing has to last: the layer is closed and created again, and still says that there is no
    // record.
    player.tap("btn_qkjl");
    EXPECT_FALSE(player.sees("cell"));
    player.tap("close");
    player.open(ChargeRecordLayer::create(), 5);
    EXPECT_TRUE(player.sees("Label_No_Record"));
  });
}

TEST(Shop, OrdersThatArePaidAfterItClosedEachBringTheirOwnDiamonds) {
  play({.diamonds = 0}, [](Player& player) {
    // Marks the doubling as used, so that the packs bring their plain amounts.
    QMUserDefault::getInstance()->setIntegerForKey("SHOP_DOUBLE", 1);
    player.open(ShopLayer::create(ShopLayer::kDiamondPage));
    phone::answerPayments(Answer::held);
    // The same pack is ordered twice on purpose: two waiting orders for one pack must not be taken
    // for one.
    for (const char* pack : {"pack_1", "pack_3", "pack_1"}) {
      payThrough(player, pack, "wx");
      player.tap("close");
      player.waitUntilGone<ChooseRechargeLayer>();
    }
    player.tap("close_0");
    player.waitUntilGone<ShopLayer>();
    // Answers are released one at a time, in the order of the taps: 60, then 340 more, then 60
    // again.
    for (const int total : {60, 400, 460}) {
      ASSERT_TRUE(phone::releaseAnswer());
      collectReward(player);
      EXPECT_EQ(diamonds(), total);
    }
  });
}

TEST(Shop, OneWayOfPayingOrdersAtOnceManyAreStackedAndNoneSaysSo) {
  play({.diamonds = 0, .phone = withoutAds}, [](Player& player) {
    // With a single way of paying there is nothing to choose, so the tap orders at once. The shop
    // lies at height 2000, and the reward must not end up beneath it. The 120 diamonds are the
    // first pack's 60 doubled.
    pelora::sdkServices().payment.payTypes = [] { return std::set{11}; };
    ShopLayer* shop = player.open(ShopLayer::create(ShopLayer::kDiamondPage), 2000);
    player.tap("pack_1/btn_jg");
    EXPECT_GE(player.waitFor<CommonRewardLayer>()->z(), shop->z());
    collectReward(player);
    EXPECT_EQ(diamonds(), 120);

    auto& payment = pelora::sdkServices().payment;
    payment.payTypes = [] { return std::set{1, 10, 11, 12}; };
    payment.price = [](int, int) { return std::optional(600); };
    // With the same four ways of paying, the number of channels still depends on the pack. In both
    // cases "wx" stands two rows of 138 above "dsf".
    for (const auto& [pack, channels] : {std::pair{"pack_1", 4u}, {"pack_4", 3u}}) {
      player.scrollTo(player.node(pack));
      player.tap(pack + std::string("/btn_jg"));
      player.waitFor<ChooseRechargeLayer>();
      player.picture("channels_" + std::to_string(channels));
      EXPECT_EQ(player.all("btn_fs").size(), channels);
      EXPECT_EQ(player.node("wx")->y() - player.node("dsf")->y(), 2 * 138);
      player.tap("close");
      player.waitUntilGone<ChooseRechargeLayer>();
    }

    // No price at all is told apart from no way of paying: the first shows the "nopay" text, the
    // second leaves no packs. The page is tapped again after either change, before its text is
    // read.
    payment.price = [](int, int) { return std::optional<int>(); };
    player.tap("but_zsjia_0");
    EXPECT_TRUE(player.reads(EvtLayer::getzhstr("nopay")));
    player.picture("nothing_on_sale");

    payment.payTypes = [] { return std::set<int>{}; };
    player.tap("but_zsjia_0");
    EXPECT_FALSE(player.sees("pack_1"));
    // The English edition always counts on its store, which has no prices here.
    EXPECT_TRUE(player.isEnglish() || player.reads(EvtLayer::getzhstr("shop_fee_error")));
  });
}

TEST(Shop, AVideoPaysTenDiamondsEvenAfterAChangeOfPage) {
  play({.diamonds = 0}, [](Player& player) {
    player.waitUntil("a video is ready", [] { return logic().isVedioAdReady("shop_mfzs"); });
    player.open(ShopLayer::create(ShopLayer::kDiamondPage));
    player.tap("free_diamonds/btn_jg");
    player.waitUntil("it is paid", [] { return diamonds() == 10; });
    EXPECT_FALSE(static_cast<engine::Widget*>(player.node("free_diamonds/btn_jg"))->isEnabled());
    player.picture("video_taken");

    player.letPass(60);  // the least time between two ads
    player.tap("but_zsjia_0");
    // The video ends only after the goods page has replaced the one with its button, so the
    // payment must not rely on that button.
    phone::answerVideos(Answer::held);
    player.tap("free_diamonds/btn_jg");
    player.tap("btn_hyxj_0");
    phone::releaseAnswer();
    player.waitUntil("it is paid", [] { return diamonds() == 20; });
  });
}

}  // namespace
