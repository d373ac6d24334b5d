#pragma once

#include "engine/app/application.h"
#include "host/board/board_options.h"

// Runs the game until its window is closed, on the thread that calls. The program that has loaded
// the library finds this function by its name.
extern "C" int runGame(const engine::RunOptions& options, const host::BoardOptions& board);
