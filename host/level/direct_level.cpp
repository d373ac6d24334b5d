/*
 * Opens a level straight from the name of its map. The name is looked up among the levels and
 * activities, Logic is told which level is current where the kind of level needs it, and the
 * level's scene is pushed over the running one. The direct scene does this in its enter callback,
 * so it stays below as the place to which a level returns.
 */
#include "host/level/direct_level.h"

#include <filesystem>
#include <map>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_event.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/scene/play/game_scene.h"
#include "engine/base/log.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "host/level/autoplay.h"
#include "logic/logic.h"

namespace host {
namespace {

// Keyed by file name without folder and extension. The first level with a map keeps it, since
// emplace() does not overwrite. The pointers lead to objects that the config tables own, so they
// outlast this map.
std::map<std::string, const BaseLevelInfo*> levelsByMap() {
  std::map<std::string, const BaseLevelInfo*> found;
  for (const auto* levels :
       {&AllLevelInfo::getInstance()->levels(), &AllActivityInfo::getInstance()->levels()})
    for (const auto& level : *levels)
      for (const std::string& file : level->mapPathVec)
        found.emplace(std::filesystem::path(file).stem(), level.get());
  return found;
}

// The place of the level's id among the five lists, counted from 1: an id in the third list gives
// 3. An id in none of them gives 1.
int juiceStageOf(const BaseLevelInfo& level) {
  const ConfigEvent& event = *ConfigEvent::getInstance();
  int stage = 1;
  for (const auto& ids :
       {event.getLvMaps1(), event.getLvMaps2(), event.getLvMaps3(), event.getLvMaps4(), event.getLvMaps5()}) {
    if (std::ranges::count(ids, level.getId()) > 0) return stage;
    ++stage;
  }
  return 1;
}

}  // namespace

engine::Scene* openLevel(const BaseLevelInfo& level, const std::vector<int>& boosters,
                         const TaskTarget* target) {
  Logic& logic = *Logic::getInstance();
  // Levels of other kinds than this and the juice event leave Logic's current level as it is.
  if (level.getClassify() == LevelClassify::sideLine) {
    logic.setCurrentLevel(ConfigFuXian::getInstance()->getLvNumByID(level.getId()));
    logic.setFxLevelInner(ConfigFuXian::getInstance()->getLvInnerNumByID(level.getId()));
  }
  if (level.getClassify() == LevelClassify::juiceEvent) logic.setCurrentLevel(juiceStageOf(level));
  engine::Scene* scene = GameScene::createScene(&level, boosters, target);
  SceneManager::getInstance()->pushScene(scene, kSceneLevel);
  return scene;
}

const BaseLevelInfo* levelOfMap(const std::string& name) {
  const auto levels = levelsByMap();
  const auto found = levels.find(name);
  return found == levels.end() ? nullptr : found->second;
}

engine::Scene* createDirectLevel(const std::string& map, bool autoplay) {
  if (!levelOfMap(map)) {
    std::string message = "there is no map \"" + map + "\". The levels have these:";
    for (const auto& [name, level] : levelsByMap()) message += ' ' + name;
    engine::log(engine::LogLevel::error, "level", message);
    return nullptr;
  }
  Logic::getInstance()->init();
  engine::Scene* scene = engine::Scene::create();
  // Runs after this function has returned, hence the copies. The name was checked above, so the
  // lookup finds a level.
  scene->setEnterCallback([map, autoplay] {
    engine::Scene* level = openLevel(*levelOfMap(map), {}, nullptr);
    // The timer belongs to the level's scene, so each newly opened level needs its own.
    if (autoplay) addAutoplay(*level);
  });
  return scene;
}

}  // namespace host
