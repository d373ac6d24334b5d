#pragma once

#include "host/server/game_server.h"

namespace host {

// Options for a program that the build made: with the neighbours, and with the operator's file as the build
// links it beside the program. From then on engine::files() gives this program the game's tables.
ServerOptions optionsOfProgram();

}  // namespace host
