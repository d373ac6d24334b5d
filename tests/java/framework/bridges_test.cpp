/*
 * Checks the bridges between the game and the Android side in both directions. Calls from the game
 * go out through CallHelper, PeloraSdk and OffersHelper and are compared with what Java recorded.
 * Reports from the activity are set off by calling its methods from here; they are posted, and
 * reach their handlers only when engine::runPosted() runs on the engine thread. The handlers
 * belong to the whole process, so the fixture clears them after each test.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/post.h"
#include "engine/java/call.h"
#include "framework/activity_reports.h"
#include "framework/call_helper.h"
#include "framework/offers_helper.h"
#include "framework/pelora_sdk.h"
#include "source/pelora/core/sys_config.h"
#include "tests/java/jvm.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* kActivity = "com/quimbel/game/GameActivity";

class BridgesTest : public JavaTest {
 protected:
  // What an earlier test left in the queue would otherwise run in this one's runPosted().
  BridgesTest() { engine::dropPosted(); }
  // The handlers refer to local variables of the test, which are gone by now, so none may stay
  // registered.
  ~BridgesTest() override {
    CallHelper::umLogin({});
    CallHelper::umGetUserinfo({});
    CallHelper::setShareUrl({});
    activityReports() = {};
  }
};

}  // namespace

TEST_F(BridgesTest, HandsCallsToTheActivity) {
  CallHelper::openWebView("http://x/?a=1");
  // The last character of the name takes four bytes in UTF-8, a length that JNI's own modified
  // UTF-8 doesn't have.
  CallHelper::sqUpdataInfo("果\xF0\x9F\x8D\x92", "heads/1", 0);
  CallHelper::umShareInitC();
  CallHelper::killSelf();
  EXPECT_THAT(takeCalls(),
              ElementsAre("GameActivity.openWebView(\"http://x/?a=1\")",
                          "GameActivity.ktplayupdatainfo(\"果\xF0\x9F\x8D\x92\", \"heads/1\", 0)",
                          "GameActivity.umShareInitC()", "GameActivity.killself()"));
}

TEST_F(BridgesTest, SharesALinkAndTellsTheLastSharerOnTheEngineThread) {
  CallHelper::setShareUrl([] { return std::string("http://x/s"); });
  std::vector<bool> results;
  const auto engineThread = std::this_thread::get_id();
  // There is one place for the handler. The next share takes it over, so this one must not run,
  // although the phone answers both shares.
  CallHelper::umShare("text", "pic.png", "userid=7", [](bool) { ADD_FAILURE() << "replaced"; });
  CallHelper::umShareCircle("text", "pic.png", "userid=7&text=x", [&](bool success) {
    EXPECT_EQ(std::this_thread::get_id(), engineThread);
    results.push_back(success);
  });
  const std::string appName = pelora::SysConfig::getInstance()->getAppName();
  // The address is that of setShareUrl() with the third argument behind a question mark.
  EXPECT_THAT(takeCalls(), Contains("GameActivity.umShare(\"" + appName +
                                    "\", \"text\", \"pic.png\", \"http://x/s?userid=7&text=x\")"));
  // Nothing is told before the queue runs, even if the phone has answered already.
  EXPECT_THAT(results, IsEmpty());
  while (results.size() < 2) engine::runPosted();  // the phone answers both in its own time
  EXPECT_THAT(results, ElementsAre(true, true));
  // The codes 0 and 2 both count as failure, and the handler is still in place after its first two
  // results.
  engine::java::call(kActivity, "umengShareSucc", {0});
  engine::java::call(kActivity, "umengShareSucc", {2});
  engine::runPosted();
  EXPECT_THAT(results, ElementsAre(true, true, false, false));
}

TEST_F(BridgesTest, TellsTheGameWhatTheActivityReports) {
  std::string heard;
  auto& reports = activityReports();
  reports.communityShown = [&] { heard += "shown "; };
  reports.communityHidden = [&] { heard += "hidden "; };
  reports.communityTipShown = [&] { heard += "tip "; };
  reports.communityTipHidden = [&] { heard += "no tip "; };
  reports.aliChannel = [&] { heard += "channel "; };
  reports.communityReward = [&](const std::string& items) { heard += items + ' '; };
  for (const char* method :
       {"nativektplayshow", "nativektplayhide", "nativektplayshowtip", "nativektplayhidetip", "setIsAli"}) {
    engine::java::call(kActivity, method);
  }
  engine::java::call(kActivity, "nativektplayreward", {"101,5"});
  // A report without a handler must do no harm and adds nothing to the list below.
  engine::java::call(kActivity, "setUserId", {"nobody listens"});
  EXPECT_EQ(heard, "");
  engine::runPosted();
  EXPECT_EQ(heard, "shown hidden tip no tip channel 101,5 ");
}

TEST_F(BridgesTest, OnlySuccessfulLoginsAreReported) {
  std::string heard;
  // Nobody listens yet. This success is neither an error nor kept for later, so "login" is heard
  // only once in the end.
  CallHelper::umLoginNotify(true);
  CallHelper::umLogin([&](bool success) { heard += success ? "login " : "failed "; });
  CallHelper::umGetUserinfo(
      [&](bool success, const umuserinfo& info) { heard += info.name + (success ? " known" : " unknown"); });
  // A failed login doesn't reach the handler at all, or "failed" would be heard.
  CallHelper::umLoginNotify(false);
  CallHelper::umLoginNotify(true);
  CallHelper::umUserinfoNotify(true, {"7", "Ann", ""});
  EXPECT_EQ(heard, "login Ann known");
}

TEST_F(BridgesTest, OpensAdsInWholePixels) {
  // Fractions are cut off towards zero: 100.9 becomes 100, and -3.7 becomes -3 rather than -4.
  PeloraSdk::openOriginAd("banner", 100.9f, 50.2f, -3.7f, 0);
  // A mini_video goes to Java with one more argument, a 1 at the end.
  PeloraSdk::openOriginAd("mini_video", 10, 20, 30, 40);
  PeloraSdk::closeAd("banner");
  EXPECT_THAT(takeCalls(), ElementsAre("AndroidBridge.openAd(\"banner\", 100, 50, -3, 0)",
                                       "AndroidBridge.openAd(\"mini_video\", 10, 20, 30, 40, 1)",
                                       "AndroidBridge.closeAd(\"banner\")"));
}

TEST_F(BridgesTest, ReachesTheOffers) {
  answer("Offers.getContiousLoginDays", "3");
  answer("Offers.getAddupLoginDays", "12");
  EXPECT_EQ(OffersHelper::getContiousLoginDays(), 3);
  EXPECT_EQ(OffersHelper::getAddupLoginDays(), 12);
  // Drops what the two questions above left in the record, so that the list below begins with
  // openDialogWeb.
  takeCalls();
  OffersHelper::openDialogWeb("");
  OffersHelper::openActivityDialog();
  OffersHelper::openHeadlineDialog();
  OffersHelper::openRankDialog();
  OffersHelper::openUserAgreement();
  OffersHelper::postLevelData(1, 2, 3, 4);
  EXPECT_THAT(takeCalls(), ElementsAre("Offers.openDialogWeb(\"\")", "Offers.openActivityDialog()",
                                       "Offers.openHeadlineDialog()", "Offers.openRankDialog()",
                                       "Offers.openUserAgreement()", "Offers.postLevelData(1, 2, 3, 4)"));
}
