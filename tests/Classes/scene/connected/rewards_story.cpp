/*
 * Lets the player earn goods outside of play, by shares, videos, community and notification
 * rewards, and pays for a shop reset. The phone's answers and the server's trouble are set before
 * each action, and the gain is measured as the difference to what was owned before. The recurring
 * rule is that a reward or a charge happens once, and only after the action has really succeeded.
 */
#include "Classes/config/config_param.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "framework/names/ad_positions.h"
#include "framework/names/share_kinds.h"
#include "tests/Classes/scene/connected/connected.h"

namespace {

TEST(Rewards, TheFirstShareOfAKindIsRewardedOnce) {
  play([](Player& player) {
    const int item = ConfigParam::getInstance()->getShareRewardIds().at(0);
    const int count = ConfigParam::getInstance()->getShareRewardCounts().at(0);
    // The configured reward may be diamonds, which are a balance of the player and not a tool with
    // a count.
    const auto owned = [item] {
      return item == Item::diamond ? logic().player.getDiamond() : logic().gettoolnum(item);
    };
    struct Case {
      int kind;
      phone::Answer answer;
      bool goesOnAnyway, pays, completes;
    };
    using enum phone::Answer;
    // The rows share one player and build on each other. Neither the cancelled nor the failed
    // share uses up the first reward, so the third row still pays; the fourth repeats it and gets
    // nothing, not even the callback. A failure runs the callback only because goesOnAnyway is
    // set.
    for (const Case& c : {Case{ShareKind::wonHardLevel, cancel, false, false, false},
                          {ShareKind::wonHardLevel, failure, true, false, true},
                          {ShareKind::wonHardLevel, success, false, true, true},
                          {ShareKind::wonHardLevel, success, false, false, false},
                          {ShareKind::forGoods, success, false, false, true},
                          {ShareKind::invitation, success, false, false, false}}) {
      const int before = owned();
      bool completed = false;
      phone::answerShares(c.answer);
      logic().nt_wxshare(
          "story", c.kind, [&completed] { completed = true; }, c.goesOnAnyway);
      player.frame(10);
      EXPECT_EQ(owned() - before, c.pays ? count : 0) << c.kind;
      EXPECT_EQ(completed, c.completes) << c.kind;
    }
  });
}

TEST(Rewards, VideosAddUpUntilTheMainScreenCreditsThem) {
  play([](Player& player) {
    for (const phone::Answer answer :
         {phone::Answer::success, phone::Answer::cancel, phone::Answer::success}) {
      player.waitUntil(
          "a video is ready", [] { return logic().isVedioAdReady(AdPosition::homeVideo); }, 60);
      phone::answerVideos(answer);
      logic().showVedioAd(AdPosition::homeVideo, "0");
      player.wait(1);
    }
    // Two of the three videos were watched to the end, at 10 diamonds each. The sum is kept apart
    // from the player's balance.
    EXPECT_EQ(logic().getTmpDiamondAdd(), 20);
  });
}

TEST(Rewards, ThoseOfTheCommunityAndOfNotificationsAreGrantedOnce) {
  play([](Player& player) {
    const int hammers = logic().gettoolnum(Item::hammer), wands = logic().gettoolnum(Item::magicWand);
    const auto gained = [&] {
      return std::pair(logic().gettoolnum(Item::hammer) - hammers,
                       logic().gettoolnum(Item::magicWand) - wands);
    };
    // Item and count come first in the text: three of item 4, one of item 7. The second hide must
    // find nothing left to grant.
    logic().ktplay_reward("4#3#0");
    logic().ktplay_reward("7#1#0");
    logic().ktplay_hide();
    logic().ktplay_hide();
    EXPECT_EQ(gained(), std::pair(3, 1));

    // Only 4:2 is a whole pair of numbers. The hammers go from 3 to 5, while x:1 and the lone 7
    // are passed over and the wands stay at 1.
    logic().notify_pushinfo("4:2,x:1,7");
    player.letPass(12);
    EXPECT_EQ(gained(), std::pair(3, 1)) << "it waits for the main screen";
    logic().setisHome(true);
    player.letPass(12);
    EXPECT_EQ(gained(), std::pair(5, 1));

    // The unknown item must not keep the two wands from being granted, which makes 1 + 2 = 3.
    logic().showPushAward({{"7", "2"}, {"99999", "1"}});
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(gained(), std::pair(5, 3));
  });
}

TEST(Rewards, ThePaidShopResetCostsOnlyWhenItCame) {
  play({.diamonds = 200}, [](Player& player) {
    player.server().cause(Trouble::unreachable, Command::fruitShop, 1);
    logic().nt_resetshop_if(Logic::kPaidShopReset);
    awaitReplies(player);
    EXPECT_EQ(logic().player.getDiamond(), 200);
    logic().nt_resetshop_if(1);
    awaitReplies(player);
    EXPECT_EQ(logic().player.getDiamond(), 200) << "the free reset has taken the place of the paid one";
    logic().nt_resetshop_if(Logic::kPaidShopReset);
    awaitReplies(player);
    // The one reset that was both paid and answered took 99 of the 200 diamonds; the failed one
    // left no debt behind.
    EXPECT_EQ(logic().player.getDiamond(), 101);
    EXPECT_FALSE(logic().fruitShop.entries.empty());
  });
}

}  // namespace
