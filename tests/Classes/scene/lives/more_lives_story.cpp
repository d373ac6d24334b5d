/*
 * Checks the dialog that refills lives: by drinks, by a video, by a share, by a bought pack and by
 * asking friends. Each test sets lives and drinks first, opens the dialog, taps a way to get more
 * and then compares what the global logic holds. Answers of the phone can be held back, which lets
 * a test close the dialog before its reward arrives. Friends are rivals on the test server, whose
 * mail shows who was really asked.
 */
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "logic/config_revive.h"
#include "tests/Classes/scene/shop/shopping.h"
#include "tests/host/server/rival.h"

namespace {

using namespace shopping;
using phone::Answer;

// Ids in the revive configuration. The id of the pack also appears in the order sent to the phone.
constexpr int kShareOffer = 5002, kPackOffer = 5003;

TEST(MoreLives, DrinksAreBoughtAndUsedUntilTheLivesAreFull) {
  play({.passed = 5, .diamonds = 40}, [](Player& player) {
    player.waitUntil("a video is ready", [] { return logic().isVedioAdReady("add_energy_mfzs"); });
    // Starts 21 below the maximum. The small drink and the video bring 5 each, so 11 are missing
    // when the last drink is used, and that one must fill them.
    logic().player.setEnegy(logic().getEnegyMax() - 21);
    // With none of the larger drinks owned, a tap on their picture has to lead to the shop.
    for (const int drink : {Item::energyDrink, Item::largeEnergyDrink}) own(drink, 0);
    own(Item::smallEnergyDrink, 1);
    main_screen::enter(player);
    player.tap("but_tili");
    player.waitFor<EnegyTip>();
    player.picture("lives");
    const int lives = logic().getenegy();

    player.tap("bg1/img");
    EXPECT_EQ(player.text("lives/numba"), std::to_string(lives + 5));
    // The only small drink has just been used, so its place now offers the button for asking
    // friends.
    EXPECT_TRUE(player.sees("bg1/btn_mf"));
    player.tap("btn_shiping");
    collectReward(player);
    EXPECT_EQ(logic().getenegy(), lives + 10);

    player.tap("bg3/img");
    player.waitFor<ShopItemDialog>();
    player.tap("btn_left");
    collectReward(player);
    EXPECT_EQ(diamonds(), 0);
    player.tap("bg3/btn_sy");
    player.waitUntilGone<EnegyTip>();
    EXPECT_TRUE(logic().player.isfullEnegy());
  });
}

// Using a drink with full lives closes the dialog but must leave all 120 drinks.
TEST(MoreLives, FullLivesWasteNoDrink) {
  play({.phone = withoutAds}, [](Player& player) {
    own(Item::energyDrink, 120);
    player.open(EnegyTip::create());
    player.picture("lives_full");
    EXPECT_TRUE(player.sees("time1"));
    player.tap("bg2/btn_sy");
    player.waitUntilGone<EnegyTip>();
    EXPECT_EQ(owned(Item::energyDrink), 120);
  });
}

TEST(MoreLives, AShareAndAPackAreRewardedAfterTheDialogHasGone) {
  play({.passed = 30, .phone = withoutAds}, [](Player& player) {
    logic().player.setEnegy(0);
    // Closes the dialog between the tap and the answer, so the reward has to be granted without
    // it. The answers must be set to held beforehand, or there is nothing to release and the check
    // stops this helper.
    const auto takeLate = [&](const char* button) {
      player.open(EnegyTip::create());
      player.picture(std::string("lives_") + button);
      player.tap(button);
      player.tap("close");
      player.waitUntilGone<EnegyTip>();
      ASSERT_TRUE(phone::releaseAnswer());
      collectReward(player);
    };
    phone::answerShares(Answer::held);
    takeLate("btn_share");
    EXPECT_EQ(logic().getenegy(), 5);
    // A share that is answered late must still count towards the limit of the offer.
    EXPECT_EQ(ConfigRevive::getInstance()->getCfgById(kShareOffer)->getShare_limit_use(), 1);

    ConfigRevive::getInstance()->getCfgById(kPackOffer)->setLimit5({});  // it is for those who once paid
    // Starts from zero, so the one drink found below must come from the pack.
    own(Item::largeEnergyDrink, 0);
    phone::answerPayments(Answer::held);
    takeLate("btn_go");
    EXPECT_THAT(phone::calls("orderPay").back(), testing::HasSubstr("1000_5003"));
    EXPECT_EQ(owned(Item::largeEnergyDrink), 1);
    EXPECT_TRUE(logic().isUnlimitEnegy());
  });
}

TEST(MoreLives, EachTickedFriendIsAskedOnceADay) {
  play([](Player& player) {
    std::vector<host::Rival> friends;
    // The fourth friend has no name on purpose; the list must then show the id instead.
    for (const char* name : {"Ann", "Bob", "Cleo", ""})
      friends.emplace_back(player.server(), name).befriend(logic().player.getId());
    // Empties each mailbox first, so the letters counted later are only the requests for lives.
    for (host::Rival& other : friends) other.answerMail();
    logic().nt_friendlist();
    player.waitUntil("the friends are known", [] { return logic().friends.playerMap.size() == 4; });
    own(Item::smallEnergyDrink, 0);
    int told = 0;
    player.open(EnegyTip::create())->onEvent(Event::friendsAskedForLives, [&](int) { ++told; });

    player.tap("bg1/btn_mf");
    player.waitFor<EnegyHelp>();
    player.waitToRead(friends.back().id());  // he has no name
    // Takes the tick from one of the four friends, which leaves three letters to be sent.
    player.tap("kuang2");
    player.picture("ask_for_lives");
    player.tap("btn_fs");
    player.waitForTip("enegy_send_succ");
    int letters = 0;
    for (host::Rival& other : friends) letters += other.answerMail();
    EXPECT_EQ(letters, 3);

    player.tap("bg1/btn_mf");
    player.waitFor<EnegyHelp>();
    // Friends already asked are no longer listed, so only the one left out before remains, and
    // this round asks him.
    EXPECT_FALSE(player.sees("kuang2"));
    player.tap("btn_fs");
    player.wait(3);
    player.tap("bg1/btn_mf");
    player.waitForTip("enegy_all_hy_send");
    player.wait(0.5f);
    // Two rounds sent requests and each told the dialog once. The third attempt ended with a tip,
    // as nobody was left to ask, and must not be told.
    EXPECT_EQ(told, 2);
  });
}

}  // namespace
