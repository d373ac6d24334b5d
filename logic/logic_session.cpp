#include "engine/stage/node.h"
#include "logic/logic.h"
#include "net/requests/account_requests.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"

void Logic::login() {
  timerNode->scheduleOnce("login", 0.01f, [] { Login().send(false); });
  timerNode->schedule("loginretry", engine::TimerPlan::every(60), [this](float) {
    if (!getIsLogin() || player.getSessionkey().empty()) Login().send(false);
  });
}

void Logic::stop_trylogin() {
  timerNode->unschedule("login");
  timerNode->unschedule("loginretry");
  setIsLogin(false);
}

bool Logic::isSetBindWx() const {
  constexpr int kAliGames = 5;
  return pelora::SysConfig::getInstance()->getPackageName() == pelora::sdkSettings().huaweiPackage ||
         defaultSocialType() == kAliGames || isBindedWx();
}

int Logic::getNetState() { return pelora::SysConfig::getInstance()->getNetState(); }
