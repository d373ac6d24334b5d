/*
 * Starts the built program through the shell as a process of its own, and judges it by its exit
 * status, its error output, its screenshot and the files it leaves. Each test has a temporary
 * folder that is removed at the end. Runs started by play share the data folder inside it, so a
 * later run in the same test finds what an earlier one stored.
 */
#include <gmock/gmock.h>
#include <stdlib.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <set>

#include "engine/draw/picture.h"
#include "engine/files/file_source.h"

namespace {

using testing::HasSubstr;

// Runs the program as a player would start it, but for the window.
struct DesktopTest : testing::Test {
  // mkdtemp replaces the six X in place and creates the folder, so the member must hold the
  // template until then.
  DesktopTest() { folder = mkdtemp(folder.data()); }
  ~DesktopTest() override { std::filesystem::remove_all(folder); }

  // The options reach the shell unquoted, which lets callers append redirections such as 2>. The
  // result is the status of system, of which the tests use just whether it is zero.
  int play(const std::string& options) const {
    return std::system((GAME_DESKTOP " --data " + folder + "/data " + options).c_str());
  }
  engine::Picture shotAfter(const std::string& seconds, const std::string& options = "") const {
    const std::string file = folder + "/shot.png";
    // The fixed seed makes runs repeatable, so that shots can be compared byte by byte.
    EXPECT_EQ(play("--seed 1 --shot " + file + " --after " + seconds + " " + options), 0);
    return engine::decodePicture(engine::readFile(file).value_or("")).value_or(engine::Picture{});
  }

  std::string folder = "/tmp/game-desktop-XXXXXX";
};

TEST_F(DesktopTest, ShowsTheTitleOrTheBoardThatTheOptionsChoose) {
  const engine::Picture first = shotAfter("0.2");
  EXPECT_EQ(first.width, 640);
  EXPECT_EQ(first.height, 1136);
  std::set<uint32_t> colors;
  // Takes the four bytes of a pixel as one number. Their order does not matter, since only
  // different values are counted.
  for (size_t i = 0; i + 4 <= first.rgba.size(); i += 4) {
    uint32_t color = 0;
    std::memcpy(&color, &first.rgba[i], 4);
    colors.insert(color);
  }
  EXPECT_GT(colors.size(), 1000u) << "pictures, not an empty screen";
  // Two equal runs must give equal bytes; without this the differences expected below could be
  // mere chance.
  EXPECT_TRUE(shotAfter("0.2").rgba == first.rgba);
  EXPECT_FALSE(shotAfter("0.2", "--autoplay").rgba == first.rgba);
  EXPECT_FALSE(shotAfter("0.2", "--map feast_01").rgba == first.rgba);
}

TEST_F(DesktopTest, TheTitleReachesAServerOfItsOwn) {
  shotAfter("1.5", "--verbose 2>" + folder + "/log");
  const std::string log = engine::readFile(folder + "/log").value_or("");
  EXPECT_TRUE(log.find("FmScene") != log.npos && log.find("currentNetTime") != log.npos);
  EXPECT_TRUE(engine::holdsBytes(folder + "/data/server.db"));
}

TEST_F(DesktopTest, SaysInOneLineWhatKeepsItFromStarting) {
  // The first argument stands before the program in the shell line, and can be a variable or a
  // command that runs it. Whatever the case, a failure must print something, a success nothing,
  // and never more than one line.
  const auto complaint = [this](const std::string& before, const std::string& options) {
    const std::string errors = folder + "/errors";
    const int status = std::system((before + " " GAME_DESKTOP " " + options + " 2>" + errors).c_str());
    const std::string text = engine::readFile(errors).value_or("");
    EXPECT_EQ(status != 0, !text.empty()) << text;
    EXPECT_LE(std::ranges::count(text, '\n'), 1) << text;
    return text;
  };
  const std::string shot = " --after 0.1 --shot " + folder + "/shot.png";
  // A folder name beyond ASCII must work even in the plain C locale. This run also creates the
  // folder that the flock below needs.
  EXPECT_EQ(complaint("LC_ALL=C", "--data " + folder + "/grün" + shot), "");
  EXPECT_FALSE(std::filesystem::is_empty(folder + "/grün"));
  // flock holds the lock while it runs the program, which thus finds its folder taken.
  EXPECT_THAT(complaint("flock " + folder + "/grün/lock", "--data " + folder + "/grün" + shot),
              HasSubstr("in use"));
  EXPECT_THAT(complaint("", "--data /proc/self" + shot), HasSubstr("cannot write in /proc/self"));
  EXPECT_THAT(complaint("", "--data ''" + shot), HasSubstr("needs a folder"));
  // The one call without a shot: SDL's offscreen driver shows no window, and the complaint has to
  // name the option that does without one.
  EXPECT_THAT(complaint("SDL_VIDEODRIVER=offscreen", "--data " + folder + "/data"), HasSubstr("--shot"));
}

TEST_F(DesktopTest, RefusesWhatItDoesNotKnow) {
  // The redirection is no argument, so --shot is left without its value.
  EXPECT_NE(play("--shot 2>/dev/null"), 0);
  EXPECT_NE(play("--after soon 2>/dev/null"), 0);
  EXPECT_NE(play("--map nowhere --shot " + folder + "/shot.png 2>" + folder + "/errors"), 0);
  EXPECT_NE(engine::readFile(folder + "/errors").value_or("").find("no map \"nowhere\""), std::string::npos);
}

}  // namespace
