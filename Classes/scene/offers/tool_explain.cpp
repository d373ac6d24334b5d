/*
 * Loads the page on the boosters, lets its button close it, and skips any of the four panels that
 * the layout lacks.
 */
#include "Classes/scene/offers/tool_explain.h"

#include "engine/base/log.h"

bool ToolExplain::init() {
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/tk_djsm");
  for (const char* name : {"tool1", "tool2", "tool3", "tool4"}) {
    if (engine::Node* tool = ui.tryFind(name))
      Ui(tool).onClick("Image_10", [] { engine::log(" -----  play video clicked"); });
  }
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  return true;
}
