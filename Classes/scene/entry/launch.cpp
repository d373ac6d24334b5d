/*
 * Runs straight through at a launch; a stored "register_times" of 0 means that none is kept yet,
 * so later launches leave the first time as it is.
 */
#include "Classes/scene/entry/launch.h"

#include "engine/base/clock.h"
#include "engine/widgets/button.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"

void noteLaunch() {
  Logic::getInstance()->up_click("title_login", "launch");
  Logic::reclaunchtime(0);
  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (settings.getIntegerForKey("register_times") == 0)
    settings.setIntegerForKey("register_times", static_cast<int>(engine::wallSeconds()));
  settings.save();
  engine::Button::setChildrenGrow(true);
}
