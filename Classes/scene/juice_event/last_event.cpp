#include "Classes/scene/juice_event/last_event.h"

#include "Classes/scene/common/confirmed_change.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"

namespace {

// On the first day of an event another one has become the last, and the server would take this claim for
// that.
void submit(int kind, claims::Done done) {
  if (logic().getHdNewday()) return;
  if (kind == kOwedForJuice) return logic().nt_activityRewardSure(std::move(done));
  ActivityMedalRsp changed = logic().activityMedal;
  changed.info.setRewardLiqu(1);
  logic().nt_submitActivityMedal(changed, std::move(done));
}

}  // namespace

void claimLastEvent(int kind, const ItemList& goods, const std::function<void()>& show,
                    engine::Node* screen) {
  confirmChange(
      {.kind = kind == kOwedForRank ? Claim::lastJuiceRank : Claim::lastJuiceTiers,
       .id = std::to_string(logic().actionInfo.getLastTotalJuice()),
       .goods = goods},
      [kind](claims::Done done) { submit(kind, std::move(done)); }, show, screen);
}
