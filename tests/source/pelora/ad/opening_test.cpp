#include <list>
#include <thread>

#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"
#include "tests/source/pelora/ad/ad_engine.h"
#include "tests/source/pelora/core/device_folders.h"

namespace {

using namespace pelora::ad;
using testing::ElementsAre;

class AdOpening : public testing::Test {
 protected:
  AdOpening() {
    ads.onLoad = [](ADCache& ad) { ad.setStatusLoadSuccess(); };
  }
  ~AdOpening() override { pelora::setMainThreadDispatcher(nullptr); }

  void configure(const std::string& more = R"("md5": "1")") {
    ads.configure(adConfigText(
        {{"a"}},
        R"({"name": "video_waterfall", "sids": ["a"]}, {"name": "plaque_rate", "sids": ["unknown"]})",
        adPosition("p", "video", "video_waterfall") + "," +
            adPosition("game_awaken", "plaque", "video_waterfall") + "," +
            adPosition("never", "video", "video_waterfall", R"("rate": 0)") + "," +
            adPosition("empty", "plaque", "plaque_rate") + "," +
            adPosition("some", "video", "video_waterfall",
                       R"("extraparam": {"startLv": 5, "endLv": 12, "lvInterval": 3, "delaySecond": 60})"),
        more));
  }
  static constexpr int kNoAnswer = -1;
  int open(const std::string& position) {
    result = kNoAnswer;
    ads.openAD(position, {}, [this](ADCache*, int code) { result = code; });
    return result;
  }

  AdEngine ads;
  int result = kNoAnswer;
};

TEST_F(AdOpening, TellsAtOnceWhyNothingOpens) {
  EXPECT_EQ(open("p"), OpenResult::noConfig);
  EXPECT_EQ(ads.getVideoLimitOpenNum(), 0);
  configure(R"("limit": {"video": [0, 1]})");
  EXPECT_EQ(open("nowhere"), OpenResult::noPosition);
  EXPECT_EQ(open("banner"), kNoAnswer);
  EXPECT_EQ(open("splash"), kNoAnswer);
  EXPECT_EQ(open("empty"), OpenResult::notReady);
  EXPECT_FALSE(ads.isAdTypeExist("plaque"));

  EXPECT_EQ(open("p"), kNoAnswer);
  ads.opened->openResult(OpenResult::shown);
  EXPECT_EQ(result, OpenResult::shown);
  engine::advanceTestClock(999);
  EXPECT_EQ(open("game_awaken"), OpenResult::limited);
  engine::advanceTestClock(1);
  EXPECT_EQ(open("game_awaken"), kNoAnswer);
  engine::advanceTestClock(1000);
  EXPECT_EQ(open("p"), OpenResult::limited);
  EXPECT_EQ(open("never"), OpenResult::notDrawn);
}

TEST_F(AdOpening, IsReadyByLevelAndTimeSinceTheFirstLaunch) {
  const DeviceFolders device;
  DeviceFolders::put(device.data + "launch_time.txt", std::to_string(engine::wallMillis() - 60'000));
  configure();
  EXPECT_TRUE(ads.isAdReady("p"));
  EXPECT_FALSE(ads.isAdReady("never"));  // has no "extraparam"
  EXPECT_FALSE(ads.isAdReady("some"));
  engine::advanceTestClock(1);
  std::vector<int> levels;
  for (int level = -1; level < 20; ++level) {
    if (ads.isAdBeOpenInLevel("some", level)) levels.push_back(level);
  }
  EXPECT_THAT(levels, ElementsAre(-1, 5, 8, 11));
}

TEST_F(AdOpening, TheResultComesOnceOnTheMainThreadAndMayOpenTheNextAd) {
  configure();
  std::vector<pelora::Task> posted;
  pelora::setMainThreadDispatcher([&](pelora::Task task) { posted.push_back(task); });
  int calls = 0;
  ads.openAD("p", {}, [&](ADCache* ad, int) {
    ++calls;
    EXPECT_EQ(ad->getId(), ads.opened->getId());
    open("p");
  });
  std::thread([&] { ads.opened->openResult(OpenResult::failed); }).join();
  EXPECT_EQ(ads.opened->getStatus(), AdStatus::closed);
  EXPECT_EQ(calls, 0);
  posted.at(0)();
  ads.opened->openResult(OpenResult::shown);
  EXPECT_EQ(std::exchange(result, kNoAnswer), OpenResult::shown);
  ads.opened->openResult(OpenResult::shown);
  EXPECT_EQ(result, kNoAnswer);
  EXPECT_EQ(calls, 1);
}

TEST_F(AdOpening, AnAdOnScreenOutlastsANewConfiguration) {
  configure();
  const int idle = (open("p"), ads.last("a")->getId()), id = ads.opened->getId();
  ads.asked();
  configure(R"("md5": "1", "update": 0)");
  EXPECT_EQ(ads.asked(), "");
  configure(R"("md5": "2")");
  EXPECT_FALSE(ads.getADCacheByID(idle));
  ASSERT_TRUE(ads.getADCacheByID(id));
  ads.getADCacheByID(id)->openResult(OpenResult::shown);
  EXPECT_EQ(result, OpenResult::shown);
  ads.closeAD("p");
  EXPECT_EQ(ads.asked(), "load a, end, close a");
  ads.opened->setStatusClosed();
  EXPECT_EQ(ads.getPositionName(id), "default");
}

TEST_F(AdOpening, APositionsFirstListenerHearsOpeningClickAndClosing) {
  using enum AdPositionListenerEvent;
  configure();
  std::vector<AdPositionListenerEvent> heard;
  ads.addAdPositionListener("p", [&](AdPositionListenerEvent event) { heard.push_back(event); });
  ads.addAdPositionListener("p", [](AdPositionListenerEvent) { FAIL(); });
  open("p");
  ads.opened->setStatusOpened();
  ads.opened->onClicked();
  ads.closeAD("p");
  ads.opened->setStatusClosed();
  ads.removeAdPositionListener("p");
  ads.opened->onClicked();
  EXPECT_THAT(heard, ElementsAre(opened, clicked, closed));
}

TEST_F(AdOpening, WakingUpOpensItsAdUnlessOneIsOpenOrTheGameTakesOver) {
  configure();
  ads.awakenGame();
  EXPECT_TRUE(ads.isAdOpen("game_awaken"));
  ads.asked();
  ads.awakenGame();
  ads.opened->setStatusClosed();
  bool isCalled = false;
  ads.setAwakenCallback([&] { isCalled = true; });
  ads.awakenGame();
  EXPECT_TRUE(isCalled);
  EXPECT_EQ(ads.asked(), "");
}

TEST_F(AdOpening, TheApiCodeIsOfTheMakersOwnNetwork) {
  const std::vector<Unit> units = {{"a", 9}, {"y", 1, 0, "Zunel"}, {"z", 5, 0, "Zunel"}};
  ads.configure("video_waterfall", units);
  EXPECT_EQ(ads.getAPICode("p"), "code_z");
  ads.configure("video_rate", units, R"("rates": [50, 1])");  // none for the last
  for (int i = 0; i < 20; ++i) EXPECT_EQ(ads.getAPICode("p"), "code_y");
  ads.configure("video_rate", {{"a"}});
  EXPECT_EQ(ads.getAPICode("p"), "");
}

TEST(AdStart, TheSavedConfigurationWinsUnlessThePackagedOneIsForDebugging) {
  const auto text = [](const std::string& more) {
    return adConfigText({{"a"}}, "", adPosition("p", "", ""), more);
  };
  const struct {
    std::string saved;
    const char *debug, *inForce;
  } cases[] = {{text(R"("md5": "saved")"), "0", "saved"},
               {"{", "0", "packaged"},
               {text(R"("md5": "saved")"), "1", "packaged"}};
  static std::list<AdEngine> engines;  // the channel keeps them as listeners
  for (const auto& c : cases) {
    const DeviceFolders device;
    device.asset("ConfigAD.json", text(std::string(R"("md5": "packaged", "debug": )") + c.debug));
    pelora::Preferences::getInstance()->setValue("ConfigAD2", c.saved);
    engines.emplace_back().initConfig();
    EXPECT_EQ(engines.back().currentConfig()->md5, c.inForce);
  }
  engines.back().setApiGet("http://localhost/");
  EXPECT_EQ(engines.back().configResults, "2");
  engine::useRealClock();
}

}  // namespace
