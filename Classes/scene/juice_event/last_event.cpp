#include "Classes/scene/juice_event/last_event.h"

#include "Classes/scene/common/confirmed_change.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"

namespace last_event {
namespace {

constexpr int kLastRewardedRank = 50;

void closeInMailBox(int kind) {
  constexpr int kTaken = 1;
  logic().changeXtRewardState(static_cast<int>(OwedBy::juiceEvent), kind, kTaken);
}

}  // namespace

bool owesRankReward() {
  const int rank = logic().getActivityLastRank();
  return rank >= 1 && rank <= kLastRewardedRank && logic().activityMedal.info.getRewardLiqu() == 0;
}

void claimRankReward(const std::function<void()>& handOut, engine::Node* screen) {
  ActivityMedalRsp changed = logic().activityMedal;
  changed.info.setRewardLiqu(1);
  confirmChange(
      SubmitState::juiceEvent, [&changed] { logic().nt_submitActivityMedal(changed); },
      [handOut] {
        logic().activityMedal.info.setRewardLiqu(1);
        handOut();
        closeInMailBox(kForRank);
        logic().dispatchEventDelay(Event::systemMailChanged, 0);
      },
      screen);
}

void claimJuiceReward(const std::function<void()>& handOut, engine::Node* screen) {
  confirmChange(
      SubmitState::juiceEvent, [] { logic().nt_activityRewardSure(); },
      [handOut] {
        logic().changeLastRewardState();
        handOut();
        closeInMailBox(kForJuice);
      },
      screen);
}

}  // namespace last_event
