/*
 * Runs two logins side by side: the one at the game server, repeated by a timer, and the social
 * one, which goes on step by step as the SDK answers. The social login keeps the waiting function
 * in loginDoneFn and the platform in socialType, then asks who the user is, fills platformUser()
 * and ends in nt_wxloginSucc(). That stops the game server login, wipes the device's data if it
 * belongs to another account, and tells the waiting function. Leaving submits what the server
 * lacks before the local data goes, then returns to the title screen.
 */
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "engine/stage/node.h"
#include "framework/call_helper.h"
#include "framework/names/login_kinds.h"
#include "framework/scene_manager.h"
#include "logic/credits.h"
#include "logic/logic.h"
#include "logic/own_records.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/stay.h"
#include "net/downloads.h"
#include "net/net.h"
#include "net/requests/account_requests.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/social/social_manager.h"

namespace {

using pelora::social::SocialManager;
using pelora::social::SocialRetCode;
using pelora::social::SocialType;

void report(Logic& logic, const char* step) { logic.up_click("login", step); }

// The SDK answers on a thread of its own.
SocialManager::Callback loginResultFn(Logic& logic) {
  // The work is posted, so that loginDoneFn and platformUser() are not changed from the SDK's
  // thread.
  return [&logic](SocialRetCode code, std::string reason) {
    engine::post([&logic, code, reason = std::move(reason)] {
      logic.nt_callback_wxlogin(code, reason);
      CallHelper::umShareInitB();
    });
  };
}

void startSocialLogin(Logic& logic, std::function<void(int)> done, int type,
                      const SocialManager::Callback& result) {
  // Must be set before the SDK is called, for userInfoArrived() drops a result when this is empty.
  // A function still waiting from an earlier login is replaced and not called.
  logic.loginDoneFn = std::move(done);
  CallHelper::umShareInitC();
  report(logic, "login");
  // Kept in the member because the later steps ask the SDK for the user's data by the same type.
  logic.socialType = type == LoginKind::none ? Logic::defaultSocialType() : type;
  SocialManager::login(static_cast<SocialType>(logic.socialType), result);
}

// A copy is called: the screen that waits may close by it, and cancel it.
void tellLoginDone(const Logic& logic, int result) {
  if (const auto done = logic.loginDoneFn) done(result);
}

void setPlatformUser(Logic& logic, const umuserinfo& user) {
  logic.platformUser().setUid(user.id);
  logic.platformUser().setUname(user.name);
  logic.platformUser().setUheadimg(user.headUrl);
  report(logic, "updateUserInfoSucc");
}

// A late result, or a second one, for which nobody waits must not touch the session that runs.
void userInfoArrived(Logic& logic, SocialRetCode code) {
  if (!logic.loginDoneFn) return;
  if (code == SocialRetCode::success) {
    const auto* user = SocialManager::getUserInfo(static_cast<SocialType>(logic.socialType));
    setPlatformUser(logic, {user->getAccountId(), user->getUserName(), user->getHeadImgUrl()});
    engine::log(engine::fillText("Logic nt_update_userinfo ---- Success  openid = %s",
                                 {forLog(user->getAccountId())}));
    // Calls the waiting function with 0; the other branch calls it with 1.
    logic.nt_wxloginSucc();
  } else {
    tellLoginDone(logic, 1);
    engine::log("Logic nt_update_userinfo ---- fail  ");
    report(logic, "updateUserInfoFail");
  }
  // Cleared last, as nt_wxloginSucc() still needs it. From here on a second result finds nobody
  // waiting.
  logic.loginDoneFn = nullptr;
}

// All that is on the device belongs to another social account.
void forgetBoundPlayer(Logic& logic) {
  screenHooks().forgetHeadPicture(logic.player.getId());
  NetHead::getInstanse()->remove(logic.player.getId());
  // setPlatformUser() has already stored the new account here, so a copy is carried over the wipe.
  const PlatformInfoDate user = logic.platformUser();
  logic.cleanLocalInfo();
  logic.platformUser() = user;
}

}  // namespace

// --- The session with the game server ---

void Logic::login() {
  setNeesSynData(false);  // of the last one
  timerNode->scheduleOnce("login", 0.01f, [this] { nt_login(); });
  // The check goes on after a successful login too: every 60 seconds it logs in again if the login
  // flag is off or requests may not be sent. Only stop_trylogin() ends it.
  timerNode->schedule("loginretry", engine::TimerPlan::every(60), [this](float) {
    if (!getIsLogin() || !ProtoBase::mayBeSent()) nt_login();
  });
}

void Logic::stop_trylogin() {
  setIsLogin(false);
  if (!timerNode) return;
  timerNode->unschedule("login");
  timerNode->unschedule("loginretry");
}

void Logic::nt_login() { Login().send(false); }
void Logic::nt_time() { TimeReq().send(false); }

void Logic::fixCurrentTime() {
  localClock = static_cast<int>(engine::wallSeconds());
  nt_time();
}

void Logic::nt_rename(const std::string& name) {
  RenameReq request;
  request.setName(name);
  request.send(false);
}

void Logic::nt_cleandata() { CleanUserDataReq().send(false); }

int Logic::getNetState() { return pelora::SysConfig::getInstance()->getNetState(); }

// --- The social login ---

bool Logic::isSetBindWx() const {
  // The first two cases count as bound without any binding, so a true result does not prove that
  // there is an account; isBindedWx() tells that.
  return pelora::SysConfig::getInstance()->getPackageName() == pelora::sdkSettings().huaweiPackage ||
         defaultSocialType() == LoginKind::aliGames || isBindedWx();
}

// Two sales channels want their login at every start; one of them does not care how it went.
void Logic::nt_type_login(std::function<void(int)> done, int type) {
  // The type is tested as it was passed, before none becomes the default one. A bound player with
  // type none therefore returns here, even where the default is aliGames, and done is not called.
  if (isBindedWx() && type != LoginKind::aliGames && type != LoginKind::vivo) return;
  if (isEn() && type == LoginKind::weChat) type = LoginKind::english;
  const bool ignoresResult = isBindedWx() && type == LoginKind::vivo;
  // Without a result function the steps after the SDK login do not run, so the bound player's
  // session goes on untouched.
  startSocialLogin(*this, std::move(done), type, ignoresResult ? nullptr : loginResultFn(*this));
}

void Logic::nt_wxlogin(std::function<void(int)> done, int) {
  const int type = defaultSocialType();
  engine::log(engine::fillText("Logic::nt_wxlogin ------------- wxid = %s  defaultSocialType = %d",
                               {forLog(player.getWxId()), type}));
  if (isBindedWx() && type != LoginKind::aliGames) return;
  startSocialLogin(*this, std::move(done), type, loginResultFn(*this));
}

void Logic::nt_callback_wxlogin(SocialRetCode code, const std::string&) {
  if (code == SocialRetCode::success) {
    report(*this, "loginSucc");
    engine::log("Logic nt_callback_wxlogin   succ");
    // Being let in does not yet tell who he is, so the login is only half done. The empty argument
    // leaves the function that already waits in its place.
    nt_update_userinfo({});
  } else {
    report(*this, code == SocialRetCode::failure ? "loginFail" : "loginCancle");
    engine::log("Logic nt_callback_wxlogin    fail");
    // User data that still arrives after this is ignored.
    loginDoneFn = nullptr;
  }
}

void Logic::nt_update_userinfo(std::function<void(int)> done) {
  if (done) loginDoneFn = std::move(done);
  if (socialType == LoginKind::none) socialType = defaultSocialType();
  SocialManager::updateUserInfo(
      static_cast<SocialType>(socialType),
      [this](SocialRetCode code, const std::string&) {
        engine::post([this, code] { userInfoArrived(*this, code); });
      },
      pelora::social::UpdateInfoType::user);
}

void Logic::nt_callback_umlogin(bool success) {
  report(*this, success ? "loginSucc" : "loginFail");
  if (!success) return nt_wxlogin_callback_cancel();
  engine::post([this] {
    CallHelper::umGetUserinfo([this](bool isKnown, const umuserinfo& user) {
      if (isKnown && loginDoneFn) {
        // The same rule as in userInfoArrived(): without a waiting function the data must not
        // touch the running session.
        setPlatformUser(*this, user);
        nt_wxloginSucc();
      } else {
        report(*this, "updateUserInfoFail");
      }
      loginDoneFn = nullptr;
    });
  });
}

void Logic::nt_wxloginSucc() {
  const std::string uid = platformUser().getUid();
  setlogintype(uid.empty() ? 0 : 1);
  // Bound to "a" and logged in as "b", the device's data is wiped. An unbound player keeps his
  // data, and so does one whose login brought no uid.
  if (!uid.empty() && isBindedWx() && player.getWxId() != uid) forgetBoundPlayer(*this);

  Net::getInstanse()->clean();
  // Also clears the login flag. Nothing below logs in at the game server again; that is left to
  // the waiting function or to listeners of the event.
  stop_trylogin();
  report(*this, "wxloginSucc");
  if (!player.getWxHead().empty()) nt_download_head(player.getId(), platformUser().getUheadimg());
  // After a wipe the player may have no id, and such a record must not replace the one kept for
  // the device.
  if (!player.getId().empty()) deviceRecord() = player;
  tellLoginDone(*this, 0);
  dispatchEventDelay(Event::socialLoginSucceeded, 0);
}

// --- The social account at the game server ---

void Logic::nt_getWxidState(const std::string& wxid) {
  WxDataReq request;
  request.setOptwxid(wxid);
  request.send(false);
}

void Logic::nt_bindwx(const std::string& wxid, const std::string& wxhead, const std::string& wxname) {
  WxBindReq request;
  request.setWxid(wxid);
  request.setWxhead(wxhead);
  request.setWxname(wxname);
  request.send(false);
}

void Logic::bindwx_reward() {
  if (isBindedWx()) claimBindReward(*this);
}

// --- Leaving ---

void Logic::logout(bool) {
  SocialManager::logout(static_cast<SocialType>(LoginKind::ofPlatform));
  logoutToFm();
}

void Logic::logoutToFm(bool) {
  Net::getInstanse()->clean();
  if (ifHaveNet() && ProtoBase::mayBeSent()) {
    // Credits come first, so that the records submitted next include them. Without a connection
    // this whole block is skipped and the local data stays, as the server has not been given it.
    creditAll(*this);
    submitWhatServerLacks(*this);
    submitChangedRecords(*this);
    Net::getInstanse()->keepQueued();
    cleanLocalInfo();
  }
  backToTitle();
}

void Logic::backToTitle(bool fromResume) {
  SceneManager& scenes = *SceneManager::getInstance();
  const bool isThere = scenes.getRunningSceneTag() == kSceneTitle;
  engine::Scene* title = isThere ? nullptr : screenHooks().createTitleScene(fromResume);
  // If no title scene can be made, the running screen stays and the player's stay is not ended.
  if (!isThere && !title) return;
  endStay(*getInstance());
  if (isThere) return screenHooks().logInAgain();
  scenes.clear();
  scenes.replaceScene(title, kSceneTitle);
}
