#pragma once

#include <string>
#include <vector>

class BaseLevelInfo;
class TaskTarget;
namespace engine {
class Scene;
}

namespace host {

// The first level, of the game or of its activities, that has this map: "main_12". Null when none has.
const BaseLevelInfo* levelOfMap(const std::string& name);

// Runs a level over the running scene, as its map would, but without a start dialog and without taking a
// life.
engine::Scene* openLevel(const BaseLevelInfo& level, const std::vector<int>& boosters,
                         const TaskTarget* target);

// A first scene in place of the title: it loads the player's data and opens the level of a map, and opens it
// again whenever the level is left for it. Null, and an error in the log, for a name that is no level's map.
engine::Scene* createDirectLevel(const std::string& map, bool autoplay);

}  // namespace host
