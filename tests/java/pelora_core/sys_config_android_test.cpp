#include "source/pelora/core/sys_config_android.h"

#include <gmock/gmock.h>

#include "engine/java/system_properties.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/signing.h"
#include "tests/java/jvm.h"

using pelora::SysConfigAndroid;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

class SysConfigAndroidTest : public JavaTest {
 protected:
  SysConfigAndroidTest() { config.init(); }
  SysConfigAndroid config;
};

}  // namespace

TEST_F(SysConfigAndroidTest, IsFilledOnceFromTheDevice) {
  answer("Utils.get_ext_path", "");
  answer("Utils.getCountry", "US");
  answer("Utils.get_appname", "名字😀");
  answer("Utils.get_prjid", "77");
  answer("Utils.getPayTimes", "3");
  answerNull("Utils.get_mac");
  makeThrow("Utils.get_mobile");
  SysConfigAndroid fresh;
  fresh.init();
  EXPECT_EQ(fresh.getExtPath(), "/");
  EXPECT_EQ(fresh.getWritablePath(), dataFolder());
  EXPECT_EQ(fresh.getCountryIndex(), 1);
  EXPECT_EQ(fresh.getAppName(), "名字😀");
  EXPECT_EQ(fresh.getPrjId(), "77");
  EXPECT_EQ(fresh.getPayTimes(), 3);
  EXPECT_EQ(fresh.getMac(), "");
  EXPECT_EQ(fresh.getMobile(), "");
  EXPECT_EQ(fresh.getOsName(), "Android");

  takeCalls();
  fresh.init();
  EXPECT_THAT(takeCalls(), IsEmpty());
}

TEST_F(SysConfigAndroidTest, MakesNothingUpForAGetterThatFails) {
  for (const char* getter : {"Utils.get_ext_path", "Utils.get_wrt_path", "Utils.getDeviceType"})
    makeThrow(getter);
  SysConfigAndroid fresh;
  fresh.init();
  EXPECT_EQ(fresh.getExtPath(), "");
  EXPECT_EQ(fresh.getWritablePath(), "") << "not the root of the file system";
  EXPECT_EQ(fresh.getDeviceType(), "");
}

TEST_F(SysConfigAndroidTest, FetchesSomeIdentifiersOnlyWhenTheyAreNeeded) {
  const struct {
    std::string (SysConfigAndroid::*get)();
    const char* method;
  } cases[] = {
      {&SysConfigAndroid::getImei, "Utils.get_imei"},         {&SysConfigAndroid::getOaid, "Utils.get_oaid"},
      {&SysConfigAndroid::getDeviceId, "Utils.get_deviceid"}, {&SysConfigAndroid::getLsn, "Utils.get_lsn"},
      {&SysConfigAndroid::getCLsn, "Utils.get_c_lsn"},
  };
  for (const auto& [get, method] : cases) {
    EXPECT_THAT(takeCalls(), Not(Contains(std::string(method) + "()")));
    answer(method, "");
    EXPECT_EQ((config.*get)(), "") << method;
    answer(method, "id");
    EXPECT_EQ((config.*get)(), "id") << method;
    answer(method, "other");
    EXPECT_EQ((config.*get)(), "id") << method;
  }
  answer("Utils.getOrganicType", "-1");
  EXPECT_EQ(config.getOrganicType(), -1);
  answer("Utils.getOrganicType", "2");
  EXPECT_EQ(config.getOrganicType(), 2);
  answer("Utils.getOrganicType", "3");
  EXPECT_EQ(config.getOrganicType(), 2);
  makeThrow("Utils.getOrganicType");
  EXPECT_EQ(SysConfigAndroid().getOrganicType(), -1) << "no answer is no type";
}

TEST_F(SysConfigAndroidTest, AsksForTheStateOfTheDeviceEachTime) {
  for (const int value : {4, 0, -1}) {
    answer("Utils.get_net_state", std::to_string(value));
    answer("Utils.getCurBatteryLev", std::to_string(value + 1));
    answer("Utils.getMusicVolume", std::to_string(value + 2));
    answer("Utils.getDB", std::to_string(value));
    answer("Utils.getAB", std::to_string(-value));
    EXPECT_EQ(config.getNetState(), value);
    EXPECT_EQ(config.getBatteryLevel(), value + 1);
    EXPECT_EQ(config.getMusicVolume(), value + 2);
    EXPECT_EQ(config.isDebug(), value > 0);
    EXPECT_EQ(config.isUsb(), value < 0);
  }
  for (const char* value : {"a", "b"}) {
    answer("Utils.getBuyChannel", value);
    answer("Utils.getBuyChannel2", std::string(value) + "2");
    answer("Utils.getWifiSSID", std::string(value) + "3");
    answer("Utils.getBaseStation", std::string(value) + "4");
    answer("Utils.getAdvertisingId", std::string(value) + "5");
    EXPECT_EQ(config.getBuyChannel(), value);
    EXPECT_EQ(config.getBuyChannel2(), std::string(value) + "2");
    EXPECT_EQ(config.getWifiSSID(), std::string(value) + "3");
    EXPECT_EQ(config.getBaseStation(), std::string(value) + "4");
    EXPECT_EQ(config.getAdvertisingId(), std::string(value) + "5");
  }
  answer("Utils.getElapsedRealtime", "5000000000");
  EXPECT_EQ(config.getElapsedRealtime(), 5'000'000'000);
  makeThrow("Utils.getElapsedRealtime");
  EXPECT_EQ(config.getElapsedRealtime(), 0);

  takeCalls();
  answer("Utils.checkAppInstall", "true");
  EXPECT_TRUE(config.checkAppInstall("com.other"));
  config.setAutoFlag(2);
  config.setClipboardText("copy");
  EXPECT_THAT(takeCalls(), ElementsAre("Utils.checkAppInstall(\"com.other\")", "Utils.setAtFlag(2)",
                                       "Utils.setStringToPasterBoard(\"copy\")"));
}

TEST_F(SysConfigAndroidTest, NamesThePowerSupply) {
  const std::pair<const char*, const char*> cases[] = {{"1", "pluggedAC"},
                                                       {"2", "pluggedUSB"},
                                                       {"4", "pluggedWIRELESS"},
                                                       {"3", "pluggedNone"},
                                                       {"0", "pluggedNone"}};
  for (const auto& [value, name] : cases) {
    answer("Utils.getChargeStatus", value);
    EXPECT_EQ(config.getChargeStatus(), name);
  }
}

TEST_F(SysConfigAndroidTest, TellsTabletAndSystemByExactAnswers) {
  const struct {
    const char* device;
    const char* harmony;
    const char* type;
    const char* system;
  } cases[] = {{"pad", "1", "2", "HarmonyOS"}, {"Pad", "2", "1", "Android"}};
  for (const auto& [device, harmony, type, system] : cases) {
    answer("Utils.getDeviceType", device);
    answer("Utils.getIsHarmonyOs", harmony);
    SysConfigAndroid fresh;
    fresh.init();
    EXPECT_EQ(fresh.getDeviceType(), type);
    EXPECT_EQ(fresh.getOsName(), system);
  }
}

TEST_F(SysConfigAndroidTest, FindsTheVersionOfTheVendorsSystemByTheModel) {
  engine::java::setSystemProperty("ro.build.version.incremental", "V12");
  const std::pair<const char*, const char*> cases[] = {
      {"admiral", "V12"}, {"ADMIRAL", "unkonw"}, {"vivo x", "unkonw"}, {"huawei mi", "unkonw"}};
  for (const auto& [model, version] : cases) {
    engine::java::setSystemProperty("ro.product.model", model);
    SysConfigAndroid fresh;
    fresh.init();
    EXPECT_EQ(fresh.getModel(), model);
    EXPECT_EQ(fresh.getRomVersion(), version);
  }
  engine::java::setSystemProperty("ro.product.model", "desktop");
}

TEST_F(SysConfigAndroidTest, SignsForTheJavaSide) {
  pelora::sdkSettings().signConstant = "12345678";
  EXPECT_EQ(engine::java::call<std::string>("com/google/extra/platform/Utils", "generateSign", {"text", 5}),
            pelora::generateSign("text", 5));
}
