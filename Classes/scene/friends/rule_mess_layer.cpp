/*
 * Loads the rules page, swaps its text for the invitation kind and closes on its button.
 */
#include "Classes/scene/friends/rule_mess_layer.h"

bool RuleMessLayer::init(int kind) {
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/yqhy_gzsm");
  if (kind == kInvitations) {
    ui.show("txt_1");
    ui.hide("txt2_1");
  }
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  return true;
}
