/*
 * Runs the pause between two stages of one map. init() notes the map and the stage just won, shows
 * the bar at that stage's percent and starts a timer. On each tick fillBar() raises the bar until
 * it reaches the next stage's percent, then arms a single call of nextLevelFunc(), which builds
 * the next scene and carries the score over.
 */
#include "Classes/scene/side_line/fu_xian_next_map.h"

#include "Classes/config/level_info.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/side_line/side_progress.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

bool FuXianNextMap::init(BaseGameLayer* level) {
  if (!BaseDialog::init()) return false;
  const int stage = Logic::getInstance()->getFxLevelInner();
  won_ = level;
  map_ = Logic::getInstance()->getCurrentLevel();
  // Capped at the map's last stage, so a win there gives the same number again instead of one
  // beyond it.
  nextStage_ = std::min(stage + 1, kStagesOfASideMap);
  percent_ = percentAtStage(stage);

  ui_ = loadContent("ui/fx_ggts");
  ui_.root()->setName("bg");
  if (const BaseLevelInfo* next = side_line::levelOf(map_, nextStage_)) {
    Node* picture = ui_.find("ImageTitle");
    Node* host = createModeHost(next->getLevelModeType(), 10);
    host->setPosition(picture->position());
    picture->setVisible(false);
    ui_.find("page")->addChild(host, picture->z());
  }
  ui_.setText("df_di/df_sz", level->getScore());
  showStageProgress(ui_, percent_);
  showStageMarks(ui_, map_, stage);
  clearStageMark(ui_, stage);
  schedule("fill", {.interval = 0.01f, .delay = 0.41f}, [this](float) { fillBar(); });
  return true;
}

void FuXianNextMap::fillBar() {
  // The step is one percent a tick, cut off at the target, so the comparison below is sure to be
  // met.
  showStageProgress(ui_, percent_ = std::min(percent_ + 1, percentAtStage(nextStage_)));
  if (percent_ < percentAtStage(nextStage_)) return;
  unschedule("fill");
  showStageMarks(ui_, map_, nextStage_);
  scheduleOnce("next", 0.8f, [this] { nextLevelFunc(); });
}

void FuXianNextMap::nextLevelFunc() {
  const BaseLevelInfo* next = side_line::levelOf(map_, nextStage_);
  // Without a level to go to, the won level itself leads back.
  if (!next) return won_->backToMain();
  Logic::getInstance()->setFxLevelInner(nextStage_);
  engine::Scene* scene = GameScene::createScene(next, false, nullptr);
  if (auto* level = dynamic_cast<BaseGameLayer*>(scene->childByTag(ChildTag::playLayer)))
    level->setScore(won_->getScore());
  SceneManager::getInstance()->replaceScene(scene, kSceneLevel);
}
