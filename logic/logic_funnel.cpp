#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/qm_user_default.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"
#include "logic/packages.h"

namespace {

// clang-format off
constexpr const char* kSteps[] = {
    "", "launch", "update_start", "update_end", "title_load_start", "title_load_end",
    "login", "login_success", "loading_start", "loading_end", "home",
    "start_lv1", "enter_lv1", "complete_lv1", "end_lv1", "end_select_lv1",
    "7day_popout", "7day_select",
    "start_lv2", "enter_lv2", "complete_lv2", "end_lv2", "end_select_lv2",
    "start_lv3", "enter_lv3", "complete_lv3", "end_lv3", "end_select_lv3",
    "sign_popout", "sign_select",
    "start_lv4", "enter_lv4", "complete_lv4", "end_lv4", "end_select_lv4",
    "infinitelives_popout", "infinitelives_select",
    "start_lv5", "enter_lv5", "complete_lv5", "end_lv5", "end_select_lv5"};
// clang-format on
constexpr const char* kValues[] = {"", "guest", "wechat", "next", "close", "receive"};

const char* nameOf(const auto& names, int number) {
  return names[static_cast<unsigned>(number) % std::size(names)];
}

// These come whenever they are due, so they have an order of their own.
bool isOfSignIn(int step) {
  return step == FunnelStep::weekPopup || step == FunnelStep::weekAnswer || step == FunnelStep::signPopup ||
         step == FunnelStep::signAnswer;
}

}  // namespace

// One sales channel wants it. A step counts once, and only when it is further than all before it; the second
// launch ends the first run.
void Logic::eventTest(int step, int value) {
  engine::log(engine::fillText("Logic::eventTest -------------  keyId = %d ", {step}));
  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (!isPackageOf(kGameCenter) || !settings.getBoolForKey("eventEnable", true)) return;
  if (step <= FunnelStep::launch && settings.getIntegerForKey("eventTest") >= FunnelStep::launch) {
    settings.setBoolForKey("eventEnable", false);
    settings.save();
    return;
  }
  const char* furthest = isOfSignIn(step) ? "eventTest_reward" : "eventTest";
  if (settings.getIntegerForKey(furthest) >= step) return;
  settings.setIntegerForKey(furthest, step);
  settings.save();
  engine::log(engine::fillText("Logic::eventTest -------------   keyId = %d  , eventId = %s   ,value = %s ",
                               {step, nameOf(kSteps, step), nameOf(kValues, value)}));
}
