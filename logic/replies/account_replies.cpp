#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/stage/scene.h"
#include "framework/game_zone.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/claims.h"
#include "logic/funnel_steps.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/stay.h"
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

void bound(Logic& logic, const WxDataRsp&) { claimBindReward(logic); }

// The main scene runs for a moment before it has its layer, and nobody would hear an event then.
bool showsMainScreen() {
  const SceneManager& scenes = *SceneManager::getInstance();
  return scenes.getRunningSceneTag() == kSceneMain &&
         scenes.getRunningScene()->childByTag(ChildTag::sceneLayer);
}

void bindReward(Logic& logic, const BindWxSuccRsp&) {
  logic.player.setBindreward(1);
  if (showsMainScreen()) {
    logic.addPendingDiamonds(kBindReward);
    logic.dispatchEventDelay(Event::bindRewardGranted, 0, kBindReward, "");
  } else {
    screenHooks().showReward(Item::diamond, kBindReward);
    logic.addtool(Item::diamond, kBindReward, false, 0);
    logic.up_bonus_tool(Item::diamond, kBindReward, 0, "");
  }
  claims::settle(logic, Claim::binding);
}

// --- The results of the levels ---

// What the server has accepted, the request itself knows (uploads.h).
void levelFailed(Logic& logic, int) {
  for (const auto& [lv, rec] : logic.passList.records)
    if (rec->getisUp() == PassRec::onItsWay) rec->setisUp(PassRec::refused);
  logic.__savefile(SaveKind::passList);
}

// Adds what the device lacks. Of two results of a level the best of each counts.
bool takeResults(Logic& logic, const std::string& text) {
  PassListRec fromServer;
  if (!fromServer.parse2(text)) return false;
  bool isNews = false;
  for (const auto& [lv, theirs] : fromServer.records) {
    engine::Held<PassRec>& own = logic.passList.records[lv];
    if (own && own->getStar() >= theirs->getStar() && own->getScore() >= theirs->getScore()) continue;
    isNews = true;
    if (own) {
      theirs->setPassNumb(own->getPassNumb());
      if (own->getStar() > theirs->getStar() || own->getScore() > theirs->getScore())
        theirs->setisUp(PassRec::toBeSent);
      theirs->setStar(std::max(own->getStar(), theirs->getStar()));
      theirs->setScore(std::max(own->getScore(), theirs->getScore()));
    }
    own = theirs;
  }
  // Also without news: the login's record may lack stars that were not uploaded.
  logic.player.setTreelength(logic.gentreeheight());
  logic.player.setStar(logic.genstarnumb(0));
  if (isNews) logic.__savefile(SaveKind::passList);
  return isNews;
}

Ending results(Logic& logic, const GetDataRsp& reply) {
  constexpr int kKeptOwn = 1;
  if (reply.getResult() != 0) return reply.getResult();
  const bool taken = takeResults(logic, reply.passrec);
  if (!logic.passList.records.empty()) logic.eventTest(FunnelStep::notNew, FunnelValue::none);

  const PlayerInfo& social = logic.serverRecord();
  if (!social.getWxId().empty() && social.getId() != logic.player.getId()) {
    submitResultsAgain(logic);
    moveToSocialAccount(logic);
    followLogin(logic);
  }
  logic.saveplayer();
  logic.setIsLogin(true);
  logic.setNeesSynData(false);
  return taken ? 0 : kKeptOwn;
}

// --- The rest ---

// What it says of today holds until midnight. The server gets a moment to begin its new day.
void signInState(Logic& logic, const SignRspInfo& reply) {
  constexpr int kGrace = 10;
  const auto today = [&logic] { return game_zone::dayOf(logic.serverClock); };
  logic.signInfo = reply;
  logic.timerNode->schedule("signinday", engine::TimerPlan::every(1), [&logic, today, day = today()](float) {
    if (today() == day) return;
    logic.signInfo.isKnown = false;
    logic.timerNode->unschedule("signinday");
    logic.timerNode->scheduleOnce("signinstate", kGrace, [&logic] {
      if (!logic.signInfo.isKnown) logic.nt_getSignInfo(false);
    });
  });
}

void signedIn(Logic& logic, const SignReqResult&) { claims::pay(logic, Claim::calendarDay); }

void signInFailed(Logic& logic, int error) {
  if (error > 0) claims::forget(logic, Claim::calendarDay);
  logic.nt_getSignInfo(false);
  logic.dispatchEventDelay(Event::signedIn, -1);
}

// The device counts the time for which lives grow, but not while it is off. What is still missing, the first
// answer of a run tells.
void growMissedLives(Logic& logic, int now) {
  const auto grownUntil = static_cast<uint32_t>(logic.timeRec.gettm_nettime());
  if (grownUntil == 0) return;
  const bool countsUptime = logic.getPreDt() == 0;  // the first tick after a restart of the device will
  const int64_t missed = now - int64_t{grownUntil} - (countsUptime ? Logic::deviceUptime() / 1000 : 0);
  if (missed > 0) logic.setEnegyDt(logic.getEnegyDt() + static_cast<unsigned>(missed));
}

void serverTime(Logic& logic, const TimeRsp& reply) {
  if (logic.serverClock == 0) growMissedLives(logic, reply.time);
  logic.serverClock = reply.time;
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
    {Command::getData, with<results>},
    {Command::submitSignIn, with<signedIn>},
    {Command::signInState, with<signInState>},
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
