/*
 * Puts three small config files into a data folder, builds a GameConfig from them and checks its
 * getters, also for a missing text, broken rows and an unknown id.
 */
#include "Classes/game_config.h"

#include <gtest/gtest.h>

#include "engine/app/device.h"
#include "tests/framework/data_folder.h"

namespace {

TEST(GameConfig, ReadsItsThreeFiles) {
  const DataFolder folder;
  folder.put("config/config.xml", "<plist><dict><key>a</key><integer>5</integer></dict></plist>");
  folder.put("config/en.xml", "<plist><dict><key>hello</key><string>Hello</string></dict></plist>");
  // The row x,y reads as id 0 with gold 0, the second row for id 1 is stored but loses the lookup
  // to the first, and the row 3 has no gold field.
  folder.put("config/ChargeInfo.csv", "id,gold\n1,600\nx,y\n1,9,9\n3\n");
  engine::setLanguageCode("en");
  const GameConfig config;
  engine::setLanguageCode("");
  EXPECT_EQ(valueAt(config.localConfig(), "a").asInt(), 5);
  EXPECT_EQ(config.getString("hello"), "Hello");
  EXPECT_EQ(config.getString("missing"), "");
  ASSERT_EQ(config.chargeInfos().size(), 4u);
  EXPECT_EQ(config.getChargeInfoById(1)->fields, (std::map<std::string, int>{{"id", 1}, {"gold", 600}}));
  EXPECT_EQ(config.getChargeInfoById(0)->fields.at("gold"), 0);
  EXPECT_EQ(config.getChargeInfoById(3)->fields.size(), 1u);
  EXPECT_EQ(config.getChargeInfoById(2), nullptr);
}

}  // namespace
