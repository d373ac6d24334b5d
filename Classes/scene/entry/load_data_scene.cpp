#include "Classes/scene/entry/load_data_scene.h"

#include "Classes/scene/common/load_bridge_layer.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/skins/skins.h"
#include "engine/files/file_source.h"
#include "engine/stage/scene.h"
#include "framework/call_helper.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"
#include "net/net.h"

namespace {

constexpr const char* kTimeOut = "get_data_error";  // the timer, and the tip
constexpr int kWaitPageTag = 666;

// Without a player's id the server goes by the social account alone, and without both by the device.
void logInAs(const PlatformInfoDate& user, const std::string& playerId) {
  ProtoBase::wxid = user.getUid();
  ProtoBase::wxname = user.getUname();
  ProtoBase::wxhead = user.getUheadimg();
  ProtoBase::id = playerId;
  logic().login();
}

void logInAsDevice() {
  PlatformInfoDate& kept = logic().platformUsers[1];
  kept.setGid(ProtoBase::id);
  kept.setUid(ProtoBase::wxid);
  kept.setUname(ProtoBase::wxname);
  kept.setUheadimg(ProtoBase::wxhead);
  logInAs({}, "");
}

}  // namespace

void LoadDataScene::show(int mode, int z) {
  if (SceneManager::getInstance()->getRunningScene() && !find())
    addToScene(create(mode), z, ChildTag::loadData);
}

void LoadDataScene::followSocialLogin(int result) {
  if (result == 0) show(kSocial, 11);
}

LoadDataScene* LoadDataScene::find() {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  return dynamic_cast<LoadDataScene*>(scene ? scene->childByTag(ChildTag::loadData) : nullptr);
}

bool LoadDataScene::init(int mode) {
  EvtLayer::init();
  setTouchEnabled(true);
  m_mode = mode;
  logic().nt_time();
  logic().setIsNewWx(false);
  logic().eventTest(FunnelStep::loadingStart, mode + 1);
  logic().serverRecord() = {};

  const bool isBinding = mode == kSocial && !logic().isBindedWx();
  if (const std::string user = logic().platformUser().getUid(); isBinding && !user.empty()) {
    logic().nt_getWxidState(user);
  } else {
    login();
  }
  addChild(LoadBridgeLayer::create(LoadBridgeLayer::kNewPictures), 10);
  scheduleOnce("delay_to_main", 0.5f, [this, isBinding] { onShownLongEnough(isBinding); });
  startTimeOut();

  logic().lybGet = {};
  logic().lybPages.clear();
  logic().grabRecord = {};
  logic().grabRecordPages.clear();
  logic().clearHdData();
  return true;
}

void LoadDataScene::initEvt() {
  onEvent(Command::socialAccountState, [this](int state) {
    if (state != -1) login();
  });
  onEvent(Command::login, [this](int) { onLoggedIn(); });
  onEvent(Command::getData, [this](int) { gotoMainSoon(); });
  onEvent(Command::skins, [](int) { Skins::getInstance()->loadSelf(); });
}

void LoadDataScene::login() {
  const std::string playerId = logic().player.getId();
  if (logic().platformUser().getUid().empty()) {
    logic().login();
    logic().nt_buttoncontrol();
  } else if (logic().isBindedWx()) {
    logInAs(logic().platformUser(), playerId);  // his own account, or the device would have been wiped
  } else if (!logic().getIsNewWx()) {
    // The account has a player already: the device's guest and that one are fetched, to be compared.
    logInAsDevice();
    scheduleOnce("LoadDataScene_nt_wxloginSucc_login", 0.1f, [] { logInAs(logic().platformUser(), ""); });
  } else if (playerId.empty()) {
    logInAsDevice();  // onLoggedIn() binds the guest that this brings
  } else {
    logInAs(logic().platformUser(), playerId);
    logic().nt_buttoncontrol();
  }
}

void LoadDataScene::onLoggedIn() {
  if (logic().getIsNewWx() && logic().serverRecord().getId().empty())
    return logInAs(logic().platformUser(), logic().deviceRecord().getId());
  if (logic().getNeesSynData()) return;  // Command::getData follows
  if (m_phase == Phase::shownLongEnough) return gotoMainSoon();
  m_phase = Phase::answeredEarly;
}

void LoadDataScene::onShownLongEnough(bool isBinding) {
  if (!isBinding || m_phase == Phase::answeredEarly) {
    gotoMain();
  } else if (engine::Node* page = loadCsbFile("ui/tb.csb")) {  // tong bu: to synchronise
    page->setAnchor({0.5f, 0.5f});
    page->setPosition(windowCentre());
    addChild(page, 1000, kWaitPageTag);
  }
  m_phase = Phase::shownLongEnough;
  if (!std::exchange(mInitUmeng, true)) CallHelper::umShareInitB();
}

// Not from within the handling of a reply.
void LoadDataScene::gotoMainSoon() {
  scheduleOnce("delay", 0, [this] { gotoMain(); });
}

void LoadDataScene::gotoMain() {
  if (std::exchange(hasLeft_, true)) return;  // two timers may be due in one frame
  logic().eventTest(FunnelStep::loadingEnd, m_mode + 1);
  MainScene::is_first_entry = true;
  stopTimeOut();
  if (!logic().player.getId().empty() && engine::holdsBytes(engine::files().writableFolder() + "player.dt"))
    logic().setIsLogin(true);
  showMainScene();
}

void LoadDataScene::startTimeOut() {
  scheduleOnce(kTimeOut, 40, [this] { giveUp(); });
}

void LoadDataScene::stopTimeOut() { unschedule(kTimeOut); }

// Nothing is deleted: whoever the player is by now, some of what he has may be nowhere but here.
void LoadDataScene::giveUp() {
  Net::getInstanse()->clean();
  Logic::backToTitle();
  showtip(kTimeOut);
}
