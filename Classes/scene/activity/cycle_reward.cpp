#include "Classes/scene/activity/cycle_reward.h"

#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/confirmed_change.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"

namespace cycle_reward {

namespace {

void leadToPhonePage() {
  if (logic().player.getTellphone() != 0) return EvtLayer::showtip("hd_tell3");
  EvtLayer::addToScene(ActivityOverLayer::create(ActivityOverLayer::Kind::phone, 0), 0, 0);
}

void grant(ItemList items) {
  const bool hasPrize = std::erase_if(items, [](CountedItem item) { return isPrize(item.id); }) > 0;
  grantItems(logic(), items, {.isBonus = false});
  std::vector<int> ids, counts;
  for (const auto& [id, count] : items) {
    ids.push_back(id);
    counts.push_back(count);
  }
  CommonRewardLayer* popup = CommonRewardLayer::create(ids, counts, CommonRewardLayer::kDiamondsIfAny);
  if (!hasPrize) return;
  popup ? popup->setCloseFunc([](bool) { leadToPhonePage(); }) : leadToPhonePage();
}

void submit(int cycle, const ItemList& items, const std::function<void()>& onTaken) {
  const auto send = [cycle] {
    ActionData changed = logic().actionData;
    changed.rewardGet(cycle);
    logic().nt_HdDataSubmit(changed);
  };
  confirmChange(SubmitState::activity, send, [cycle, items, onTaken] {
    if (!logic().actionData.rewardIfGet(cycle)) grant(items);  // a late share may come after another claim
    logic().actionData.rewardGet(cycle);
    logic().changeXtRewardState(static_cast<int>(OwedBy::activity), cycle, 1);
    if (onTaken) onTaken();
    logic().dispatchEventDelay(Event::activityRewardTaken, 0);
  });
}

}  // namespace

Mode mode() {
  return logic().is_share() ? static_cast<Mode>(logic().action.config.getRevicewardtype()) : Mode::plain;
}

void claim(int cycle, ItemList items, Mode mode, std::function<void()> onTaken) {
  const auto take = [cycle, items = std::move(items), onTaken = std::move(onTaken)] {
    submit(cycle, items, onTaken);
  };
  const auto goOn = [mode, take] {
    if (mode == Mode::plain) take();
    if (mode != Mode::afterShare) return;
    const auto shared = [take] {
      logic().up_click("share_act", "getreward");
      take();
    };
    logic().nt_wxshare("activity_getreward", ShareKind::juiceEvent, shared, true);
  };
  if (logic().player.getTellphone() != 0) return goOn();
  confirmChange(
      SubmitState::activity, [] { logic().nt_HdTellJudge(); }, goOn);
}

}  // namespace cycle_reward
