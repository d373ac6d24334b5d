/*
 * Checks text lookup, the sound switches, splitting and the reading of line lists. Files and
 * settings live in a temporary folder made anew for each fixture test, so nothing carries over
 * between them.
 */
#include "framework/common_util.h"

#include <gmock/gmock.h>

#include "framework/launch_switches.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

// The edition is a global switch, so it is set back for the tests that follow.
struct CommonUtilTest : testing::Test {
  ~CommonUtilTest() override { LaunchSwitches::setEn(0); }
  DataFolder folder;
};

std::string table(const std::string& entries) { return "<plist><dict>" + entries + "</dict></plist>"; }

TEST_F(CommonUtilTest, LooksTextsUpInTheTablesOfTheEdition) {
  folder.put("config/zh.xml", table("<key>both</key><string>甲</string><key>blank</key><string></string>"));
  folder.put("activity/config/zh.xml",
             table("<key>both</key><string>乙</string><key>blank</key><string>丙</string>"));
  folder.put("config/en.xml", table("<key>both</key><string>A</string>"));
  CommonUtil texts;
  EXPECT_EQ(texts.getString("both"), "甲");
  // An entry that is blank in the first table is filled from the activity table, while "both"
  // keeps its first value.
  EXPECT_EQ(texts.getString("blank"), "丙");
  EXPECT_EQ(texts.getString("neither"), "");
  LaunchSwitches::setEn(1);
  texts.reLoadStr();
  EXPECT_EQ(texts.getString("both"), "A");
  // Reloading drops the old texts: nothing of the Chinese tables shines through.
  EXPECT_EQ(texts.getString("blank"), "");
}

TEST_F(CommonUtilTest, SwitchesStayAsThePlayerSetThem) {
  CommonUtil first;
  EXPECT_TRUE(first.isMusicOn());
  EXPECT_TRUE(first.isAudioOn());
  first.setAudioOnOff(true);
  EXPECT_FALSE(engine::settings().contains("defaultEncryptData"));  // nothing changed, nothing saved
  first.setMusicOnOff(false);
  // Forgets what is held in memory, so the second object has to read the saved settings.
  DataFolder::restart();
  CommonUtil second;
  EXPECT_FALSE(second.isMusicOn());
  EXPECT_TRUE(second.isAudioOn());
}

// Pieces are appended to what the vector holds, and each character of the separator text splits on
// its own.
TEST(CommonUtilSplit, GivesNoEmptyPieces) {
  std::vector<std::string> pieces{"kept"};
  CommonUtil::split("a,,b", ",", pieces);
  CommonUtil::split(";a,b;", ",;", pieces);
  CommonUtil::split("", ",", pieces);
  EXPECT_THAT(pieces, ElementsAre("kept", "a", "b", "a", "b"));
}

TEST_F(CommonUtilTest, ReadsTheLinesOfAFile) {
  folder.put("list.txt", "a\r\nb\r\n\r\n" + std::string(200, 'x') + "\nc" + std::string(1, '\0') + "d\nlast");
  // Blank lines are skipped, a long line is cut at 128 characters with its rest dropped, a zero
  // byte ends its line, and the last line is not given because no line break follows it.
  EXPECT_THAT(CommonUtil::getFilenameListFromTxt("list.txt"),
              ElementsAre("a", "b", std::string(128, 'x'), "c"));
  EXPECT_THAT(CommonUtil::getFilenameListFromTxt("missing.txt"), ElementsAre());
}

}  // namespace
