#pragma once

#include <optional>
#include <vector>

#include "engine/base/geometry.h"

class BaseGameLayer;
class BaseLevelInfo;
class TaskTarget;
namespace engine {
class Node;
class Scene;
}  // namespace engine

// The scene of a level. Whoever makes one runs it with the tag kSceneLevel. A team's target is copied, and
// may be null. When the level can't be built, the scene says so and leads back to where levels of its kind
// are left to.
class GameScene {
 public:
  // With the bridge, a loading page shows for a second; without, the play layer is there at once.
  static engine::Scene* createScene(const BaseLevelInfo* level, bool withBridge, const TaskTarget* target);
  static engine::Scene* createScene(const BaseLevelInfo* level, const TaskTarget* target);
  // With the boosters chosen before it, as kinds of StartBooster. The page shows for a moment.
  static engine::Scene* createScene(const BaseLevelInfo* level, std::vector<int> toolIds,
                                    const TaskTarget* target);

  static BaseGameLayer* playLayer();  // of the level that runs, also below another scene; or null
};

// What follows when the map shows again after a level, or after its start dialog was closed: an ad, if one is
// due, and the gift windows. They come on the scene that runs now, a moment later.
void promoteOnMap(int level);

// From the scene of a level to the map of its kind, by how Logic says it was entered.
void leaveLevelScene();

// What a cell of the board takes up, for the tutorial. Nothing when the node is no play layer.
std::optional<engine::Rect> cellSquare(engine::Node& playLayer, engine::Vec2 cell);
