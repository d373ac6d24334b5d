/*
 * Runs the title from its first picture to the hand-over to LoadDataScene. initUI() draws the
 * screen and leads, directly or by way of the asset check, to loading(), which starts the logic
 * once and polls the preloader until it reaches 100 percent. login() then either goes on by itself
 * or shows buttons, whose handlers call logining(). That plays an animation or goes straight to
 * splash(), which opens the loading page. The timers "resetLogin" and "fm_logining" and the flag
 * m_isLogining tie the last steps together, so whoever goes back must stop them with stopLogin()
 * first.
 */
#include "Classes/scene/entry/fm_scene.h"

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/click_sound.h"
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/entry/launch.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/preload.h"
#include "Classes/scene/tutorial/ftui_manager.h"
#include "Classes/scene/update/asset_check.h"
#include "engine/app/device.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "engine/widgets/loading_bar.h"
#include "framework/common_util.h"
#include "framework/names/child_tags.h"
#include "framework/names/login_kinds.h"
#include "framework/scene_manager.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"
#include "net/proto_base.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

constexpr int kAnimationTag = 9999;
constexpr int kMarketWithLoginTip = 5;
constexpr const char* kChannelBackground = "jz_bj.png";  // a sales channel may put its own beside the app

constexpr const char* kSocialButton = "btn_wxdl";
constexpr const char* kGuestButton = "btn_ykdl";
constexpr const char* kAccountButton = "btn_zhdl";
constexpr const char* kChannelButton = "btn_dldl";
constexpr const char* kRewardTag = "img_zs";  // tells of the diamonds for logging in

// Which buttons a kind of login offers. showButtons() may still hide some of them, depending on
// the moment.
struct Layout {
  int kind;
  bool social, guest, account, channel;
};
// The first row must stay that of LoginKind::none, as layoutOf() falls back to it for a kind that
// isn't listed, such as the initial -1.
constexpr Layout kLayouts[] = {
    {LoginKind::none, false, true, false, false},    {LoginKind::weChat, true, true, false, false},
    {LoginKind::english, true, true, false, false},  {LoginKind::aliGames, false, false, true, false},
    {LoginKind::downjoy, false, false, false, true}, {LoginKind::vivo, false, true, false, true},
};

const Layout& layoutOf(int kind) {
  const auto* found = std::ranges::find(kLayouts, kind, &Layout::kind);
  return found == std::end(kLayouts) ? kLayouts[0] : *found;
}

// The weChat and english kinds fall back to none, and so to the guest button alone, when
// is_login() is false. The other kinds hold whatever it says.
int layoutOfBuild() {
  const int kind = Logic::defaultSocialType();
  const bool mayBeOff = kind == LoginKind::weChat || kind == LoginKind::english;
  return mayBeOff && !logic().is_login() ? LoginKind::none : kind;
}

// A channel's own screen file need not have the nodes that it never shows.
void showIfThere(const Ui& ui, const char* name, bool visible) {
  if (engine::Node* node = ui.tryFind(name)) node->setVisible(visible);
}

engine::Skeleton* loop(const std::string& files, const std::string& animation) {
  engine::Skeleton* skeleton =
      SkeletonAnimationEx::getInstance()->create(files + ".json", files + ".atlas", 1);
  skeleton->play(0, animation, true);
  return skeleton;
}

// The flag is cleared as it is read, so a second call does nothing until createScene(true) sets it
// again.
void startOnce() {
  if (!std::exchange(FmScene::firstIntoFm, false)) return;
  noteLaunch();
  engine::keepScreenOn(true);
  logic().init();
  FTUIManager::getInstance()->parse();
  CommonUtil::getInstance()->reLoadStr();
}

void reportLaunchTime() {
  logic().up_click("title_login", "end");
  // Read before setreclaunchtime() at the end, which marks the first launch as reported; later
  // launches go out under the other name.
  const bool isFirstLaunch = !logic().isreclaunchtime();
  const int seconds = Logic::reclaunchtime(1);
  engine::log(engine::fillText("reclaunchtime=%d", {seconds}));
  logic().up_data(isFirstLaunch ? "frist_launch_time" : "launch_time", seconds);
  if (isFirstLaunch) logic().setreclaunchtime();
}

}  // namespace

engine::Scene* FmScene::createScene(bool fromResume) {
  if (fromResume) {
    firstIntoFm = true;
    // Drops what was preloaded, so that loading() brings it all in again.
    Preloader::getInstance()->purgeAll();
  }
  engine::Scene* scene = engine::Scene::create();
  scene->setName("FmScene");
  scene->addChild(create(), 0, ChildTag::sceneLayer);
  audio_stop_bg();
  installClickSound();
  return scene;
}

FmScene::FmScene() : EvtLayer("ui_title") {}

// A login may still be under way when the title goes; its callback must not reach a scene that is
// gone.
FmScene::~FmScene() { logic().nt_wxlogin_callback_cancel(); }

bool FmScene::init() {
  EvtLayer::init();
  initUI();
  return true;
}

// The main screen has gone by now, so that it can't queue another window.
void FmScene::onEnter() {
  EvtLayer::onEnter();
  PopWindowManager::getInstance()->clearWindows();
}

void FmScene::onExit() {
  EvtLayer::onExit();
  m_assetsCheck = nullptr;
}

void FmScene::initUI() {
  logic().eventTest(FunnelStep::launch, FunnelValue::none);
  // The old session ends here, before any new login begins.
  ProtoBase::sessionkey.clear();
  m_loginLayout = layoutOfBuild();
  logic().up_click("title_login", "start");

  addPictures();
  ui_ = Ui::load("ui/jz", this);
  for (const char* name : {"Image_di", "Image_bt", "txt_tips"}) showIfThere(ui_, name, false);
  ui_.find<engine::LoadingBar>("jzt")->setPercent(0);
  showProgress(false);
  hideButtons();
  engine::log("   FmScene::m_btnwx     visible   false");

  const engine::ValueMap flags = engine::readPropertyList("debug.cfg");
  // Three ways on: the debug flag shows a menu instead of starting by itself, a channel value of
  // "0" skips the asset check, and otherwise initAssets() runs it.
  if (valueAt(flags, "debugAssets").asBool()) {
    addAssetsMenu();
  } else if (pelora::MMChnlManager::getInstance()->getMMChnl()->getValue("assets") == "0") {
    loading();
  } else {
    initAssets();
  }
}

void FmScene::addPictures() {
  const engine::Size window = windowSize();
  const bool isChannels = engine::files().exists(kChannelBackground);
  auto* background = engine::Image::create(isChannels ? kChannelBackground : "ui/jz/jz_bj.png");
  background->setAnchor({0.5f, 1});
  background->setPosition(window.width / 2, window.height);
  // The larger ratio wins, so that the picture covers the window in both directions. At 922 by
  // 1024 the ratios are 1 and 2, and the scale is 2; as the anchor is at the top centre, the
  // surplus runs off at the sides and the bottom.
  background->setScale(std::max(window.height / 1024, window.width / 461));
  addChild(background);
  if (!isChannels) {  // what stands and moves before our own
    engine::Node* orchard = loop("spine/title/orchard", "idle");
    orchard->setPosition(windowCentre());
    addChild(orchard);
  }

  auto* logo = engine::Image::create("ui/jz/jz_logo.png");
  logo->setPosition(logo->size().width / 2 + 15, window.height - 120);
  logo->run(engine::repeatForEver(engine::sequence({engine::ease::sineInOut(engine::scaleTo(1.5f, 1.02f)),
                                                    engine::ease::sineInOut(engine::scaleTo(1.5f, 1))})));
  addChild(logo);

  if (Logic::isEn()) return;
  auto* notice = engine::Image::create("ui/jz/jz_wwy.png");
  // The distance from the bottom shrinks with windows lower than 1024 but never grows: 15 at a
  // height of 512, 30 at 1024 and above.
  notice->setPosition(window.width / 2, 30 * std::min(window.height / 1024, 1.f));
  addChild(notice);
}

// --- Preloading ---

void FmScene::loading() {
  // Must come before the rest, since the logic and the tables it sets up are used from here on.
  startOnce();
  showProgress(true);
  scheduleOnce("delay_play_music", 0.7f, &audio_play_bg_title);
  Preloader::getInstance()->loadall();
  schedule("loadRes", engine::TimerPlan::every(0), [this](float) {
    const float percent = Preloader::getInstance()->getLoadPer();
    ui_.find<engine::LoadingBar>("jzt")->setPercent(percent);
    if (percent >= 100) finishLoading();
  });
  logic().eventTest(FunnelStep::titleLoadStart, FunnelValue::none);
}

void FmScene::finishLoading() {
  // Stops the polling first; otherwise the next tick would still find 100 percent and finish a
  // second time.
  unschedule("loadRes");
  reportLaunchTime();
  stopAllActions();
  scheduleOnce("login", engine::Stage::get().frameInterval(), [this] { login(false, -1); });
}

void FmScene::showProgress(bool visible) {
  for (const char* name : {"Image_jd", "jzt", "Image_jz"}) ui_.show(name, visible);
}

// --- Who logs in ---

void FmScene::login(bool forceButtons, int autoFail) {
  logic().eventTest(FunnelStep::titleLoadEnd, FunnelValue::none);
  engine::log(engine::fillText("   FmScene:  login   autoFail = %d", {autoFail}));
  m_isLogining = false;
  buttonsParent()->removeChildByTag(kAnimationTag);
  showProgress(false);
  if (autoFail < 0) logic().setlogintype(0);
  // The stage starts at 1. A build with a social login reaches 2 here and gets the animation,
  // while a plain guest build stays at 1 and logining() goes straight to the loading page.
  if (m_loginLayout != LoginKind::none) ++m_loginStage;
  bindButtons();  // also for who does not see them now: a time-out leads back here

  const bool isBound = logic().isBindedWx();
  // No choice remains if the build has no social login and the player isn't bound, or if no login
  // is needed at all.
  const bool hasNoChoice = (!isBound && m_loginLayout == LoginKind::none) || !Logic::IsNeedLogin();
  // A bound player goes on by himself, except with aliGames, where he is shown the buttons unless
  // no login is needed. forceButtons overrides both automatic ways.
  if (!forceButtons && isBound && m_loginLayout != LoginKind::aliGames) {
    m_loginStage = 2;
    logining(LoadDataScene::kSocial);
  } else if (!forceButtons && hasNoChoice) {
    logic().eventTest(FunnelStep::login, FunnelValue::guest);
    logining(LoadDataScene::kGuest);
  } else {
    showButtons(Offer::first);
    onNotifyNoOpt(ui_.find(kSocialButton));
    onNotifyNoOpt(ui_.tryFind(kAccountButton));
  }
}

void FmScene::bindButtons() {
  // Wrapped by whileOpen() because the answer may come after the title has closed. A failed login
  // changes nothing and leaves the buttons in place; a successful one without a uid goes on as a
  // guest.
  const std::function<void(int)> loggedIn = whileOpen([this](int result) {
    if (result != 0) return;
    logining(logic().platformUser().getUid().empty() ? LoadDataScene::kGuest : LoadDataScene::kSocial);
  });
  // Skips buttons that the screen file lacks. The kind is stored before the login starts, because
  // playLoginAnimation() reads it later to choose the animation.
  const auto bind = [this](const char* button, const char* label, int kind, std::function<void()> start) {
    if (!ui_.tryFind(button)) return;
    ui_.onClick(button, [this, label, kind, start = std::move(start)] {
      m_loginKind = kind;
      logic().up_click("tap_title", label);
      start();
    });
  };

  bind(kSocialButton, "weixin", LoginKind::weChat, [loggedIn] {
    logic().eventTest(FunnelStep::loginSuccess, FunnelValue::guest);
    logic().nt_wxlogin(loggedIn, 1);
  });
  bind(kAccountButton, "zhanghao", LoginKind::aliGames, [loggedIn] { logic().nt_wxlogin(loggedIn, 0); });
  const bool isVivo = m_loginLayout == LoginKind::vivo;
  bind(kChannelButton, isVivo ? "vivo" : "dangle", m_loginLayout,
       [loggedIn] { logic().nt_type_login(loggedIn, LoginKind::none); });
  // Clears the identity and the server's record of an earlier account, so that the guest doesn't
  // go on with them.
  bind(kGuestButton, "guest", LoginKind::none, [this] {
    PlatformInfoDate& user = logic().platformUser();
    user.setUid("");
    user.setUname("");
    user.setUheadimg("");
    logic().setlogintype(0);
    logic().serverRecord() = {};
    logic().eventTest(FunnelStep::login, FunnelValue::guest);
    logining(LoadDataScene::kGuest);
  });

  if (engine::Node* button = isVivo ? ui_.tryFind(kChannelButton) : nullptr) {
    button->setZ(1);
    Ui(button).setPicture("Image_13", "ui/jz/vivo.png");
  }
  engine::Node* social = ui_.find(kSocialButton);
  // The positions are set from other nodes and not moved by a step, so binding again on the next
  // login() gives the same result.
  social->setX(ui_.find(kGuestButton)->x());
  ui_.find(kRewardTag)->setPosition(social->position() + engine::Vec2{100, 70});
}

// Only vivo depends on the moment. First come the guest button, the channel's and the reward tag;
// after a stop only the channel's; under the loading page the guest's and the channel's without
// the tag.
void FmScene::showButtons(Offer offer) {
  const Layout& layout = layoutOf(m_loginLayout);
  const bool isVivo = m_loginLayout == LoginKind::vivo;
  hideButtons();
  ui_.show(kSocialButton, layout.social);
  ui_.show(kGuestButton, layout.guest && !(isVivo && offer == Offer::afterStop));
  ui_.show(kRewardTag, layout.social || (isVivo && offer == Offer::first));
  showIfThere(ui_, kAccountButton, layout.account);
  showIfThere(ui_, kChannelButton, layout.channel);
}

void FmScene::hideButtons() {
  for (const char* name : {kSocialButton, kGuestButton, kAccountButton, kChannelButton, kRewardTag,
                           "btn_qqdl", "btn_apple", "img_zs_0"})
    showIfThere(ui_, name, false);
}

// Accepts null, since the account button may be absent from the screen file.
void FmScene::onNotifyNoOpt(engine::Node* node) {
  if (node) node->run(getNormalBtnAction(node->scale()));
}

// --- On to the loading page ---

void FmScene::logining(int social) {
  logic().eventTest(FunnelStep::loginSuccess, social + 1);
  if (m_loginStage <= 1) return splash(social);
  // Asks for the missing head picture on the side; the empty callback means that the login doesn't
  // wait for the answer.
  if (m_loginLayout == LoginKind::vivo && logic().isBindedWx() && logic().player.getWxHead().empty())
    logic().nt_type_login([](int) {}, LoginKind::vivo);

  m_isLogining = true;
  showProgress(false);
  hideButtons();
  if (pelora::pay::PayManager::getMarketType() == kMarketWithLoginTip) showIfThere(ui_, "txt_tips", true);
  playLoginAnimation(social);
  scheduleOnce("fm_logining", 3, [this, social] { endLoginAnimation(social); });
}

void FmScene::playLoginAnimation(int social) {
  // For example, a social login with kind 5 plays "dlz"; with kind -1, as for a player logged in
  // by himself, it plays "wxdl" unless the build is English. A guest gets "ykdl" in either case.
  const bool isNeutral = Logic::isEn() || (m_loginKind >= 4 && m_loginKind <= 8);  // names no platform
  const char* name = social == LoadDataScene::kGuest ? "ykdl" : isNeutral ? "dlz" : "wxdl";
  engine::Node* animation = loop("spine/dlz_export/dlz", name);
  animation->setName(name);
  animation->setPosition(windowSize().width / 2, 174);

  engine::Node* holder = engine::Node::create();
  holder->addChild(animation, 100);
  // Removes an earlier holder first, so that the tag always finds the one now shown.
  buttonsParent()->removeChildByTag(kAnimationTag);
  buttonsParent()->addChild(holder, 100, kAnimationTag);
}

void FmScene::endLoginAnimation(int social) {
  // login() clears the flag but leaves the timer running, so a timer from an abandoned try ends
  // here.
  if (!m_isLogining) return;
  // A bound player who comes back with his levels needs no more than a guest does.
  const bool hasAllHeNeeds = logic().platformUser().getUid().empty() && !logic().passList.records.empty();
  splash(hasAllHeNeeds ? LoadDataScene::kGuest : social);
}

void FmScene::splash(int mode) {
  engine::log("   FmScene::splash  ");
  LoadDataScene::show(mode, 1);
  // After 0.4 seconds the title below the loading page is put back to its buttons, ready for when
  // the page goes away.
  scheduleOnce("resetLogin", 0.4f, [this] {
    if (engine::Node* animation = buttonsParent()->childByTag(kAnimationTag)) animation->setVisible(false);
    showIfThere(ui_, "txt_tips", false);
    showButtons(Offer::underLoadingPage);
  });
}

void FmScene::logInAgain() {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  auto* title = scene ? dynamic_cast<FmScene*>(scene->childByTag(ChildTag::sceneLayer)) : nullptr;
  LoadDataScene* page = LoadDataScene::find();
  // Acts only while a login is under way: either the loading page is up or its animation still
  // plays. Under any other scene, or with the buttons idle, the call does nothing.
  if (!title || (!page && !title->m_isLogining)) return;
  if (page) page->removeFromParent();
  MergeUserTip::withdraw();
  // Comes before login(), which doesn't cancel the pending timers itself; "resetLogin" would
  // otherwise bring up the buttons in the middle of the new try.
  title->stopLogin();
  title->login(false, -1);
}

void FmScene::stopLogin() {
  // Both timers are stopped before the flag is looked at, because splash() can be reached without
  // the animation: then the flag is false while "resetLogin" is still pending.
  unschedule("resetLogin");
  unschedule("fm_logining");
  if (!std::exchange(m_isLogining, false)) return;
  buttonsParent()->removeChildByTag(kAnimationTag);  // it stands where the buttons do
  showButtons(Offer::afterStop);
}
