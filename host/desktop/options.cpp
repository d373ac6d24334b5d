/*
 * Reads the command line into the options for the engine and the board. Defaults are set first and
 * each option overwrites its own, so the last of repeated ones counts. Help ends the program with
 * status 0, a mistake with status 2.
 */
#include "host/desktop/options.h"

#include <getopt.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>

namespace host {

namespace {

constexpr const char* help = R"(Plays the game in a window. The mouse is the finger, Escape the back key.

  --map NAME        play on the map of another level, such as main_36 or feast_01
  --autoplay        let the game play its own best hints
  --data DIR        keep saves and settings in this folder
  --seed N          begin with these random numbers
  --shot FILE       open no window: write a picture as PNG and end ...
  --after SECONDS   ... after so many seconds of the game (default: 1)
  --verbose         log also what only developers want to know
  --help            show this
)";

std::string usualDataFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  // A relative path is passed over, as the XDG standard asks.
  if (data && *data == '/') return std::string(data) + "/game";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/game";
}

// Takes the text only as a whole: "1.5" is a number for --after, while "1.5s" leaves a rest and
// ends the program. Negative numbers and those too large for the type end it too.
template <class Number>
Number readNumber(const char* option, std::string_view text) {
  Number value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error == std::errc() && end == text.data() + text.size() && value >= 0) return value;
  std::fprintf(stderr, "--%s needs a number\n", option);
  std::exit(2);
}

}  // namespace

Options readOptions(int argc, char** argv) {
  // The letters are only what getopt_long() returns; its list of short options is empty, so "-m"
  // is a mistake. The empty last entry marks the end of the table.
  static const option known[] = {{"map", required_argument, nullptr, 'm'},
                                 {"autoplay", no_argument, nullptr, 'p'},
                                 {"data", required_argument, nullptr, 'd'},
                                 {"seed", required_argument, nullptr, 's'},
                                 {"shot", required_argument, nullptr, 'f'},
                                 {"after", required_argument, nullptr, 'a'},
                                 {"verbose", no_argument, nullptr, 'v'},
                                 {"help", no_argument, nullptr, 'h'},
                                 {}};
  BoardOptions board;
  engine::RunOptions options;
  options.logLevel = engine::LogLevel::info;
  options.dataFolder = usualDataFolder();
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    switch (found) {
      case 'm':
        board.map = optarg;
        break;
      case 'p':
        board.autoplay = true;
        break;
      case 'd':
        options.dataFolder = optarg;
        break;
      case 's':
        options.seed = readNumber<unsigned>("seed", optarg);
        break;
      case 'f':
        options.shotFile = optarg;
        break;
      case 'a':
        options.shotAfter = readNumber<float>("after", optarg);
        break;
      case 'v':
        options.logLevel = engine::LogLevel::debug;
        break;
      case 'h':
        std::fputs(help, stdout);
        std::exit(0);
      // An unknown option or a missing argument, about which getopt_long() has already printed a
      // line.
      default:
        std::fputs(help, stderr);
        std::exit(2);
    }
  }
  // Words that belong to no option are left over from optind on.
  if (optind < argc) {
    std::fprintf(stderr, "what is \"%s\"?\n%s", argv[optind], help);
    std::exit(2);
  }
  // An absolute path keeps its meaning if the working directory changes. From /home, "a/../b"
  // becomes "/home/b/"; a slash that is already there is not doubled.
  options.dataFolder = std::filesystem::absolute(options.dataFolder).lexically_normal();
  if (!options.dataFolder.ends_with('/')) options.dataFolder += '/';
  return {options, board};
}

}  // namespace host
