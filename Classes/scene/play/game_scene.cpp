/*
 * Builds the scenes in which levels run, finds the play layer in them again, and leads back out
 * when a level is left. A scene gets its play layer at once, or behind a loading page from a
 * timer. If the layer can't be created, the scene stays without one and a timer of its own calls
 * leaveLevelScene.
 */
#include "Classes/scene/play/game_scene.h"

#include "Classes/game/game_manage.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/load_bridge_layer.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/play/base_game_layer.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

constexpr char kBuildTimer[] = "delay_gamescene";

void addPlayLayer(engine::Scene& scene, const BaseLevelInfo* level, const std::vector<int>& toolIds,
                  const TaskTarget* target) {
  if (BaseGameLayer* layer = BaseGameLayer::create(level, toolIds, target))
    return scene.addChild(layer, 0, ChildTag::playLayer);
  scene.scheduleOnce("no_level", 0, [] {  // by then it is the scene that runs
    leaveLevelScene();
    EvtLayer::showtip("level_broken");
  });
}

engine::Scene* createBehindBridge(const BaseLevelInfo* level, std::vector<int> toolIds,
                                  const TaskTarget* target, float seconds) {
  engine::Scene* scene = engine::Scene::create();
  scene->addChild(LoadBridgeLayer::create(LoadBridgeLayer::kNewPictures), 1);
  // The layer is built only after the delay, when the caller's target may be gone, so the timer
  // keeps a copy. The level is kept as a pointer and has to outlive the wait.
  const std::optional<TaskTarget> copy = target ? std::optional(*target) : std::nullopt;
  scene->scheduleOnce(kBuildTimer, seconds, [scene, level, toolIds = std::move(toolIds), copy] {
    addPlayLayer(*scene, level, toolIds, copy ? &*copy : nullptr);
  });
  return scene;
}

}  // namespace

engine::Scene* GameScene::createScene(const BaseLevelInfo* level, bool withBridge, const TaskTarget* target) {
  if (withBridge) return createBehindBridge(level, {}, target, 1);
  engine::Scene* scene = engine::Scene::create();
  addPlayLayer(*scene, level, {}, target);
  return scene;
}

engine::Scene* GameScene::createScene(const BaseLevelInfo* level, const TaskTarget* target) {
  return createScene(level, true, target);
}

engine::Scene* GameScene::createScene(const BaseLevelInfo* level, std::vector<int> toolIds,
                                      const TaskTarget* target) {
  return createBehindBridge(level, std::move(toolIds), target, 0.2f);
}

BaseGameLayer* GameScene::playLayer() {
  const engine::Scene* scene = SceneManager::getInstance()->getSceneByTag(kSceneLevel);
  if (!scene) scene = SceneManager::getInstance()->getRunningScene();  // a team's level has no tag
  return scene ? dynamic_cast<BaseGameLayer*>(scene->childByTag(ChildTag::playLayer)) : nullptr;
}

void promoteOnMap(int level) {
  engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  if (!scene) return;
  const auto promote = [scene, level] {
    Logic& logic = *Logic::getInstance();
    // The ad comes first and doesn't depend on open dialogs; the gift windows do. The dialog check
    // is made here, after the wait, so it also sees a dialog that opened in the meantime.
    if (logic.isAd(AdPosition::chooseLevel, level, 0))
      logic.showAd(AdPosition::chooseLevel, std::to_string(level), true);
    if (holdsRealDialog(*scene)) return;
    for (const int kind : {GiftKind::pack, GiftKind::item})
      PWManager::getInstance()->show(kind, GiftPosition::leftLevel, level, false);
  };
  scene->run(engine::sequence({engine::wait(0.3f), engine::call(promote)}));
}

void leaveLevelScene() {
  SceneManager& scenes = *SceneManager::getInstance();
  const auto changeTo = [&scenes](const RouterScreens::MakeScene& make, SceneTag tag) {
    // Covers both a maker that was never set and one that returns null: either way the level's
    // scene is popped instead.
    if (engine::Scene* scene = make ? make() : nullptr) return scenes.replaceScene(scene, tag);
    scenes.popScene();  // anything is better than to stay on a frozen board
  };
  switch (Logic::getInstance()->getSceneJion()) {
    case SCENE_JION_JUICE_EVENT:
      return changeTo(routerScreens().juiceEventScene, kSceneJuiceEvent);
    case SCENE_JION_SIDE_LINE:
      return changeTo(routerScreens().sideLineScene, kSceneFuXian);
    case SCENE_JION_ACTIVITY:
      return changeTo(routerScreens().activityScene, kSceneActivity);
    default:
      return scenes.popScene();
  }
}

std::optional<engine::Rect> cellSquare(engine::Node& playLayer, engine::Vec2 cell) {
  const auto* level = dynamic_cast<BaseGameLayer*>(&playLayer);
  if (!level) return std::nullopt;
  const float side = 90 * level->board().scale();
  // A cell is 90 units wide before the board's scale. At a scale of 0.5 the side is 45, and cell
  // {2, 3} has its corner {90, 135} away from the board's origin.
  const engine::Vec2 corner = level->board().convertToLayerPos({}) + cell * side;
  return engine::Rect{corner.x, corner.y, side, side};
}
