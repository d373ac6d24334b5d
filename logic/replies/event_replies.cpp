#include <algorithm>

#include "engine/stage/node.h"
#include "framework/numbers.h"
#include "logic/replies/common.h"

// The juice event, the side-line levels and the server's activity. Their rankings are in rank_replies.cpp.

namespace replies {
namespace {

// --- The juice event ---

void juiceSubmitted(Logic& logic, const ActivitySubmitRsp& reply) {
  if (reply.getResult() != 0) return;
  logic.actionInfo.setDataChange(false);
  logic.setActivitySumbit(SubmitState::juiceEvent);
}

void juiceData(Logic& logic, const ActivityGetRsp& reply) {
  logic.actionInfo = reply.info;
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

void juiceRewardTaken(Logic& logic, const DefaultMsg&) { logic.setActivitySumbit(SubmitState::juiceEvent); }

// --- The side line ---

void sideLineData(Logic& logic, const FxInfoGet& reply) {
  logic.fxBase = reply.info;
  logic.dispatchEventDelay(Event::sideLineDataReady, 0);
  logic.setFuxianSumbitState(Logic::FuXianSubmitType::confirmed);
  if (logic.getFxAddLife() >= 1) {
    logic.fxBase.setLife(sumWithin(logic.fxBase.getLife(), logic.getFxAddLife()));
    logic.nt_FxDataSubmit(false);
    logic.setFxAddLife(0);
  }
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

int highestLevel(const FxLvData& data) {
  return data.levels.empty() ? 1 : std::max(data.levels.rbegin()->first, 1);
}

void sideLevels(Logic& logic, const FxLvData& reply) {
  if (highestLevel(reply) > highestLevel(logic.fxLvData)) logic.fxLvData = reply;
}

// --- The server's activity ---

void activityConfig(Logic& logic, const ActionRsp& reply) {
  if (reply.result != 0 || reply.config.getID() < 1) return;
  logic.action = reply;
  logic.nt_HdRankGetToDay();
  logic.nt_HdDataGet();
}

void activityData(Logic& logic, const ActionData& reply) {
  if (reply.result != 0) return;
  logic.actionData = reply;
  logic.setActivitySumbit(SubmitState::activity);
  logic.dispatchEventDelay(Event::activityDataReady, 0);
  logic.addFruitReward();
}

void activitySubmitted(Logic& logic, const ActionInfoSubmitRsp& reply) {
  if (reply.result == 0) logic.setActivitySumbit(SubmitState::activity);
}

// The answer to a score carries no record, so a good one ends here too. Without a network the next try would
// fail at once, hence the pause.
void activityScoreAnswered(Logic& logic, int error) {
  constexpr float kPause = 5;
  if (error == 0) return;
  logic.timerNode->scheduleOnce(
      "activityscore", kPause,
      [&logic, player = logic.player.getId(), period = logic.getHd_Id(), score = logic.getHd_HightScore()] {
        if (logic.player.getId() == player) logic.nt_HdPassUp(period, score);
      });
}

constexpr Handler kGood[] = {
    {Command::submitJuiceData, with<juiceSubmitted>},
    {Command::juiceData, with<juiceData>},
    {Command::takeJuiceReward, with<juiceRewardTaken>},
    {Command::submitJuiceMedal, with<juiceRewardTaken>},
    {Command::juiceMedal, keep<&Logic::activityMedal>},
    {Command::sideLineData, with<sideLineData>},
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
