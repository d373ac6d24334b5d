#pragma once

#include <functional>
#include <optional>

#include "engine/base/geometry.h"

namespace engine {
class Node;
}

// What the tutorial asks of the screens that it teaches. It includes none of them: they are put here in
// Classes/scene/connect_screens.cpp.
struct TutorialHooks {
  // The welcome has ended over this layer of the running scene. If that is the main screen, its map glides
  // down to the first level, and then the friends' heads appear.
  std::function<void(engine::Node& sceneLayer)> afterWelcome = [](engine::Node&) {};
  // The square that a cell of the board takes in this play layer: 90 points times the board's scale, around
  // BaseGameLayer::convertTileToLayerPos().
  std::function<std::optional<engine::Rect>(engine::Node& playLayer, engine::Vec2 cell)> cellSquare =
      [](engine::Node&, engine::Vec2) { return std::nullopt; };
};

inline TutorialHooks& tutorialHooks() {
  static TutorialHooks hooks;
  return hooks;
}
