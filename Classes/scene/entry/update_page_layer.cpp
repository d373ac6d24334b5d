/*
 * Fills the dialog from Logic's update info and hides "btn_guanbi" when the flag is 1; "btn_go"
 * reads the info afresh at the tap, opens its address and then clears the pop-up windows.
 */
#include "Classes/scene/entry/update_page_layer.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/update.h"

bool UpdatePageLayer::init() {
  constexpr int kForced = 1;
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/hd_bbgx");
  const pelora::AppUpdateInfo update = Logic::getUpdateInfo();
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  ui.show("btn_guanbi", update.flag != kForced);
  ui.setText("txt_pic_0", update.tips);
  ui.onClick("btn_go", [] {
    pelora::CoreManager::openInnerUrl(Logic::getUpdateInfo().downurl);
    PopWindowManager::getInstance()->clearWindows();
  });
  return true;
}
