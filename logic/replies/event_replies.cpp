#include <algorithm>

#include "engine/stage/node.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/activity_score.h"
#include "logic/owed_rewards.h"
#include "logic/replies/common.h"
#include "logic/until_answered.h"
#include "net/net.h"
#include "net/proto_base.h"

// The juice event, the side-line levels and the server's activity. Their rankings are in rank_replies.cpp.

namespace replies {
namespace {

// Of several submissions only the answer to the last one tells what the server has. Without a session none
// could follow it.
bool isLast(int submission) { return ProtoBase::mayBeSent() && !Net::getInstanse()->awaitsNewer(submission); }

// What the server has not confirmed it can't tell either: the changed record goes out again before the next
// question. But a new day or round brings lives of its own, and then the server's record leads.
template <class Record>
void follow(const Record& told, Record& own, const char* keyOfRound, int round) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (!own.getDataChange() || settings.getIntegerForKey(keyOfRound) != round) own = told;
  settings.setIntegerForKey(keyOfRound, round);
}

// --- The juice event ---

bool juiceSubmitted(Logic& logic, const ActivitySubmitRsp& reply) {
  if (reply.getResult() != 0) return false;
  if (!isLast(Command::submitJuiceData)) return true;
  logic.actionInfo.setDataChange(false);
  logic.setActivitySumbit(SubmitState::juiceEvent);
  return true;
}

int daysLeft(const ActionInfo& info) {
  constexpr int kDay = 86400;
  return (info.getTime() + kDay - 1) / kDay;
}

// As in follow(), but this record tells its day.
bool isAhead(const Logic& logic, const ActionInfo& told) {
  const ActionInfo& own = logic.actionInfo;
  return own.getDataChange() && !logic.getHdNewday() && daysLeft(own) == daysLeft(told);
}

void juiceData(Logic& logic, const ActivityGetRsp& reply) {
  if (!isAhead(logic, reply.info)) logic.actionInfo = reply.info;
  logic.dispatchEventDelay(Event::juiceDataReady, 0);
  logic.setHdNewday(false);
  logic.setActivitySumbit(SubmitState::juiceEvent);
  if (logic.getHdAddLife() > 0) {
    logic.actionInfo.lifechange(logic.getHdAddLife());
    logic.nt_subtmitActivity();
    logic.setHdAddLife(0);
  }
  logic.addActivityReward();
}

// Medals only grow: one that the server lacks was lost on its way there.
void juiceMedals(Logic& logic, const ActivityMedalRsp& reply) {
  const int own = logic.activityMedal.info.getMedal();
  logic.activityMedal = reply;
  if (own > reply.info.getMedal()) {
    logic.activityMedal.info.setMedal(own);
    logic.nt_submitActivityMedal();
  }
  logic.addActivityReward();
}

bool juiceRewardTaken(Logic& logic, const DefaultMsg& reply) {
  logic.setActivitySumbit(SubmitState::juiceEvent);
  return reply.getResult() == 0;
}

// --- The side line ---

void sideLineData(Logic& logic, const FxInfoGet& reply) {
  follow(reply.info, logic.fxBase, "sidelineday", logic.getHistoryDay(0));
  logic.dispatchEventDelay(Event::sideLineDataReady, 0);
  logic.setFuxianSumbitState(Logic::FuXianSubmitType::confirmed);
  if (logic.getFxAddLife() >= 1) {
    logic.fxBase.setLife(sumWithin(logic.fxBase.getLife(), logic.getFxAddLife()));
    logic.nt_FxDataSubmit(false);
    logic.setFxAddLife(0);
  }
}

bool sideLineSubmitted(Logic& logic, const FxInfoSubmit& reply) {
  if (isLast(Command::submitSideLineData)) logic.fxBase.setDataChange(false);  // also when it was declined
  return reply.getResult() == 0;
}
void sideLineSubmitFailed(Logic& logic, int) { logic.dispatchEventDelay(Event::sideLineSubmitFailed, -1); }

void sideLevelSubmitted(Logic& logic, const FxLvSubmitRsp& reply) {
  if (reply.getResult() != 0) return;
  FxLvScore& level = logic.fxLvData.levels[reply.lv];
  level.lv = reply.lv;
  level.submited = FxLvScore::confirmed;
  logic.saveFxlvdata();
}

void sideLevelsSubmitted(Logic& logic, const FxMoreLvSubmitRsp& reply) {
  if (reply.getResult() != 0) return;
  for (auto& [lv, level] : logic.fxLvData.levels)
    if (level.submited == FxLvScore::onItsWay) level.submited = FxLvScore::confirmed;
  logic.saveFxlvdata();
}

// Adds what is missing here. Of two results of a map the better one counts.
void sideLevels(Logic& logic, const FxLvData& reply) {
  for (const auto& [map, told] : reply.levels) {
    const auto [own, isNew] = logic.fxLvData.levels.emplace(map, told);
    if (!isNew && own->second.score < told.score) own->second = told;
  }
}

// --- The server's activity ---

// Each period has a ranking to ask for and a file. So many come of a first day that is missing.
bool hasTooManyPeriods(const ActionConfig& config) {
  constexpr int kMostPeriods = 100;
  return config.getHdTime() > kMostPeriods;
}

void activityConfig(Logic& logic, const ActionRsp& reply) {
  if (reply.result != 0 || reply.config.getID() < 1 || hasTooManyPeriods(reply.config)) return;
  if (reply.config.getID() != logic.action.config.getID()) {
    // The new activity has tries, rankings and rewards of its own.
    logic.actionData.setDataChange(false);
    logic.setHd_GetData(false);
    logic.clearHdData();
    forgetOwedRewards(logic, OwedBy::activity);
  }
  logic.action = reply;
  logic.nt_HdRankGetToDay();
  sendUntilAnswered(logic, "activitydata",
                    [&logic](Logic::Done done) { logic.nt_HdDataGet(std::move(done)); });
}

void activityData(Logic& logic, const ActionData& reply) {
  if (reply.result != 0) return;
  follow(reply, logic.actionData, "activityround", logic.getHdRecentId());
  logic.setHd_GetData(true);
  logic.setActivitySumbit(SubmitState::activity);
  logic.dispatchEventDelay(Event::activityDataReady, 0);
  logic.addFruitReward();
}

bool activitySubmitted(Logic& logic, const ActionInfoSubmitRsp& reply) {
  const bool isTaken = reply.result == 0;
  if (!isLast(Command::submitActivityData)) return isTaken;
  logic.actionData.setDataChange(false);
  if (isTaken) logic.setActivitySumbit(SubmitState::activity);
  return isTaken;
}

// The answer to a score carries no record, so a good one ends here too. Without a network the next try would
// fail at once, hence the pause.
void activityScoreAnswered(Logic& logic, int error) {
  constexpr float kPause = 5;
  const bool isLost = error < 0;
  if (isLost || (error > 0 && isScoresCycleRunning(logic)))
    logic.timerNode->scheduleOnce("activityscore", kPause, [&logic] { submitScoreAgain(logic); });
  else if (!Net::getInstanse()->awaitsNewer(Command::submitActivityScore))
    forgetSubmittedScore();
}

constexpr Handler kGood[] = {
    {Command::submitJuiceData, with<juiceSubmitted>},
    {Command::juiceData, with<juiceData>},
    {Command::takeJuiceReward, with<juiceRewardTaken>},
    {Command::submitJuiceMedal, with<juiceRewardTaken>},
    {Command::juiceMedal, with<juiceMedals>},
    {Command::sideLineData, with<sideLineData>},
    {Command::submitSideLineData, with<sideLineSubmitted>},
    {Command::submitSideLevel, with<sideLevelSubmitted>},
    {Command::submitSideLevels, with<sideLevelsSubmitted>},
    {Command::sideLevels, with<sideLevels>},
    {Command::activityConfig, with<activityConfig>},
    {Command::activityData, with<activityData>},
    {Command::submitActivityData, with<activitySubmitted>},
};

constexpr FailureHandler kFailed[] = {
    {Command::submitSideLineData, sideLineSubmitFailed},
    {Command::submitActivityScore, activityScoreAnswered},
};

}  // namespace

Family ofEvents() { return {kGood, kFailed}; }

}  // namespace replies
