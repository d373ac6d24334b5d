/*
 * Loads the panel into the parent and wires its buttons: one removes the panel's root, the other
 * calls Logic::wxopen.
 */
#include "Classes/scene/common/official_account_panel.h"

#include "Classes/scene/common/ui.h"
#include "logic/logic.h"

void showOfficialAccountPanel(engine::Node& parent) {
  const Ui panel = Ui::load("ui/tk_ts", &parent);
  panel.onClick("btn_quxiao", [panel] { panel.root()->removeFromParent(); });
  panel.onClick("but_dkwx", &Logic::wxopen);  // the panel stays
}
