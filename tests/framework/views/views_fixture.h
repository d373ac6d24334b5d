/*
 * Drives the stage from test code: nodes go into one scene, touches enter through the shared
 * input, and each touch step runs a frame before the test looks at the result. The stage and the
 * texture cache outlive a single test, so the constructor starts a stage anew and the destructor
 * resets both.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/input/touch.h"
#include "engine/stage/stage.h"
#include "tests/framework/data_folder.h"

// A fresh stage of 640 × 1136 with an empty scene, a finger, and a folder for pictures.
class ViewsTest : public testing::Test {
 protected:
  using Vec2 = engine::Vec2;

  ViewsTest() {
    // The assignment inside the call keeps a plain pointer for the tests while the stage runs the
    // scene. The frame that follows comes before the test adds anything.
    engine::Stage::restart().scenes.run(scene = engine::Scene::create());
    frame();
  }
  ~ViewsTest() override {
    engine::Stage::restart();
    engine::TextureCache::get().clear();
  }

  static void frame() { engine::Stage::get().frame(1 / 60.f); }
  static void wait(float seconds) {
    // Rounds to whole frames: wait(0.1f) runs 6, and less than half a frame runs none.
    for (long left = std::lround(seconds * 60); left > 0; --left) frame();
  }
  static void finger(engine::TouchPhase phase, Vec2 point) {
    engine::Input::get().touch(phase, 0, point);
    frame();
  }
  static void press(Vec2 point) { finger(engine::TouchPhase::began, point); }
  static void moveTo(Vec2 point) { finger(engine::TouchPhase::moved, point); }
  static void lift(Vec2 point) { finger(engine::TouchPhase::ended, point); }
  static void tap(Vec2 point) {
    press(point);
    lift(point);
  }

  // Writes a white picture and gives its name.
  static std::string picture(const std::string& name, int width, int height) {
    // Four bytes of 0xff for a pixel make it white and opaque, so a picture of 2 × 3 takes 24
    // bytes.
    const engine::Picture white{width, height, std::string(static_cast<size_t>(width * height * 4), '\xff')};
    engine::writePng(white, engine::files().writableFolder() + name);
    return name;
  }
  template <class Kind>
  Kind* add(Kind* node, Vec2 position = {}) {
    node->setPosition(position);
    scene->addChild(node);
    return node;
  }
  // From now on, counts the touches that nothing swallows.
  void countTouchesBelow() {
    const auto listener = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
    // The comma counts first and then returns false, so the listener claims no touch that it
    // counts.
    listener->began = [this](const engine::Touch&) { return ++touchesBelow, false; };
    engine::Input::get().add(listener.get(), scene);
  }

  DataFolder folder;
  engine::Scene* scene;
  int touchesBelow = 0;
};

// Compares the distance and not each coordinate: off by 0.03 both ways is about 0.042 and passes,
// off by 0.04 both ways is about 0.057 and fails.
MATCHER_P2(IsAt, x, y, "") { return arg.distanceTo({static_cast<float>(x), static_cast<float>(y)}) < 0.05f; }
