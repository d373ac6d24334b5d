#pragma once

// Runs the game until its window is closed, on the thread that calls, after Java has loaded the library.
// SDL's activity on a phone calls it by this name, and so does the desktop program. The words are those
// of options.h.
extern "C" int SDL_main(int argc, char** argv);
