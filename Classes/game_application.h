#pragma once

#include "engine/app/application.h"

// The game, as the engine drives it. It has no state of its own.
class GameApplication : public engine::Application {
 public:
  // Starts the SDK and its services, reads the start flags, mounts the packages and shows the first
  // scene. A comment marks the place of each service that does not exist yet.
  //
  // The start flags are a property list, "debug.cfg", that lies with the app's files:
  //   FPS         true shows the frame statistics
  //   timeScale   how fast all actions and timers run, 1 as usual
  //   googleplay, needlogin, issdk   see LaunchSwitches
  bool launched() override;
  // Logic::pause, when it exists, hears of the way into the background.
  void willEnterForeground() override;
};
