/*
 * Turns the command line into Options, and ends the program itself when it cannot: with 0 after
 * the help, with 2 after a mistake. The caller therefore gets only values that passed the checks
 * here. getopt_long translates each long option into a letter, on which the switch in readOptions
 * acts. What is not given keeps the default of its field, except the log level, which starts at
 * warning.
 */
#include "host/library/options.h"

#include <getopt.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>

namespace host {

namespace {

constexpr const char* help = R"(Plays the game in a window. The mouse is the finger, Escape the back key.

  --lang en|zh      the English or the Chinese edition (default: by your locale)
  --map NAME        open the level of this map, such as main_36 or feast_01, in place of the title
  --autoplay        open that level, or else the first, and let the game play its own best hints
  --data DIR        keep saves and settings in this folder
  --seed N          begin with these random numbers
  --shot FILE       open no window: write a picture as PNG and end ...
  --after SECONDS   ... after so many seconds of the game (default: 1)
  --verbose         log also what only developers want to know
  --help            show this
)";

[[noreturn]] void refuse(const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  std::exit(2);
}

// Makes the full path with a closing slash that Options promises: in /home/me, "saves" becomes
// "/home/me/saves/". Empty text is refused because an empty folder in Options means that none was
// given.
std::string readFolder(const std::string& text) {
  if (text.empty()) refuse("--data needs a folder");
  const std::string folder = std::filesystem::absolute(text).lexically_normal();
  return folder.ends_with('/') ? folder : folder + '/';
}

// Takes the text only as a whole: "12x", an empty text and a number too large for the type are all
// refused. The test for negative values matters for float, as from_chars accepts no minus sign for
// an unsigned type.
template <class Number>
Number readNumber(const char* option, std::string_view text) {
  Number value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error == std::errc() && end == text.data() + text.size() && value >= 0) return value;
  refuse(std::string("--") + option + " needs a number");
}

}  // namespace

Options readOptions(int argc, char** argv) {
  // The empty entry at the end tells getopt_long where the table stops.
  static const option known[] = {
      {"map", required_argument, nullptr, 'm'},   {"autoplay", no_argument, nullptr, 'p'},
      {"lang", required_argument, nullptr, 'l'},  {"data", required_argument, nullptr, 'd'},
      {"seed", required_argument, nullptr, 's'},  {"shot", required_argument, nullptr, 'f'},
      {"after", required_argument, nullptr, 'a'}, {"verbose", no_argument, nullptr, 'v'},
      {"help", no_argument, nullptr, 'h'},        {}};
  Options all;
  engine::RunOptions& options = all.run;
  options.logLevel = engine::LogLevel::warning;
  optind = 0;  // the desktop program has read them before the library does
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    switch (found) {
      case 'm':
        // Whether there is such a map shows only when the first scene is created.
        all.map = optarg;
        break;
      case 'p':
        all.autoplay = true;
        break;
      case 'l':
        all.language = optarg;
        if (all.language != "en" && all.language != "zh") refuse("--lang is en or zh");
        break;
      case 'd':
        options.dataFolder = readFolder(optarg);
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
      // An unknown option or a missing value arrives here.
      default:
        std::fputs(help, stderr);
        std::exit(2);
    }
  }
  // Each option has taken its value by now, so a word that is left belongs to none.
  if (optind < argc) {
    std::fprintf(stderr, "what is \"%s\"?\n%s", argv[optind], help);
    std::exit(2);
  }
  return all;
}

}  // namespace host
