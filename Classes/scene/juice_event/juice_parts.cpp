/*
 * Fills the countdown and the medal bar from Logic's event data and the config, and builds the
 * overlays, reward flights and the way back to ActionScene. Nothing is kept between calls, so a
 * screen has to call again when the time or the medals change.
 */
#include "Classes/scene/juice_event/juice_parts.h"

#include "Classes/config/config_event.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/time_left.h"
#include "Classes/scene/juice_event/action_scene.h"
#include "engine/draw/color_layer.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "framework/views/touch_swallow_layer.h"
#include "logic/logic.h"

using namespace engine;

namespace juice_event {

void showCountdown(const Ui& ui) {
  const int left = Logic::getInstance()->actionInfo.getTime();
  if (left < 0) return;
  const auto [days, hours, minutes, seconds] = TimeLeft(left);
  const std::pair<const char*, int> labels[] = {
      {"num1", days}, {"num_h", hours}, {"num_m", minutes}, {"num_s", seconds}};
  const Ui frame = ui.part("time_frame");
  for (const auto& [name, value] : labels) frame.setText(name, fillText("%02d", {value}));
}

std::string medalPicture(int level) { return fillText("ui/hdgq/xz%d.png", {level}); }

MedalProgress showMedalBar(const Ui& ui) {
  const Logic& logic = *Logic::getInstance();
  const std::vector<int>& needed = ConfigEvent::getInstance()->medalNum;
  // At level 5 the bar stays on the stretch from 4 to 5, so the right picture goes no further than
  // xz5.
  const int level = std::min(logic.getMedalLevel(), kMedalLevels - 1);
  MedalProgress progress{.medals = logic.activityMedal.info.getMedal()};
  // With 10 and 30 needed and 16 medals at level 1, the bar runs from 10 to 30 and reads 6/20, or
  // 30 percent. A list too short for the level leaves the stretch at 0 to 1.
  if (level < std::ssize(needed)) {
    progress.from = level > 0 ? needed[static_cast<size_t>(level - 1)] : 0;
    // At least one above from: a flat or falling list would otherwise give a span of 0 or less, by
    // which the percentage below is divided.
    progress.to = std::max(needed[static_cast<size_t>(level)], progress.from + 1);
  }
  ui.setPicture("xz_left", medalPicture(level));
  ui.setPicture("xz_right", medalPicture(level + 1));
  ui.setText("jdt_frame/num", fillText("%d/%d", {progress.done(), progress.span()}));
  ui.find<LoadingBar>("jdt_frame/bra")
      ->setPercent(static_cast<float>(progress.done()) * 100 / static_cast<float>(progress.span()));
  return progress;
}

Ui addOverlay(Node& parent, int z, int darkness, const std::string& file) {
  Node* overlay = TouchSwallowLayer::create();
  overlay->addChild(ColorLayer::create({0, 0, 0, static_cast<uint8_t>(darkness)}));
  Ui::load(file, overlay);
  parent.addChild(overlay, z);
  return Ui(overlay);
}

void flyReward(EvtLayer& layer, int id, int count, Vec2 from) {
  layer.get_anim(id, count, from,
                 id == Item::diamond || id == Item::fruit ? FlightTo::counter : FlightTo::bag, 0, 0, false,
                 1);
}

void returnToEvent(Node& dialog) {
  Logic::getInstance()->pageLoading(true);
  // The change of scene is left to the scheduler, as it takes away the scene that holds the
  // dialog. The callback captures nothing of either.
  dialog.scheduleOnce("ranklayer", 0, [] {
    Logic::getInstance()->pageLoading(false);
    SceneManager::getInstance()->replaceScene(ActionScene::createScene(), kSceneJuiceEvent);
  });
}

}  // namespace juice_event
