/*
 * Hits a flower four times and writes its label after each hit into one string, with a mark
 * wherever a report was heard. The settings of the map object give the first count, the maximum
 * and the number of butterflies.
 */
#include "Classes/game/pieces/flowers.h"

#include "engine/draw/label.h"
#include "tests/board/board_fixture.h"

namespace {

using FlowersTest = BoardTest;

TEST_F(FlowersTest, CountsItsHitsReportsWhenFullAndBeginsAgain) {
  const struct {
    std::map<std::string, std::string> settings;
    std::string shown;  // at first and after each of four hits, with ! for a report
    int butterflies;
  } cases[] = {{{}, "123!12", 3},
               {{{"status", "3"}, {"num", "5"}}, "3!123!1", 5},
               {{{"max", "1"}}, "1!1!1!1!1", 3},
               {{{"status", "9"}}, "9!123!1", 3}};
  for (const auto& [settings, expected, butterflies] : cases) {
    load({.object = {"f"}, .legend = {{'f', "obstacle_25_01"}}, .objects = {{"object", {0, 0}, settings}}});
    auto* flower = at<Flowers>({0, 0});
    const auto& label = dynamic_cast<engine::Label&>(*flower->paintNode());
    std::string shown = label.text();
    for (int hit = 0; hit < 4; ++hit) {
      // Cleared before each hit, so that an earlier report is not counted again. Without settings
      // the label goes 1, 2, 3, and the third hit reports and shows 1, which makes "123!12".
      heard.reports.clear();
      flower->onCrash(CrashKind::neighbour, "");
      shown += std::string(heard.startingWith("message 3 obstacle_25_01").size(), '!') + label.text();
    }
    EXPECT_EQ(shown, expected);
    EXPECT_EQ(flower->getNum(), butterflies);
  }
}

}  // namespace
