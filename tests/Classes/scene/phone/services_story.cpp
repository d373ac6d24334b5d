// The SDK's services as the launch connects them, with the packaged files and the local servers.

#include "framework/names/ad_positions.h"
#include "host/server/sdk/sdk_server.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/social/social_manager.h"
#include "tests/Classes/scene/connected/connected.h"

namespace {

using pelora::ad::ADCache;
using pelora::ad::ADManager;
using pelora::pay::PayManager;
using testing::ElementsAre;

// With no server to ask, readiness can come only from what the app carries with it. The video
// positions are listed without their common ending "_mfzs", which is added in the loop.
TEST(Services, ThePackagedAdsHoldWithoutAServer) {
  play({.online = false}, [](Player& player) {
    player.frame();
    for (const std::string video :
         {"home", "shop", "sign", "rotary", "double", "dj", "activity", "add_fruit", "add_energy", "add_vice",
          "level_win", "level_fail", "game_fail", "activity_fail", "juice_fail"})
      EXPECT_TRUE(logic().isVedioAdReady(video + "_mfzs")) << video;
    for (const char* position :
         {"pause", "choose_level", "level_win", "level_fail", "activity_win", "activity_fail", "extra_win",
          "extra_fail", "rotary", "sign_game", "exit_game", "game_awaken", "banner"})
      EXPECT_TRUE(ADManager::isAdReady(position)) << position;
    EXPECT_TRUE(ADManager::isAdTypeExist("plaque"));
  });
}

TEST(Services, ANewcomerIsOfferedVideosButSparedFullScreenAds) {
  play({.atTitle = true}, [](Player& player) {
    player.frame(3);
    EXPECT_TRUE(ADManager::isAdReady(AdPosition::levelWonVideo));
    EXPECT_FALSE(ADManager::isAdReady(AdPosition::levelWon));
  });
}

TEST(Services, TheServedAdsAreSavedAndTodaysVideosOutlastARestart) {
  Story story;
  story.play([](Player& player) {
    player.frame(3);
    EXPECT_EQ(player.sdkServer().arrived(host::SdkServer::adConfigPath, 1).size(), 1u);
    std::vector<int> results;
    // A result of 0 stands for a watched video. Cancelling and failing both give 1, so the four
    // answers must arrive as 0, 1, 1, 0.
    for (const auto answer :
         {phone::Answer::success, phone::Answer::cancel, phone::Answer::failure, phone::Answer::success}) {
      // The answer is chosen before the ad opens, since the opened video takes the one then in
      // force.
      phone::answerVideos(answer);
      ADManager::openAd("shop_mfzs", [&](ADCache*, int result) { results.push_back(result); });
      player.wait(1.1f);
    }
    EXPECT_THAT(results, ElementsAre(0, 1, 1, 0));
  });
  story.play([](Player& player) {
    EXPECT_TRUE(player.hasLogged("ADConfig Use Local Saved"));
    // The day starts with 50 videos. Only the two that succeeded in the first run were counted,
    // and 50 - 2 = 48 has to be read back from what that run saved.
    EXPECT_EQ(ADManager::getVideoLimitOpenNum(), 48);
  });
  // A whole day between two runs fills the allowance up again, whatever was used before.
  story.away(24 * 3600);
  story.play([](Player&) { EXPECT_EQ(ADManager::getVideoLimitOpenNum(), 50); });
}

TEST(Services, WakingUpShowsAFullScreenAdButNotTwiceInARow) {
  play([](Player& player) {
    // Three wakings must give only two ads, so one of these pauses brings none. The check counts
    // the ads and doesn't tell which pause was left out.
    for (const int pause : {2, 60, 300}) {
      player.letPass(pause);
      phone::wakeUp();
      player.frame(3);
    }
    EXPECT_THAT(phone::openedAds(), ElementsAre(AdPosition::wakeUp, AdPosition::wakeUp));
  });
}

TEST(Services, EveryPricePointIsSoldByBothChannels) {
  play([](Player& player) {
    EXPECT_EQ(PayManager::getDefaultPayType(), 11);
    EXPECT_THAT(PayManager::getDefaultPayTypes(), ElementsAre(10, 11));
    std::vector<int> points{1, 2, 3, 4, 5, 102, 103, 104, 2001, 2002, 2003};
    for (int point = 110; point <= 121; ++point) points.push_back(point);
    std::vector<int> sold;
    PayManager::setTradeIdListener([&](const pelora::pay::PayParams& order) {
      // An order counts as sold only when it is reported with a trade id; reports without one are
      // passed over.
      if (!order.getTradeId().empty()) sold.push_back(order.getPayId());
    });
    // The payments stay unanswered, because the story looks only at the orders and not at their
    // results.
    phone::answerPayments(phone::Answer::none);
    for (const int point : points) {
      // Even points go to pay type 10 and odd ones to 11: 102 is ordered from 10, 103 from 11.
      PayManager::orderPayByType(point, 10 + point % 2, "");
      player.frame();
    }
    // This compares order and number too, so a point reported twice or out of turn fails as well
    // as a missing one.
    EXPECT_EQ(sold, points);
  });
}

TEST(Services, ADataFolderKeepsItsSocialAccount) {
  using namespace pelora::social;
  const auto account = [](Player& player) {
    // The account is read a frame after the update was asked for, not straight away.
    SocialManager::updateUserInfo(nullptr);
    player.frame();
    return SocialManager::getUserInfo()->getAccountId();
  };
  Story story;
  story.play([&](Player& player) { story.remember("account", account(player)); });
  // An empty account would make the next comparison pass without proving anything.
  EXPECT_NE(story.recall("account"), "");
  story.play([&](Player& player) { EXPECT_EQ(account(player), story.recall("account")); });
  // The story is the same but the device is another, so the remembered account must not turn up
  // here.
  story.play({.device = "second"},
             [&](Player& player) { EXPECT_NE(account(player), story.recall("account")); });
}

}  // namespace
