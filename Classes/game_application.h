#pragma once

#include <functional>
#include <utility>

#include "engine/app/application.h"

namespace engine {
class Scene;
}

// The game, as the engine drives it.
class GameApplication : public engine::Application {
 public:
  // The function makes what stands in for the title, as the last step of the launch. Null fails the launch.
  // Reads the build's settings and connects the SDK's services, which Java may call before the launch.
  explicit GameApplication(std::function<engine::Scene*()> createFirstScene = {});

  // Starts the SDK and its services, reads the start flags, mounts the packages and shows the first scene.
  //
  // The start flags are a property list, "debug.cfg", that lies with the app's files:
  //   FPS           true shows the frame statistics
  //   timeScale     how fast all actions and timers run, 1 as usual
  //   debugupdate   true lets a gift code pass levels (DhmScene)
  //   testpay       true counts each payment a hundredfold in what the player has paid so far
  //   debugAssets   true asks on the title whether to look for an update
  //   googleplay, needlogin, issdk   see LaunchSwitches
  bool launched() override;
  void enteredBackground() override;
  void willEnterForeground() override;
  void willEnd() override;

 private:
  std::function<engine::Scene*()> createFirstScene_;
};
