#pragma once

#include "engine/draw/color_layer.h"

// A spinner over a dimmed screen, one for the whole game. Unlike the busy page it follows a change of
// scene by itself, and it keeps no touch from the screen below.
class ActivityIndicator : public engine::ColorLayer {
 public:
  static ActivityIndicator* getInstance();
  static ActivityIndicator* create() { return engine::createWith<ActivityIndicator>(); }
  ~ActivityIndicator() override;
  bool init() override;

  static void startIndicator();  // it shows half a second later
  static void cancelIndicator();

  void onEnter() override;
  void onExit() override;
  void onKeyReleased(int code) override;  // only once somebody has switched its keys on

 private:
  void joinRunningScene();
  void checkaction();
  void animate();
  void stop();
  // Its timers must go on while its scene is covered, so they are not the node's own.
  const void* clock() const { return &spinner_; }

  engine::Node* spinner_ = nullptr;
  engine::Held<engine::TouchListener> listener_;
};
