/*
 * Lists the medal levels with the medals each one needs, greys out by picture those not yet
 * earned, and adds the progress bar.
 */
#include "Classes/scene/juice_event/action_medal.h"

#include "Classes/config/config_event.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "logic/logic.h"

using engine::fillText;

bool ActionMedal::init() {
  if (!BaseDialog::init()) return false;
  Logic& logic = *Logic::getInstance();
  const Ui ui = loadContent("ui/hd_wdxz");
  int level = 0;
  for (const int needed : ConfigEvent::getInstance()->medalNum) {
    // Levels count from 1, and config entries beyond those the screen has room for are ignored.
    if (++level > juice_event::kMedalLevels) break;
    const std::string medal = fillText("xz%d", {level});
    const char* key = level == 1 && logic.isEn() ? "activity_mdeal_1" : "activity_mdeal";
    ui.part(medal).setText("txt_1", fillText(getzhstr(key), {needed}));
    // Earned levels keep the picture from the layout.
    if (level > logic.getMedalLevel()) ui.setPicture(medal, fillText("ui/hdgq/xz%d_0.png", {level}));
  }
  juice_event::showMedalBar(ui);
  ui.onClick("btn_go", [this] { closeLayer(); });
  return true;
}
