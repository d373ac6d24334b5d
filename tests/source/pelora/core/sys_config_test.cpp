/*
 * Tests the shared part of SysConfig through a subclass that answers the platform queries with
 * empty values and opens up some protected fields. The fixture directs the file utilities to a
 * temporary folder, where the tests put the files that SysConfig reads. Both the folders and the
 * clock are put back after each test.
 */
#include "source/pelora/core/sys_config.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "source/pelora/core/file_utils_android.h"

namespace {

// The part that no platform fills.
class Config final : public pelora::SysConfig {
 public:
  int getNetState() override { return 0; }
  int64_t getElapsedRealtime() override { return 0; }
  std::string getChargeStatus() override { return ""; }
  int getBatteryLevel() override { return 0; }
  std::string getWifiSSID() override { return ""; }
  int getMusicVolume() override { return 0; }

  using SysConfig::m_androidId;
  using SysConfig::m_country;
  using SysConfig::m_oaid;
  using SysConfig::m_uuid;
};

class SysConfigTest : public testing::Test {
 protected:
  // One folder serves as writable, external and assets folder, so a file is found whichever of
  // them is searched.
  SysConfigTest() {
    engine::createFolder(folder);
    pelora::FileUtilsAndroid::useFolders({{.writable = folder, .external = folder, .assets = folder}});
  }
  ~SysConfigTest() override {
    pelora::FileUtilsAndroid::useFolders({});
    std::filesystem::remove_all(folder);
    engine::useRealClock();
  }

  std::string folder = testing::TempDir() + "sys_config/";
  Config config;
};

}  // namespace

TEST_F(SysConfigTest, ReadsTheGameListOfItsFile) {
  const struct {
    const char* file;
    const char* games;
  } cases[] = {
      {"<ConfigPelora><Other>1</Other><SupportGames> a,b </SupportGames></ConfigPelora>", " a,b "},
      {"<ConfigPelora><Other>1</Other></ConfigPelora>", ""},
      {"<ConfigPelora><SupportGames>a", ""},
  };
  for (const auto& [file, games] : cases) {
    ASSERT_TRUE(engine::writeFile(folder + "ConfigPelora.xml", file));
    Config read;
    read.init();
    EXPECT_EQ(read.getSupportGames(), games) << file;
    EXPECT_EQ(read.getOsName(), "win32");
  }
}

TEST_F(SysConfigTest, CountsCountriesInStepsOfTwoAndTakesChinaForAnyOther) {
  // Indexes are odd, and the match is exact: "us" is not "US" and falls back to China's 13.
  const std::pair<const char*, int> cases[] = {{"US", 1}, {"CN", 13}, {"AL", 103}, {"us", 13}, {"", 13}};
  for (const auto& [country, index] : cases) {
    Config fresh;
    fresh.m_country = country;
    EXPECT_EQ(fresh.getCountryIndex(), index) << country;
    fresh.m_country = "CA";
    // The first result is kept although the country has changed, so each case needs a fresh
    // Config.
    EXPECT_EQ(fresh.getCountryIndex(), index) << "worked out once";
  }
}

TEST_F(SysConfigTest, TakesTheFirstIdentifierThatItKnows) {
  // Set from the last choice to the first, so each new identifier must take over from the one
  // before.
  config.m_uuid = "uuid";
  EXPECT_EQ(config.getUniqueId(), "uuid");
  config.m_androidId = "android";
  EXPECT_EQ(config.getUniqueId(), "android");
  config.m_oaid = "oaid";
  EXPECT_EQ(config.getUniqueId(), "oaid");
}

TEST_F(SysConfigTest, WritesItsIdentifiersInOneLine) {
  EXPECT_EQ(config.toJson(),
            R"({"lsn" : "","imsi" : "","mobile" : "","zunelPrjId" : "","zunelAppId" : "","zunelAppKey" : "",)"
            R"("mmChannel" : "","version" : "","packageName" : ""})");
}

TEST_F(SysConfigTest, AUserIsNewForADay) {
  // In milliseconds. The first call starts the count at 5 * day; one millisecond short of a full
  // day the user is still new, and at exactly one day no longer.
  constexpr int64_t day = 86'400'000;
  engine::setTestClock(5 * day);
  EXPECT_TRUE(config.isNewUser());
  engine::advanceTestClock(day - 1);
  EXPECT_TRUE(config.isNewUser());
  engine::advanceTestClock(1);
  EXPECT_FALSE(config.isNewUser());
  // Now lies before the recorded start, which counts as new.
  engine::setTestClock(day);  // the device's clock was put back
  EXPECT_TRUE(config.isNewUser());

  // An unreadable time counts as a first launch and is replaced: the user is new at day and no
  // longer at 2 * day. Had the old start of 5 * day remained, the last check would still find a
  // new user.
  ASSERT_TRUE(engine::writeFile(folder + "launch_time.txt", "broken"));
  EXPECT_TRUE(config.isNewUser());
  engine::advanceTestClock(day);
  EXPECT_FALSE(config.isNewUser());
}
