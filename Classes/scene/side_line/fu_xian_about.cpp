/*
 * Shows one of two help texts from a shared layout, chosen by the type that openOn() passes on.
 */
#include "Classes/scene/side_line/fu_xian_about.h"

#include "logic/logic.h"

bool FuXianAbout::init(AboutType type) {
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/fx_gzsm");
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  ui.show("txt", type == AboutType::map);
  ui.show("txt2", type == AboutType::rank);
  return true;
}

void FuXianAbout::openOn(engine::Node& screen, AboutType type) {
  constexpr int kTag = 5;
  // The tag marks the open dialog, so a second tap neither stacks another nor is reported.
  if (screen.childByTag(kTag)) return;
  Logic::getInstance()->up_click("tap_extra", type == AboutType::map ? "help" : "rankhelp");
  screen.addChild(create(type), 222, kTag);
}
