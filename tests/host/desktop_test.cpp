#include <gtest/gtest.h>
#include <stdlib.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <set>

#include "engine/draw/picture.h"
#include "engine/files/file_source.h"

namespace {

// Runs the program as a player would start it, but for the window.
struct DesktopTest : testing::Test {
  DesktopTest() { folder = mkdtemp(folder.data()); }
  ~DesktopTest() override { std::filesystem::remove_all(folder); }

  int play(const std::string& options) const {
    return std::system((GAME_DESKTOP " --data " + folder + "/data " + options).c_str());
  }
  engine::Picture shotAfter(const std::string& seconds) const {
    const std::string file = folder + "/shot.png";
    EXPECT_EQ(play("--seed 1 --shot " + file + " --after " + seconds), 0);
    return engine::decodePicture(engine::readFile(file).value_or("")).value_or(engine::Picture{});
  }

  std::string folder = "/tmp/game-desktop-XXXXXX";
};

TEST_F(DesktopTest, ShowsTheGameWhichMoves) {
  const engine::Picture first = shotAfter("0.2");
  EXPECT_EQ(first.width, 640);
  EXPECT_EQ(first.height, 1136);
  std::set<uint32_t> colors;
  for (size_t i = 0; i + 4 <= first.rgba.size(); i += 4) {
    uint32_t color = 0;
    std::memcpy(&color, &first.rgba[i], 4);
    colors.insert(color);
  }
  EXPECT_GT(colors.size(), 1000u) << "pictures and texts, not an empty screen";
  EXPECT_NE(shotAfter("0.6").rgba, first.rgba);
}

TEST_F(DesktopTest, RefusesWhatItDoesNotKnow) {
  EXPECT_NE(play("--shot 2>/dev/null"), 0);
  EXPECT_NE(play("--after soon 2>/dev/null"), 0);
}

}  // namespace
