#pragma once

#include <string>

#include "engine/input/touch.h"
#include "tests/engine/draw/offscreen.h"

namespace engine {

// A stage with real pixels, a finger, and a folder for files.
class TogetherTest : public OffscreenTest {
 public:
  void frames(int count = 1) {
    for (; count > 0; --count) Stage::get().frame(1 / 60.0f);
  }
  void touch(TouchPhase phase, Vec2 point) {
    Input::get().touch(phase, 0, point);
    frames();
  }
  void tap(Vec2 point) {
    touch(TouchPhase::began, point);
    touch(TouchPhase::ended, point);
  }
  void note(const std::string& what) { notes += notes.empty() ? what : ", " + what; }
  std::string take() { return std::exchange(notes, {}); }

  const TestFolder folder;
  std::string notes;
};

}  // namespace engine
