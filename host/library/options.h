#pragma once

#include <string>

#include "engine/app/application.h"

namespace host {

// What the command line says. A phone gives none.
struct Options {
  engine::RunOptions run;  // its data folder is a full path that ends with "/", or empty
  std::string language;    // "en", "zh", or empty
  std::string map;         // open this map's level in place of the title
  bool autoplay = false;
};

// Ends the program after --help, and with a message after a mistake.
Options readOptions(int argc, char** argv);

}  // namespace host
