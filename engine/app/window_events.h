#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"

union SDL_Event;

namespace engine {

class Application;
class Screen;

// Hands what happens to the window on to the stage, the input and the application: the mouse is
// a finger, Escape the phone's back key, a minimised window the background.
class WindowEvents {
 public:
  WindowEvents(Screen& screen, Application& application);
  ~WindowEvents();

  // Everything since the last call; false once the window was closed.
  bool handle();

 private:
  void handle(const SDL_Event& event);
  void setBackground(bool background);
  int fingerOf(int64_t id);
  Vec2 mousePoint(int x, int y) const;
  Vec2 designPoint(Vec2 share) const;  // from shares of the window, y down

  Screen& screen_;
  Application& application_;
  bool open_ = true;
  bool background_ = false;
  bool mouseDown_ = false;
  std::vector<int64_t> fingers_;  // the driver's numbers of those on the glass; -1 is a free place
};

}  // namespace engine
