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
  engine::Picture shotAfter(const std::string& seconds, const std::string& options = "") const {
    const std::string file = folder + "/shot.png";
    EXPECT_EQ(play("--seed 1 --shot " + file + " --after " + seconds + " " + options), 0);
    return engine::decodePicture(engine::readFile(file).value_or("")).value_or(engine::Picture{});
  }

  std::string folder = "/tmp/game-desktop-XXXXXX";
};

TEST_F(DesktopTest, ShowsABoardWhichTheSeedAndTheOptionsChoose) {
  const engine::Picture first = shotAfter("0.2");
  EXPECT_EQ(first.width, 640);
  EXPECT_EQ(first.height, 1136);
  std::set<uint32_t> colors;
  for (size_t i = 0; i + 4 <= first.rgba.size(); i += 4) {
    uint32_t color = 0;
    std::memcpy(&color, &first.rgba[i], 4);
    colors.insert(color);
  }
  EXPECT_GT(colors.size(), 1000u) << "pictures, not an empty screen";
  EXPECT_TRUE(shotAfter("0.2").rgba == first.rgba);
  EXPECT_FALSE(shotAfter("0.2", "--autoplay").rgba == first.rgba);
  EXPECT_FALSE(shotAfter("0.2", "--map feast_01").rgba == first.rgba);
}

TEST_F(DesktopTest, RefusesWhatItDoesNotKnow) {
  EXPECT_NE(play("--shot 2>/dev/null"), 0);
  EXPECT_NE(play("--after soon 2>/dev/null"), 0);
  EXPECT_NE(play("--map nowhere 2>" + folder + "/errors"), 0) << "and it does not wait in a window";
  EXPECT_NE(engine::readFile(folder + "/errors").value_or("").find("no map \"nowhere\""), std::string::npos);
}

}  // namespace
