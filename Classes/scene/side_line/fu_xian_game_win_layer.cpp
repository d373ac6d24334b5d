/*
 * Closes a won side-line map: it records the win, shows the score beside the ranking, and leads
 * back to the side line's map. The medal ceremony can start from the timer in init() or from
 * leave(), whichever comes first. A stored setting keeps the two from showing it twice.
 */
#include "Classes/scene/side_line/fu_xian_game_win_layer.h"

#include "Classes/config/level_info.h"
#include "Classes/scene/common/medal_ceremony.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/side_line/fu_xian_lv_rank_layer.h"
#include "Classes/scene/side_line/fu_xian_scene.h"
#include "Classes/scene/side_line/side_progress.h"
#include "engine/files/key_value_store.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/scene.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/names/share_kinds.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

using engine::fillText;

FuXianGameWinLayer* FuXianGameWinLayer::create(BaseGameLayer* level) {
  return engine::createWith<FuXianGameWinLayer>(level);
}

FuXianGameWinLayer::FuXianGameWinLayer() = default;
FuXianGameWinLayer::~FuXianGameWinLayer() = default;

bool FuXianGameWinLayer::init(BaseGameLayer* level) {
  if (!BaseDialog::init()) return false;
  // The division gives the right map only for its last stage: with three stages to a map, level 12
  // gives 4, but 11 would give 3.
  map_ = level->getLevelInfo().getNum() / kStagesOfASideMap;
  // The win is recorded before the layout is loaded, so it doesn't depend on which way the player
  // leaves.
  side_line::passMap(map_);

  ui_ = loadContent("ui/fx_js");
  showLevelTitle(ui_, map_);
  showStageProgress(ui_, 100);
  showStageMarks(ui_, map_, kStagesOfASideMap);
  ui_.setText("df_di_0/df_sz", level->getScore());
  ui_.onClick("btn_guanbi", [this] { leave(false); });
  ui_.onClick("btn_xy", [this] { leave(true); });
  ui_.onClick("btn_xyg", [this] {
    logic().nt_wxshare("fuxian_xuanyao", ShareKind::sideLineBoast, whileOpen([this] { leave(true); }), false);
  });
  pulse(ui_.find("btn_xy"));
  pulse(ui_.find("btn_xyg"));
  // Without sharing, the remaining button takes the middle.
  if (!logic().is_share()) {
    ui_.hide("btn_xyg");
    ui_.find("btn_xy")->setX(0);
  }

  // If the last stage isn't found there is no picture to put in, and the dock is made with null,
  // which it allows.
  const BaseLevelInfo* last = side_line::levelOf(map_, kStagesOfASideMap);
  Node* host = last ? createModeHost(last->getLevelModeType(), 10) : nullptr;
  ranks_ = FuXianLvRankLayer::dockAt(ui_, host, map_, level->getScore(), 320);

  scheduleOnce("delayprogress", 1, [this] { clearStageMark(ui_, kStagesOfASideMap); });
  // Comes 0.2 seconds after the stage mark is cleared. The ceremony is added before the
  // advertisement is asked for.
  scheduleOnce("show_fxxz", 1.2f, [this] {
    showXunZhang();
    if (logic().isAd(AdPosition::sideLevelWon, map_, 0))
      logic().showAd(AdPosition::sideLevelWon, std::to_string(map_), true);
  });
  return true;
}

bool FuXianGameWinLayer::showXunZhang() {
  constexpr int kCeremonyTag = 2134;
  const int medal = side_line::medalWonAt(map_);
  const std::string shown = fillText("ShowXunZhang_%d", {medal});
  if (medal == 0 || engine::settings().boolean(shown)) return false;
  // The setting is written before the ceremony is added, so the next call for this medal returns
  // false. Medal 2, for example, has the key "ShowXunZhang_2" and the animations "hz2_start" and
  // "hz2_loop".
  engine::settings().setBoolean(shown, true);
  engine::settings().save();
  addChild(MedalCeremony::create({.skeleton = "spine/fxhz_export/fxhz",
                                  .entrance = fillText("hz%d_start", {medal}),
                                  .loop = fillText("hz%d_loop", {medal}),
                                  .shareLabel = "fx_xuanyao",
                                  .shareKind = ShareKind::sideLineBoast,
                                  .x = windowCentre().x}),
           10, kCeremonyTag);
  return true;
}

void FuXianGameWinLayer::leave(bool playsOn) {
  // A tap that brings up the ceremony doesn't leave. The next one does, as the setting is there by
  // then.
  if (showXunZhang()) return;
  closeLayer();
  engine::Scene* scene = FuXianScene::createScene();
  // The new scene must already hold its layer under this tag, since the cast is unchecked. The
  // layer is told where to go before the scene is shown.
  static_cast<FuXianScene*>(scene->childByTag(ChildTag::sceneLayer))
      ->moveToNext(logic().getCurrentLevel(), playsOn);
  SceneManager::getInstance()->replaceScene(scene, kSceneFuXian);
}
