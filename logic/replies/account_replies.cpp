#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/funnel_steps.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "net/replies/result_replies.h"
#include "net/requests/account_requests.h"

// The social account, the results of the levels, the sign-in, the server's clock and the phone number.

namespace replies {
namespace {

// --- The social account ---

Ending socialAccountState(Logic& logic, const WxDateRsp& reply) {
  logic.setIsNewWx(reply.getResult() == 0);
  logic.dispatchEventDelay(Command::socialAccountState, reply.getResult());
  return kQuiet;
}

void socialAccountStateFailed(Logic& logic, int) {
  logic.dispatchEventDelay(Command::socialAccountState, -1);
}

void bound(Logic& logic, const WxDataRsp&) {
  if (logic.player.getBindreward() == 0) WxLoginReq().send(false);
}

// The main scene runs for a moment before it has its layer, and nobody would hear an event then.
bool showsMainScreen() {
  const SceneManager& scenes = *SceneManager::getInstance();
  return scenes.getRunningSceneTag() == kSceneMain &&
         scenes.getRunningScene()->childByTag(ChildTag::sceneLayer);
}

void bindReward(Logic& logic, const BindWxSuccRsp&) {
  constexpr int kDiamonds = 30;
  logic.player.setBindreward(1);
  if (showsMainScreen()) {
    logic.addPendingDiamonds(kDiamonds);
    logic.dispatchEventDelay(Event::bindRewardGranted, 0, kDiamonds, "");
  } else {
    screenHooks().showReward(Item::diamond, kDiamonds);
    logic.addtool(Item::diamond, kDiamonds, false, 0);
    logic.up_bonus_tool(Item::diamond, kDiamonds, 0, "");
  }
}

// --- The results of the levels ---

void markResults(Logic& logic, PassRec::Upload from, PassRec::Upload to) {
  for (const auto& [lv, rec] : logic.passList.records)
    if (rec->getisUp() == from) rec->setisUp(to);
  logic.__savefile(SaveKind::passList);
}

void dataSubmitted(Logic& logic, const SubmitDataRsp&) {
  markResults(logic, PassRec::toBeSent, PassRec::accepted);
}
void levelSubmitted(Logic& logic, const PassUpRsp&) {
  markResults(logic, PassRec::onItsWay, PassRec::accepted);
}
void levelFailed(Logic& logic, int) { markResults(logic, PassRec::onItsWay, PassRec::refused); }

// Only a longer list takes the place of the device's.
bool takeResults(Logic& logic, const std::string& text) {
  PassListRec fromServer;
  if (!fromServer.parse2(text) || fromServer.records.size() <= logic.passList.records.size()) return false;
  logic.passList = fromServer;
  logic.__savefile(SaveKind::passList);
  logic.player.setTreelength(logic.gentreeheight());
  return true;
}

void moveToSocialAccount(Logic& logic) {
  const PlayerInfo& social = logic.serverRecord();
  PlayerInfo& player = logic.player;
  clearGuestOnServer(logic);
  sendAsSocialAccount(logic);
  player.setId(social.getId());
  player.setWxId(social.getWxId());
  player.setName(social.getName());
  player.setWxHead(social.getWxHead());
  logic.nt_submitdata(true, true);
  logic.bindwx_reward();
  Logic::setBindUserId("");

  fetchSocialData(logic);
  logic.nt_sumbitZbInfo();
  submitSideLine(logic);
}

Ending results(Logic& logic, const GetDataRsp& reply) {
  constexpr int kKeptOwn = 1;
  if (reply.getResult() != 0) return reply.getResult();
  const bool taken = takeResults(logic, reply.passrec);
  if (!logic.passList.records.empty()) logic.eventTest(FunnelStep::notNew, FunnelValue::none);

  const PlayerInfo& social = logic.serverRecord();
  if (!social.getWxId().empty() && social.getId() != logic.player.getId()) moveToSocialAccount(logic);
  logic.saveplayer();
  logic.setIsLogin(true);
  logic.setNeesSynData(false);
  return taken ? 0 : kKeptOwn;
}

// --- The rest ---

void signInFailed(Logic& logic, int) {
  logic.nt_getSignInfo(false);
  logic.dispatchEventDelay(Event::signedIn, -1);
}

// Lives have grown for as long as the server says that the game was away, whatever the device thinks.
void serverTime(Logic& logic, const TimeRsp& reply) {
  logic.serverClock = reply.time;
  if (const auto then = static_cast<unsigned>(logic.timeRec.gettm_nettime()); then != 0) {
    const auto away = static_cast<int>(static_cast<unsigned>(reply.time) - then - logic.getEnegyUpdateDt());
    if (away >= 1) logic.setEnegyDt(static_cast<unsigned>(away));
  }
  engine::log(engine::fillText("logic --  currentNetTime = %d enegyupdatedt = %d  enegydt = %d ",
                               {reply.time, static_cast<int>(logic.getEnegyUpdateDt()), logic.getEnegyDt()}));
}

void phoneBound(Logic& logic, const TellSubmitRsp& reply) {
  if (reply.result != 0) return;
  logic.player.setTellphone(1);
  logic.setActivitySumbit(SubmitState::activity);
}

void phoneState(Logic& logic, const TellGetRsp& reply) {
  if (reply.result != 0) return;
  logic.player.setTellphone(reply.state == 1);
  logic.saveplayer();
  logic.setActivitySumbit(SubmitState::activity);
}

constexpr Handler kGood[] = {
    {Command::socialAccountState, with<socialAccountState>},
    {Command::bindSocialAccount, with<bound>},
    {Command::bindReward, with<bindReward>},
    {Command::rename, with<tellResult>},
    {Command::submitData, with<dataSubmitted>},
    {Command::levelPassed, with<levelSubmitted>},
    {Command::getData, with<results>},
    {Command::signInState, keep<&Logic::signInfo>},
    {Command::serverTime, with<serverTime>},
    {Command::bindPhone, with<phoneBound>},
    {Command::phoneState, with<phoneState>},
};

constexpr FailureHandler kFailed[] = {
    {Command::socialAccountState, socialAccountStateFailed},
    {Command::levelPassed, levelFailed},
    {Command::submitSignIn, signInFailed},
};

}  // namespace

Family ofAccount() { return {kGood, kFailed}; }

}  // namespace replies
