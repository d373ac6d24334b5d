#pragma once

#include "engine/app/application.h"

namespace host {

// What the command line says. On "--help" or a mistake it prints what is to be said, and ends
// the program.
engine::RunOptions readOptions(int argc, char** argv);

}  // namespace host
