/*
 * Puts a settings.cfg into the data folder, overrides one of its values through the environment,
 * and checks what readBuildSettings() leaves in the two settings objects that the program shares.
 */
#include "Classes/build_settings.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "net/net_settings.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/framework/data_folder.h"

namespace {

TEST(BuildSettings, ComeFromTheFileUnlessTheEnvironmentTellsOthers) {
  const DataFolder folder;
  folder.put("settings.cfg",
             "<plist><dict><key>GAME_SERVER</key><string>play.test:7000</string>"
             "<key>GAME_SERVER_EN</key><string>en.test</string>"
             "<key>GAME_ALI_PACKAGE</key><string>.ali</string>"
             "<key>GAME_HUAWEI_PACKAGE</key><string>product.huawei</string>"
             "<key>GAME_AES_KEY</key><string>0123456789abcdef</string>"
             "<key>GAME_CONFIG_SERVER</key><string>https://file.test</string></dict></plist>");
  // Set before the read and unset right after it, so that this value, which also stands in the
  // file, doesn't reach later tests.
  setenv("GAME_CONFIG_SERVER", "https://environment.test", 1);
  readBuildSettings();
  unsetenv("GAME_CONFIG_SERVER");

  EXPECT_EQ(netSettings().server.host, "play.test");
  EXPECT_EQ(netSettings().server.port, 7000);
  EXPECT_EQ(netSettings().serverEn.host, "en.test");
  EXPECT_EQ(netSettings().serverEn.port, 6501) << "the usual port";
  EXPECT_EQ(pelora::sdkSettings().aesKey, "0123456789abcdef");
  EXPECT_EQ(pelora::sdkSettings().aliPackage, ".ali");
  EXPECT_EQ(pelora::sdkSettings().huaweiPackage, "product.huawei");
  EXPECT_EQ(pelora::sdkSettings().configServer, "https://environment.test");
  EXPECT_EQ(pelora::sdkSettings().signConstant, "");
  // Both objects outlive the test, so they go back to their defaults for whichever test runs next.
  netSettings() = {};
  pelora::sdkSettings() = {};
}

}  // namespace
