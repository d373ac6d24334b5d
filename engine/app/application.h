#pragma once

#include <optional>
#include <string>

#include "engine/base/log.h"
#include "engine/draw/screen.h"

namespace engine {

// What a game tells the engine about its life. All calls come on the engine thread.
class Application {
 public:
  virtual ~Application() = default;

  // Bits for red, green, blue, alpha, depth and stencil; asked before there is a window.
  virtual Screen::Bits glAttributes() const { return {}; }
  // Builds the first scene. False is a failed launch: no scene runs, and what showMessage() has
  // put up stays until the player closes the window.
  virtual bool launched() = 0;
  // The stage stands still between these two.
  virtual void enteredBackground() {}
  virtual void willEnterForeground() {}  // also after the device has slept over the open window
  // The last scene has gone: what is not saved now is lost.
  virtual void willEnd() {}
};

struct RunOptions {
  std::string title = "game";
  std::string icon{};  // a picture among the game's files
  int width = 640;     // of the window, in pixels; it shrinks to fit the display, and keeps its proportions
  int height = 1136;
  std::string dataFolder{};        // where files are written; "" leaves files() as it is
  std::optional<unsigned> seed{};  // for both random generators, also after the launch has set them
  LogLevel logLevel = LogLevel::debug;
  // With a file here no window opens and nothing waits for real time: after so many seconds of
  // the game the picture is written as PNG, and the program ends.
  std::string shotFile{};
  float shotAfter = 1;
  bool needsDisplay = false;  // rather end than run in a window that nobody can see
};

// Runs the game in a window until it is closed, frees all scenes and writes the settings. Gives
// the program's exit code. The caller should then leave without running static destructors
// (std::_Exit), since other threads may still be at work.
int run(Application& application, const RunOptions& options);

// Ends run() after this frame.
void quit();

// Puts a message over everything, until it is tapped.
void showMessage(const std::string& text, const std::string& title);

// Frames a second, drawing calls and corners, in the lower left corner.
void showFrameStatistics(bool show);

}  // namespace engine
