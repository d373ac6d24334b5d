/*
 * Answers Logic's questions about device, channel and package, passes sound and loading switches
 * on to the screens, and measures the launch time. Channel and package are looked up at each call,
 * while getBangHeight() keeps its first result.
 */
#include "logic/logic.h"
#include "logic/packages.h"

#include "engine/base/clock.h"
#include "engine/files/property_list.h"
#include "engine/stage/node.h"
#include "framework/names/login_kinds.h"
#include "logic/pay_orders.h"
#include "logic/screen_hooks.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/update.h"

Logic::Logic() : payOrders(std::make_unique<PayOrders>()) { s_isInit = true; }
// The dispatcher must not be left with a pointer to a destroyed Logic.
Logic::~Logic() { MessageDispatcher::getInstance()->removeDelegator(this); }

float Logic::getBangHeight() {
  // A negative value means not looked up yet; 0 is a result and is kept as well.
  if (bangHeight_ < 0) bangHeight_ = pelora::SysConfig::getInstance()->getModel() == "iPhone X" ? 40 : 0;
  return bangHeight_;
}

float Logic::getBangHeight2() { return getBangHeight() > 0 ? 30 : 0; }

int Logic::defaultSocialType() {
  if (isEn()) return LoginKind::english;
  const std::string channel = pelora::SysConfig::getInstance()->getChannel();
  if (channel == "Downjoy") return LoginKind::downjoy;
  if (channel == "aligame") return LoginKind::aliGames;
  if (channel == "vivo") return LoginKind::vivo;
  return LoginKind::weChat;
}

void Logic::setMusicOnOff(int mode) {
  player.setswmusic(mode);
  screenHooks().audio_bg_enable(mode);
}

void Logic::setMusicEffectOnOff(int mode) {
  player.setsweffect(mode);
  // Effects are on for mode 1 alone, whereas setMusicOnOff() passes its mode on unchanged.
  screenHooks().audio_sound_enable(mode == 1);
}

int Logic::isSpecialPck() {
  if (isEn()) return 0;
  // If both names fit, the first one decides and the result is 1.
  return packageHas("nearme.gamecenter") ? 1 : packageHas("vivo") ? 2 : 0;
}

int Logic::reclaunchtime(int mode) {
  const int64_t now = engine::wallSeconds();
  if (mode == 0) {
    launchtimestart = now;
    return 0;
  }
  // Relies on an earlier call with mode 0, which sets the start: from 1000 to 1012 gives 12
  // seconds.
  launchtime = static_cast<int>(now - launchtimestart);
  return launchtime;
}

bool Logic::isreclaunchtime() const { return getfunctime("reclaunchtime") > 0; }

void Logic::setreclaunchtime() {
  setfunctime("reclaunchtime", 1);
  savefunctime();
}

pelora::AppUpdateInfo Logic::getUpdateInfo() { return pelora::Update::getUpdateInfo(); }

engine::ValueMap Logic::getMapSize() { return engine::readPropertyList("debug.cfg"); }

void Logic::pageLoading(bool show) { screenHooks().pageLoading(show); }
