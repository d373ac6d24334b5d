/*
 * Follows the offer of reward videos through its daily count. A watched video raises the count and
 * hides the button for a while, a failed load leaves both alone, and the twentieth ends the offer
 * for the day.
 */
#include "Classes/scene/offers/tip_ad.h"

#include "logic/logic.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

TEST(TipAd, PausesAfterAVideoAndOffersTheNextOne) {
  play([](Player& player) {
    player.open(TipAd::create());
    player.picture("tip_ad");
    player.tap("btn_hq3");
    player.waitUntilGone<TipAd>();

    player.open(TipAd::create());
    EXPECT_FALSE(player.sees("btn_hq3"));
    EXPECT_THAT(player.text("msg_3"), testing::HasSubstr("1/20"));
    player.picture("tip_ad_pause");
    // The dialog stays open meanwhile, so it has to bring the button back by itself.
    player.letPass(300);
    EXPECT_TRUE(player.sees("btn_hq3"));
  });
}

TEST(TipAd, CountsNoOfferWhileNoVideoIsReady) {
  play({.phone = [] { phone::answerAdLoads(phone::Answer::failure); }}, [](Player& player) {
    player.open(TipAd::create());
    player.tap("btn_hq3");
    player.waitForTip("ad_not_ready");
    EXPECT_TRUE(player.sees("btn_hq3"));
    EXPECT_EQ(Logic::getInstance()->getXgcount(), 0);
  });
}

TEST(TipAd, EndsAfterTwentyUntilTheNextDay) {
  play([](Player& player) {
    // The count is set before the dialog opens, which saves watching twenty videos.
    Logic::getInstance()->setXgcount(20);
    player.open(TipAd::create());
    EXPECT_TRUE(player.sees("msg_1"));
    EXPECT_FALSE(player.sees("msg_2") || player.sees("msg_3") || player.sees("btn_hq3"));
    player.picture("tip_ad_done");
    player.letPass(15 * 3600);
    EXPECT_THAT(player.text("msg_4"), testing::HasSubstr("0/20"));
  });
}

}  // namespace
