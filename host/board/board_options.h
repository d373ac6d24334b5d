#pragma once

#include <string>

namespace host {

// What the command line says about the board on which the game opens.
struct BoardOptions {
  std::string map = "main_12";  // without folder and ".tmx"
  bool autoplay = false;
};

}  // namespace host
