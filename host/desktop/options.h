#pragma once

#include "engine/app/application.h"
#include "host/board/board_options.h"

namespace host {

struct Options {
  engine::RunOptions run;
  BoardOptions board;
};

// What the command line says. On "--help" or a mistake it prints what is to be said, and ends
// the program.
Options readOptions(int argc, char** argv);

}  // namespace host
