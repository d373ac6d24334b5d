#include <gmock/gmock.h>

#include "engine/base/clock.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/pelora/served_sdk.h"

namespace pelora {
namespace {

using testing::ElementsAre;

std::string named(const std::string& name) {
  return "<root><extraparam><name>" + name + "</name></extraparam></root>";
}

TEST(XYXConfig, ReadsItsSections) {
  XYXConfig config;
  for (const char* none : {"", "<other><adlist/></other>", "<root>"}) {
    EXPECT_FALSE(config.parse(none));
    EXPECT_EQ(config.getConfigString(), none);
  }
  ASSERT_TRUE(config.parse(
      "<root><adlist><ad icon='a.png' open='' other='x'/><ad/><game icon='b.png'/><ad other='x'/></adlist>"
      "<videolist><!--note--><any icon='c.mp4'/></videolist>"
      "<adpositions><p name='home'/><p name=''/></adpositions><gamelist>1,,2</gamelist>"
      "<extraparam><adShow>old</adShow><adShow> new</adShow></extraparam></root>"));
  EXPECT_TRUE(config.parse(named("later"))) << "and it is not read";
  ASSERT_EQ(config.adList.size(), 2u);
  EXPECT_EQ(config.adList[0]->getIcon(), "a.png");
  EXPECT_EQ(config.adList[0]->getValue("other"), "");
  EXPECT_EQ(config.videoList.size(), 1u);
  EXPECT_THAT(config.gameList, ElementsAre("1", "", "2"));
  EXPECT_TRUE(config.hasAdPosition("home"));
  EXPECT_FALSE(config.hasAdPosition("Home") || config.hasAdPosition(""));
  EXPECT_EQ(config.getAdShow(), " new");
  EXPECT_EQ(config.getExtraParam("name"), "");
}

TEST(XYXConfig, TellsTheKindOfAnIcon) {
  const std::pair<std::string, XYXItem::Type> cases[] = {
      {"icon='a.mp4' plist='p' atlas='a'", XYXItem::animation},
      {"icon='a.mp4' atlas='a'", XYXItem::atlas},
      {"icon='a.mp4'", XYXItem::video},
      {"icon='.mp4'", XYXItem::still},
      {"icon='a.MP4'", XYXItem::still},
  };
  for (const auto& [attributes, type] : cases) {
    XYXConfig config;
    config.parse("<root><adlist><ad " + attributes + "/></adlist></root>");
    EXPECT_EQ(config.adList.at(0)->getType(), type) << attributes;
  }
}

struct Promotion : testing::Test {
  Promotion() { phone.asset("XYXConfig.xml", named("local")); }
  ~Promotion() override { engine::useRealClock(); }

  static std::string nameInForce(XYXManager& manager) {
    return manager.getXYXConfig()->getExtraParam("name");
  }
  static std::string nameAfterRestart() {
    XYXManager manager;
    manager.init();
    return nameInForce(manager);
  }
  void download(XYXManager& manager, const std::string& reply) {
    server.answer(ServedSdk::promotionPath, reply);
    manager.downloadRemoteConfig(sdkSettings().promotionUrl);
    settle();
  }

  const DeviceFolders phone;
  ServedSdk server;
};

TEST_F(Promotion, ShowsAreCountedUntilTheFirstStartOfANewDay) {
  const auto showsLeft = [](const std::string& limit) {
    XYXConfig config;
    config.parse("<root><extraparam><showTimes>" + limit + "</showTimes></extraparam></root>");
    int shows = 0;
    while (shows < 9 && config.checkShowTimes()) ++shows;
    return shows;
  };
  engine::setTestClock(1'700'000'000'000);
  XYXManager running;
  running.init();
  EXPECT_EQ(showsLeft("-1"), 9);
  EXPECT_EQ(showsLeft(""), 9);
  EXPECT_EQ(showsLeft("0"), 0);
  EXPECT_EQ(showsLeft("2"), 2);
  XYXManager().init();
  EXPECT_EQ(showsLeft("3"), 1) << "one count for all configurations and starts";
  engine::advanceTestClock(86'400'000);
  running.init();
  EXPECT_EQ(showsLeft("3"), 0);
  XYXManager().init();
  EXPECT_EQ(showsLeft("3"), 3);
}

TEST_F(Promotion, TheFirstDownloadHoldsAtOnceAndTheLastOneAfterARestart) {
  XYXManager manager;
  EXPECT_EQ(manager.getXYXConfig(), nullptr);
  manager.init();
  EXPECT_EQ(nameInForce(manager), "local");
  download(manager, named("first"));
  download(manager, named("second"));
  download(manager, "<html>Log in to this network</html>");
  EXPECT_EQ(nameInForce(manager), "first");
  EXPECT_EQ(nameAfterRestart(), "second");
  EXPECT_EQ(server.lastText(ServedSdk::promotionPath), "pid=&lsn=&imsi=&cha_id=&imei=&appid=&gamelist=");
}

TEST_F(Promotion, ADamagedCopyIsRemoved) {
  const std::string copy = phone.data + "XYX/XYXConfig.xml";
  DeviceFolders::put(copy, "<root>");
  EXPECT_EQ(nameAfterRestart(), "local");
  EXPECT_FALSE(std::filesystem::exists(copy));
}

TEST_F(Promotion, AReportNamesTheIconsFile) {
  const std::pair<const char*, const char*> cases[] = {
      {"http://host/a.b/Koala.Big.PNG", "t=koala.big&k="}, {"koala.png", "t=&k="}, {"a.b/koala", "t=&k="}};
  for (const auto& [icon, query] : cases) {
    XYXManager::exposure(server.address() + "/promotion/show", icon);
    settle();
    EXPECT_EQ(server.lastText("/promotion/show"), query);
  }
}

}  // namespace
}  // namespace pelora
