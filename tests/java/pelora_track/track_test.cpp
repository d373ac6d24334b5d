/*
 * Checks the text in which payments and ad events arrive at the Java tracker, after Java itself
 * has started it through its native init.
 */
#include "source/pelora/track/track_manager.h"
#include "tests/java/services.h"

using pelora::track::TrackManager;
using Tracker = ServiceTest;

TEST_F(Tracker, EventsReachJavaOnceItHasStartedIt) {
  pelora::callJava("com/quimbel/track/TrackManagerNative", "init");
  // The last argument appears in no call that Java gets.
  TrackManager::pay(6, 60, 1, "dropped");
  TrackManager::pay(6, "hammer", 2, 3, 1, "dropped");
  TrackManager::event("plain", nullptr);
  // The first value is ad_sid and the second ad_pos; the expected text has the keys in
  // alphabetical order.
  TrackManager::adShow("1", "2", "3", "4", "5", "");
  TrackManager::adLoadFail("1", "2", "3", "4", "5", "6");
  TrackManager::strategyLoadFail("s", "plaque", "");
  EXPECT_THAT(
      callsOf("TrackManagerNative"),
      testing::ElementsAre(
          "pay(6.0, 60.0, 1)", R"(pay(6.0, "hammer", 2, 3.0, 1))", R"(event("plain", null))",
          R"(event("rupo_ad", {ad_pos=2, ad_sid=1, ad_type=3, adsource_type=4, open_type=5, param=}))",
          R"(event("rupo_load_fail", {ad_pos=2, ad_sid=1, ad_type=3, adsource_type=4, err=6, open_type=5}))",
          R"(event("ad_plaque_mediation_loadfail", {ad_strategy=s, err=}))"));
}
