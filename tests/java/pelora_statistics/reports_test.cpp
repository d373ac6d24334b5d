/*
 * Tests how ad events become reports: they are gathered in files, posted to a server, and kept or
 * dropped when that fails. Most tests push numbered events through the reporter and then compare
 * two places, the files in the folder and the posts that arrived. A test clock names the files, so
 * their names and ages are exact. The remaining tests check what is passed on to the trackers on
 * the Java side and the separate report on the ad configuration.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/statistics/report_queue.h"
#include "source/pelora/statistics/zktj.h"
#include "source/pelora/track/track_manager.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

namespace {

using namespace pelora;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* kPath = "/v4/pushads";

// The "ad_sid" of each event of a report, as "1 2 ".
std::string eventsIn(const std::string& report) {
  const auto tree = stringToPtree(report);
  std::string ids;
  // An event without an "ad_sid" still adds its space, so it is not lost from the count.
  for (const auto& [key, event] : tree.get_child("events")) ids += event.get("ad_sid", "") + " ";
  return ids;
}

class Reports : public JavaTest {
 protected:
  Reports() {
    // The members are built before this body runs, so the fixed time and the empty folder hold
    // from the first event on, not yet while the reporter is constructed.
    engine::setTestClock(1'700'000'000'000);
    std::filesystem::remove_all(folder);
    engine::createFolder(folder);
  }
  ~Reports() override { engine::useRealClock(); }

  void show(int count) {
    // The number runs on through the whole test: show(4) and then show(2) give 1 to 4 and 5 to 6.
    for (; count > 0; --count)
      reporter.adStatusReport({{"ad_status", "7"}, {"ad_sid", std::to_string(++shows)}, {"param", "a b"}});
  }
  std::string inFile(const std::string& name) const {
    return eventsIn(engine::readFile(folder + name).value());
  }
  std::vector<std::string> posts() const {
    settle();
    std::vector<std::string> all;
    for (const auto& post : server.arrived(kPath)) all.push_back(eventsIn(post.text));
    return all;
  }
  // Takes everything recorded so far, so the calls of other methods are gone afterwards as well.
  static std::vector<std::string> callsOf(const std::string& method) {
    std::vector<std::string> calls = takeCalls();
    std::erase_if(calls, [&](const std::string& call) { return !call.starts_with(method); });
    for (std::string& call : calls) call.erase(0, method.size());
    return calls;
  }

  const std::string folder = dataFolder() + "zktj/";
  const std::string runFile = "1700000000000.tj";
  int shows = 0;
  ZKTJ reporter;
  ReportQueue queue;
  ServedSdk server;
};

}  // namespace

TEST_F(Reports, FiveEventsArePostedWhileLaterOnesWaitInTheirOwnFile) {
  // The held reply keeps the post of 1 to 5 under way, so that 6 and 7 come while it is still
  // undecided.
  server.hold(kPath);
  show(4);
  EXPECT_EQ(inFile(runFile), "1 2 3 4 ");
  EXPECT_THAT(posts(), IsEmpty());
  show(2);
  reporter.init();  // the Java side's, which must not begin anew
  show(1);
  EXPECT_EQ(inFile("temp" + runFile), "6 7 ");
  server.restore(kPath);
  EXPECT_THAT(posts(), ElementsAre("1 2 3 4 5 "));
  // Once the post is accepted, the temporary file takes over the name of the run file, and its
  // events are now the ones that wait.
  EXPECT_THAT(engine::listFolder(folder), ElementsAre(runFile));
  EXPECT_EQ(inFile(runFile), "6 7 ");

  // Two events are too few for a post of their own accord; the pause sends them all the same and
  // leaves the run file with an empty list.
  reporter.pauseReport();
  EXPECT_THAT(posts(), ElementsAre("1 2 3 4 5 ", "6 7 "));
  EXPECT_EQ(inFile(runFile), "");
}

TEST_F(Reports, HaveTheirHeaderInItsOrder) {
  reporter.setUserLabel("a label");
  // With the pause first, the single event below is posted, where otherwise five are needed.
  reporter.pauseReport();
  show(1);
  const auto report = stringToPtree(server.lastText(kPath));
  std::string names;
  // A property tree keeps its members in the order of the text, so the joined names test the order
  // and not just the presence.
  for (const auto& [name, member] : report) names += name + " ";
  EXPECT_EQ(names,
            "userLabel events appid pid ver lsn channel imei idfa oaid android_id buy_id buy_act sub_channel "
            "isNewUser ");
  EXPECT_EQ(report.get("userLabel", ""), "a label");
  names.clear();
  for (const auto& [name, member] : report.get_child("events").front().second)
    names += name + "=" + member.data() + ",";
  EXPECT_EQ(names,
            "event_name=show,ad_sid=1,ad_pos=,ad_type=msg,open_type=,param=a b,timeStamp=1700000000000,");
  EXPECT_TRUE(server.lastText(kPath).ends_with('}'));
}

TEST_F(Reports, WhatIsNotAcceptedStaysAndSixtyAreLeftToTheNextRun) {
  server.answer(kPath, R"({"errCode": "200"})");
  show(5);
  settle();
  answer("Utils.get_net_state", "0");
  show(57);
  // The 5 refused events and the 57 made offline are 62. The first sixty have moved to a file
  // whose name is one higher, and the last two begin the run file again.
  EXPECT_EQ(inFile(runFile), "61 62 ");
  EXPECT_THAT(inFile("1700000000001.tj"), testing::MatchesRegex("1 2 3 .* 59 60 "));

  answer("Utils.get_net_state", "1");
  server.restore(kPath);
  engine::advanceTestClock(5000);
  // This queue has not been used before and so plays the next run: its own file is named by the
  // advanced clock, 1700000005000.
  queue.addEvent({});
  // The refused post from the beginning counts too; the other two are the files left behind.
  EXPECT_EQ(posts().size(), 3u);
  EXPECT_THAT(engine::listFolder(folder), ElementsAre("1700000005000.tj"));
}

TEST_F(Reports, TheFirstEventDealsWithTheFilesOfEarlierRuns) {
  const auto report = [](const std::string& id) { return R"({"events":[{"ad_sid":")" + id + "\"}]}\n"; };
  // Age is taken from the name. This file is 90,000,001 ms old and goes unposted; the next one, at
  // exactly 90,000,000 ms or 25 hours, is still sent.
  engine::writeFile(folder + "1699909999999.tj", report("old"));
  engine::writeFile(folder + "1699910000000.tj", report("fresh"));
  // Sent in spite of its old number and its ending in capitals.
  engine::writeFile(folder + "temp1000000000000.TJ", report("pending"));
  engine::writeFile(folder + "1699990000001.tj", R"({"events": ""})");
  // The x's alone number 102,400, so the text around them makes the report too long, and the file
  // is removed without a post.
  engine::writeFile(folder + "1699990000002.tj", report(std::string(102'400, 'x')));
  engine::writeFile(folder + "1699990000003.tj", "");
  engine::writeFile(folder + "1.txt", report("other"));
  show(1);
  EXPECT_THAT(posts(), testing::UnorderedElementsAre("fresh ", "pending "));
  EXPECT_THAT(engine::listFolder(folder), ElementsAre("1.txt", "1699990000003.tj", runFile));
}

TEST_F(Reports, FailedConnectionsMakeLaterPostsBeSkipped) {
  const auto post = [&] { queue.postReport(server.address() + kPath, "{}", {}); };
  // Counts the posts that did not arrive before one did. It starts at -1 because the arriving one
  // is counted as well: if the first gets through, the result is 0. The limit of 20 ends the loop
  // should none arrive.
  const auto skippedCalls = [&] {
    settle();
    const size_t before = server.arrived(kPath).size();
    server.restore(kPath);
    int skipped = -1;
    for (; server.arrived(kPath).size() == before && skipped < 20; ++skipped) post(), settle();
    return skipped;
  };
  // One failure costs nothing, two in a row cost one post and three cost eight. Each row begins
  // after a post that got through.
  for (const auto& [failures, skipped] : {std::pair{1, 0}, {2, 1}, {3, 8}}) {
    server.fail(kPath);
    // All the failing posts must be sent before the first failure is known, or the later ones
    // would be skipped themselves.
    server.hold(kPath);
    const size_t before = server.arrived(kPath).size();
    for (int i = 0; i < failures; ++i) post();
    server.arrived(kPath, before + failures);
    server.release(kPath);
    EXPECT_EQ(skippedCalls(), skipped) << failures;
  }
  bool isDone = false;
  queue.postReport("", std::string(102'401, 'x'), [&](bool result) { isDone = result; });
  EXPECT_TRUE(isDone) << "too long: dropped as if delivered";
}

TEST_F(Reports, AnAdEventIsTrackedAndQueuedByItsRule) {
  track::TrackManager::init();
  // The queued text is event_name, ad_type and ad_pos of the stored record; an empty text means
  // that nothing is sent or stored. In the first case ad_status 7 outweighs the event_name
  // "clicked" and gives "show", the missing type becomes "msg" and the blank position "default".
  // In the third, open_type "plaque" wins over ad_type "banner". Cases marked with needsNetwork
  // must leave nothing at all when offline.
  const struct {
    ZKTJ::TextMap event;
    const char *tracked, *queued;
    bool needsNetwork = false;
  } cases[] = {
      {{{"ad_status", "7"}, {"event_name", "clicked"}, {"ad_pos", ""}}, "rupo_ad", "show msg default"},
      {{{"ad_status", "8"}, {"open_type", ""}, {"strategyType", "a_miniVideo"}},
       "rupo_clicked_ad",
       "clicked minivideo "},
      {{{"ad_status", "6"}, {"open_type", "plaque"}, {"ad_type", "banner"}},
       "rupo_self_ad",
       "selfShow plaque "},
      {{{"ad_status", "4"}, {"ad_type", "natVideo"}}, "rupo_load_fail", "reportFail video ", true},
      {{{"ad_status", "5"}, {"open_type", "banner"}, {"ad_type", "msg"}},
       "rupo_loaded_ad",
       "reportSuccess banner "},
      {{{"ad_status", "7"}, {"open_type", "banner"}, {"ad_type", "natBanner"}}, "rupo_ad", ""},
      {{{"event_name", "report_ad_fail"}}, "rupo_load_ad", "", true},
      {{{"ad_status", "9"}, {"event_name", "own"}}, "own", ""},
      {{{"ad_status", "3"}}, "", ""},
  };
  for (const auto& [event, tracked, queued, needsNetwork] : cases) {
    for (const bool isOnline : {true, false}) {
      SCOPED_TRACE(std::string(tracked) + queued + (isOnline ? "online" : "offline"));
      answer("Utils.get_net_state", isOnline ? "1" : "0");
      // The old file must go, as the first event in it is the one read below.
      engine::removeFolder(folder);
      ZKTJ().adStatusReport(event);
      std::string name, record;
      // The prefix ends with the opening quote, so what is left starts with the event's name, and
      // the next quote ends it.
      for (const std::string& call : callsOf("TrackManagerNative.event(\""))
        name += call.substr(0, call.find('"'));
      if (const auto file = engine::readFile(folder + runFile)) {
        const auto first = stringToPtree(*file).get_child("events").front().second;
        record = first.get("event_name", "") + " " + first.get("ad_type", "") + " " + first.get("ad_pos", "");
      }
      EXPECT_EQ(name, isOnline || !needsNetwork ? tracked : "");
      EXPECT_EQ(record, isOnline || !needsNetwork ? queued : "");
    }
  }
}

TEST_F(Reports, StrategiesButForBannersGoToTheTracker) {
  track::TrackManager::init();
  reporter.strategyReport("a_video", 20, "");
  // The capital V matters: this strategy is counted under "msg" and not under "video". The code 23
  // and the banner further down lead to no call.
  reporter.strategyReport("a_Video", 21, "");
  reporter.strategyReport("an_Icon", 22, "why");
  reporter.strategyReport("a_video", 23, "");
  reporter.strategyReport("a_banner", 20, "");
  EXPECT_THAT(callsOf("TrackManagerNative.event"),
              ElementsAre(HasSubstr("ad_video_mediation_load\""), HasSubstr("ad_msg_mediation_loaded"),
                          HasSubstr("ad_icon_mediation_loadfail\", {ad_strategy=an_Icon, err=why}")));
}

TEST_F(Reports, TheAdConfigurationsIsTriedFiveTimes) {
  reporter.adConfigReport(3);
  settle();
  EXPECT_THAT(server.lastText("/admsg/postpoint/v1"),
              testing::MatchesRegex("pid=desktop&lsn=.+&imei=&postType=3"));
  server.fail("/admsg/postpoint/v1");
  reporter.adConfigReport(3);
  settle();
  // One from the first report, which succeeded, and five from the failing one.
  EXPECT_EQ(server.arrived("/admsg/postpoint/v1").size(), 6u);
}

TEST_F(Reports, StepsOfTheSdkReachJavaByName) {
  reporter.init();
  // The -1 has no name and makes no call, so four steps give three events.
  for (const int id : {2, 6, 11, -1}) reporter.sdkEvent(static_cast<SdkEvent>(id));
  EXPECT_THAT(callsOf("UmengNative.event"),
              ElementsAre("(\"sdk_ad_cfg_req_old\")", "(\"sdk_ad_cfg_req_new\")", "(\"sdk_core_init\")"));
}
