/*
 * Gives each widget test a fresh stage with a running scene, a temporary folder as file source and
 * a clock that moves by hand. Tests write files, send touches and call frame(), then look at the
 * widgets or at the collected log.
 */
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/files/file_source.h"
#include "engine/input/touch.h"
#include "engine/stage/stage.h"

namespace engine {

// An empty scene on stage, a finger, and a folder for small files.
class WidgetTest : public testing::Test {
 protected:
  WidgetTest() {
    // The process id keeps test programs that run side by side out of each other's folder.
    folder = testing::TempDir() + "widgets" + std::to_string(getpid()) + "/";
    createFolder(folder);
    setFileSource(looseFiles(folder));
    setLogSink([this](const LogLine& line) { logged += line.text + "\n"; });
    setTestClock(0);
    TextureCache::get().clear();
    Stage::restart();
    scene = Scene::create();
    Stage::get().scenes.run(scene.get());
    frame();
  }
  ~WidgetTest() override {
    Stage::restart();
    useRealClock();
    // The sink holds a pointer to this fixture, so it has to go before the log text does.
    setLogSink({});
    setFileSource(nullptr);
    std::filesystem::remove_all(folder);
  }

  void frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      // Clock and stage are driven separately: one serves code that reads the time, the other code
      // that is handed a step.
      advanceTestClock(17);
      Stage::get().frame(1 / 60.0f);
    }
  }
  // Each touch is followed by a frame, so a tap takes two and a swipe three.
  void touch(TouchPhase phase, Vec2 point, int finger = 0) {
    Input::get().touch(phase, finger, point);
    frame();
  }
  void tap(Vec2 point) {
    touch(TouchPhase::began, point);
    touch(TouchPhase::ended, point);
  }
  void swipe(Vec2 from, Vec2 to) {
    touch(TouchPhase::began, from);
    touch(TouchPhase::moved, to);
    touch(TouchPhase::ended, to);
  }

  // Opaque white, four bytes per pixel. The name is returned so that the call can stand as an
  // argument of a create function.
  std::string picture(const std::string& name, int width, int height) {
    const auto pixels = static_cast<size_t>(width) * static_cast<size_t>(height) * 4;
    writePng({width, height, std::string(pixels, '\xFF')}, folder + name);
    return name;
  }
  void file(const std::string& name, const std::string& text) { writeFile(folder + name, text); }

  std::string folder;
  std::string logged;
  Held<Scene> scene;
};

}  // namespace engine
