#include <algorithm>
#include <memory>

#include "Classes/config/config_manage.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_tree.h"
#include "engine/stage/node.h"
#include "framework/pricing_matrix.h"
#include "framework/qm_user_default.h"
#include "logic/config_revive.h"
#include "logic/logic.h"
#include "logic/own_records.h"
#include "logic/packages.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/ticker.h"
#include "net/proto_base.h"
#include "source/pelora/core/dates.h"
#include "source/pelora/core/sdk_settings.h"

namespace {

void takeLimits(Logic& logic) {
  const ConfigParam& param = *ConfigParam::getInstance();
  logic.setEnegyMax(param.getEnegyMax());
  logic.setEnegyCost(param.getEnegyCost());
  logic.setEnegyResetDt(param.getEnegyTime());
  if (logic.getEnegyMax() <= 0) {
    logic.setEnegyMax(25);
    logic.setEnegyResetDt(300);
  }
  logic.setRainAcc(param.getRainAcc());
  logic.setLvLimit(std::min(param.getLvLimit(), ConfigTree::getInstance()->getMaxLv()));
}

// All other clocks stand at their start already.
void startClocks(Logic& logic) {
  const auto now = static_cast<uint64_t>(Logic::deviceUptime());
  logic.setStartDt(now);
  logic.setPreDt(now);
  logic.setCurrDt(now);

  const ConfigParam& param = *ConfigParam::getInstance();
  logic.setEnegyDtMax(static_cast<unsigned>(logic.getEnegyResetDt()));
  logic.setcloudDtMax(static_cast<unsigned>(param.getCloudinterval()));
  logic.setcloudDt(param.getCloudinterval());
  logic.setrainDtMax(static_cast<unsigned>(param.getRaininterval()));
  logic.setlightaccDt(static_cast<unsigned>(param.getLightadd()));
}

// What the last session knew of the server's events does not hold for the next one.
void startSession(Logic& logic) {
  logic.setLastActivityRankTime(0);
  logic.setNewVersion(true);
  logic.setGrabGet(false);
  keepWaitingLives(logic);
  logic.setHd_GetData(false);
  logic.setTellphone(false);
}

void loadSkins(Logic& logic) {
  logic.skinInfo.init();
  logic.hySkinInfo.init();
  logic.loadSkinInfo();
  logic.skinInfo.unlockByLevel(logic.player.getToplv());
  screenHooks().initSkins();
}

// The clocks go on where the last run left them, and the player gets what grew in between.
void restoreClocks(Logic& logic) {
  const TimeRec& rec = logic.timeRec;
  if (logic.timeLoaded) {
    logic.setEnegyDt(static_cast<unsigned>(rec.gettm_enegy()));
    logic.setZdEnegyDt(static_cast<unsigned>(rec.gettm_zdenegy()));
    logic.setPlayDt(rec.gettm_allplay());
    logic.setbranchDt(static_cast<unsigned>(rec.gettm_branch()));
    logic.setcloudSt(static_cast<int>(rec.getst_cloud()));
    logic.setXgday(static_cast<int>(rec.gettm_xgday()));
    logic.setXgsec(static_cast<int>(rec.gettm_xgsec()));
    logic.setXgcount(static_cast<int>(rec.getxgcount()));
    logic.genoffline(rec.gettm_pre());
  } else {
    logic.setXgday(pelora::getDayOfYear());
    logic.setXgsec(pelora::getSecondsOfDay());
    logic.setXgcount(0);
  }
  // The device was started anew meanwhile: all of its uptime counts, with the first tick.
  if (logic.getStartDt() / 1000 < rec.gettm_start()) logic.setPreDt(0);

  int pigeonWait = 0, gifts = 0, mostGifts = 0;
  logic.getXgSt(pigeonWait, gifts, mostGifts);  // no longer than usual, counted from now
  logic.player.addEnegy(0);
  logic.setUnlimittime(rec.gettm_unlimitenegy());
  logic.setShopresettime(static_cast<int64_t>(rec.gettm_shopreset()));

  // Whatever saves the player next, saves what grew with it: the same hours must not count again.
  if (!logic.timeLoaded) return;
  logic.saveplayer();
  logic.savetime();
}

// What the settings count for one day, most of it videos for a reward (mian fei zeng song).
void countDay(Logic& logic) {
  constexpr const char* kTexts[] = {"s_activity_fail_mfzs", "s_level_fail_mfzs"};
  constexpr const char* kNumbers[] = {
      "bindwx_tip",      "VEDIOCOUNTS",    "rotary_mfzs",        "level_fail_mfzs", "add_fruit_mfzs",
      "add_energy_mfzs", "activity_mfzs",  "activity_fail_mfzs", "double_mfzs",     "home_mfzs",
      "level_win_mfzs",  "game_fail_mfzs", "sign_mfzs",          "add_vice_mfzs",   "dj_mfzs"};
  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (const std::string today = pelora::getTodayString(); settings.getStringForKey("DATETIME") != today) {
    for (const char* key : kTexts) settings.setStringForKey(key, "");
    for (const char* key : kNumbers) settings.setIntegerForKey(key, 0);
    settings.setStringForKey("DATETIME", today);
    settings.save();
    ConfigRevive::getInstance()->startDay();
  }
  logic.videoCount = settings.getIntegerForKey("VEDIOCOUNTS");
}

}  // namespace

bool Logic::init() {
  if (timerNode) {
    startSession(*this);
    screenHooks().initPopupWindows();
    countDay(*this);
    scheduleFirstRequests();
    return true;
  }

  ConfigManage::getInstance();
  takeLimits(*this);
  setTouch(true);
  startClocks(*this);
  startSession(*this);
  friendsSts.init(static_cast<int64_t>(getStartDt() / 1000));

  player.setEnegy(getEnegyMax());  // for who has no save file yet
  loaddata();
  ConfigRevive::getInstance()->init();
  screenHooks().initPopupWindows();
  loadSkins(*this);
  setOldName(player.getName());
  player.setTreelength(gentreeheight());
  player.setStar(genstarnumb(0));
  restoreClocks(*this);
  screenHooks().audio_bg_enable(player.getswmusic());
  screenHooks().audio_sound_enable(player.getsweffect() == 1);

  ProtoBase::init();
  sendAs(player);
  nt_buttoncontrol();
  timerNode = engine::Node::create();
  timerNode->resume();  // it never comes on stage, where nodes get going by themselves
  ticker_ = std::make_shared<Ticker>([this] { countSecond(); });
  if (mIsAli == 0 && packageHas(pelora::sdkSettings().aliPackage)) mIsAli = 1;
  scheduleTimers();
  delay_notify_bonus();
  MessageDispatcher::getInstance()->addDelegator(this);
  resume();
  countDay(*this);

  if (b_googlePlay && packageHas("huawei")) {
    constexpr int kPricesOfThatStore = 35;
    b_googlePlay = false;
    PricingMatrix::getInstance()->setTargetIndex(kPricesOfThatStore);
  }
  return true;
}
