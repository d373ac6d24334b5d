/*
 * Offers a guest a social login from a dialog. A successful login clears the queued windows,
 * closes the dialog and hands over to LoadDataScene; a failed one leaves the dialog open for
 * another try. Callers ask isPromptDue() and record the showing with notePrompted().
 */
#include "Classes/scene/entry/bind_wx_layer.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "source/pelora/core/sys_config.h"

bool BindWxLayer::init() {
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/hd_bdwz");
  ui.onClick("close", [this] { closeLayer(); });
  ui.onClick("btn_go", [this] {
    Logic::getInstance()->nt_wxlogin([close = whileOpen([this] { closeLayer(); })](int result) {
      if (result != 0) return;
      PopWindowManager::getInstance()->clearWindows();
      close();
      LoadDataScene::followSocialLogin(result);
    });
  });
  return true;
}

BindWxLayer::~BindWxLayer() { Logic::getInstance()->nt_wxlogin_callback_cancel(); }

// Every condition must hold: not bound yet, binding switched on, no earlier prompt noted, and
// neither store's mark in the package name.
bool BindWxLayer::isPromptDue() {
  const Logic& logic = *Logic::getInstance();
  const std::string package = pelora::SysConfig::getInstance()->getPackageName();
  return !logic.isBindedWx() && logic.is_bindwx() &&
         QMUserDefault::getInstance()->getIntegerForKey("bindwx_tip") == 0 &&
         package.find(".nearme.gamecenter") == package.npos && package.find(".vivo") == package.npos;
}

void BindWxLayer::notePrompted() {
  QMUserDefault::getInstance()->setIntegerForKey("bindwx_tip", 1);
  QMUserDefault::getInstance()->save();
}
