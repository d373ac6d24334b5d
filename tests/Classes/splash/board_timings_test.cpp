/*
 * Checks how readBoardTimings turns a property list into the global timings of the board. The
 * fixture writes a config file, has it read and collects the log lines of that read; the tests
 * then compare the globals. These keep their values from one read to the next, which the second
 * test builds on.
 */
#include "Classes/splash/board_timings.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/files/property_list.h"
#include "tests/board/board_fixture.h"

namespace {

class BoardTimingsTest : public BoardTest {
 public:
  BoardTimingsTest() {
    engine::setLogLevel(engine::LogLevel::debug);
    // The sink holds this, so the destructor has to take it away before logged is gone.
    engine::setLogSink([this](const engine::LogLine& line) { logged.push_back(line.text); });
  }
  ~BoardTimingsTest() override { engine::setLogSink({}); }

  void read(const std::map<std::string, std::string>& timings) {
    std::string entries;
    for (const auto& [key, value] : timings)
      entries += "<key>" + key + "</key><string>" + value + "</string>";
    folder.put("config/GameChess.cfg", "<plist><dict>" + entries + "</dict></plist>");
    logged.clear();
    readBoardTimings();
  }

  std::vector<std::string> logged;
};

TEST_F(BoardTimingsTest, EachKeyOfTheShippedFileSetsATimingOfItsOwn) {
  std::map<std::string, std::string> numbered;
  // Naming the entry is enough to create it with an empty text. The map sorts its keys, so the
  // numbers follow the alphabet: ACCELERATION_FALL gets 1 and DURATION_TREE 10, and a key that set
  // the wrong variable would show as a number out of place.
  for (const auto& [key, value] : engine::parsePropertyList(*engine::readFile("assets/config/GameChess.cfg")))
    numbered[key];
  int number = 0;
  for (auto& [key, value] : numbered) value = std::to_string(++number);
  read(numbered);

  EXPECT_EQ((std::vector{ACCELERATION_FALL, DURATION_ACTION_GUOZHIHU, DURATION_CHANGE_COLOR, DURATION_CONVEY,
                         DURATION_CONVEY_DELAY, DURATION_CRASH, DURATION_DELAY_RAINBOW, DURATION_FALL_UNIT,
                         DURATION_TRANSFORM, DURATION_TREE}),
            (std::vector<float>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
  EXPECT_THAT(logged,
              testing::ElementsAre("read GameChess.cfg Success",
                                   "cfgPath path is:" + engine::files().fullPath("config/GameChess.cfg")));
}

TEST_F(BoardTimingsTest, OnlyTheFallUnitGoesBackWhenTheFileLeavesItOut) {
  read({{"DURATION_CRASH", "-1"}, {"DURATION_FALL_UNIT", "0.5"}, {"ACCELERATION_FALL", "2"}});
  // Neither value is taken: 0.5 and 2 stay, while DURATION_CRASH did accept -1 above.
  read({{"DURATION_FALL_UNIT", "0"}, {"ACCELERATION_FALL", "-1"}});
  EXPECT_EQ(DURATION_FALL_UNIT, 0.5f);

  read({});
  EXPECT_THAT(logged, testing::Contains("read GameChess.cfg from Failed"));
  EXPECT_EQ(DURATION_FALL_UNIT, 0.1f);
  EXPECT_EQ(DURATION_CRASH, -1);
  EXPECT_EQ(ACCELERATION_FALL, 2);
}

}  // namespace
