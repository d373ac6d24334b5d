/*
 * A claim runs through nested callbacks: claim() settles the phone number and then the sharing,
 * and submit() sends the marked data through confirmChange() and presents the items. Every step
 * holds its values by copy, since it may run long after the call that began it. The taken mark in
 * logic().actionData is read again before the sharing and before the sending, as it can change
 * between them.
 */
#include "Classes/scene/activity/cycle_reward.h"

#include <algorithm>

#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/confirmed_change.h"
#include "framework/names/share_kinds.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace cycle_reward {

namespace {

void leadToPhonePage() {
  if (logic().player.getTellphone() != 0) return EvtLayer::showtip("hd_tell3");
  EvtLayer::addToScene(ActivityOverLayer::create(ActivityOverLayer::Kind::phone, 0), 0, 0);
}

void show(const ItemList& items, bool withPrize) {
  std::vector<int> ids, counts;
  for (const auto& [id, count] : items) {
    ids.push_back(id);
    counts.push_back(count);
  }
  CommonRewardLayer* popup = CommonRewardLayer::create(ids, counts, CommonRewardLayer::kDiamondsIfAny);
  if (!withPrize) return;
  // Without a popup there is no closing to wait for, so the phone page comes at once.
  popup ? popup->setCloseFunc([](bool) { leadToPhonePage(); }) : leadToPhonePage();
}

bool isRealPrize(CountedItem item) { return isPrize(item.id); }

void submit(int cycle, ItemList items, const std::function<void()>& onTaken) {
  // Prizes are taken out before the goods are listed: with items 502 and 7, only 7 is granted and
  // shown, and hasPrize sends the player on to the phone page.
  const bool hasPrize = std::erase_if(items, &isRealPrize) > 0;
  const auto tell = [onTaken] {
    if (onTaken) onTaken();
    logic().dispatchEventDelay(Event::activityRewardTaken, 0);
  };
  // Another claim has taken it while this one was shared, or its answer came after the player had given up.
  if (logic().actionData.rewardIfGet(cycle)) {
    if (hasPrize) leadToPhonePage();
    return tell();
  }
  const auto send = [cycle](claims::Done done) {
    // The mark is set on a copy, so a submission that fails leaves this cycle unmarked in the live
    // data.
    ActionData changed = logic().actionData;
    changed.rewardGet(cycle);
    logic().nt_HdDataSubmit(changed, std::move(done));
  };
  const auto present = [items, hasPrize, tell] {
    show(items, hasPrize);
    tell();
  };
  const std::string id = joinNumbers({cycle, logic().action.config.getID()}, '#');
  confirmChange({.kind = Claim::activityCycle, .id = id, .goods = items}, send, present);
}

}  // namespace

Mode mode() {
  // Where sharing is off the reward is plain, whatever the config says.
  return logic().is_share() ? static_cast<Mode>(logic().action.config.getRevicewardtype()) : Mode::plain;
}

bool isSettled(int cycle, const ItemList& items) {
  const bool lacksNumber = logic().player.getTellphone() == 0 && std::ranges::any_of(items, &isRealPrize);
  return logic().actionData.rewardIfGet(cycle) && !lacksNumber;
}

void claim(int cycle, ItemList items, Mode mode, std::function<void()> onTaken) {
  const auto take = [cycle, items = std::move(items), onTaken = std::move(onTaken)] {
    submit(cycle, items, onTaken);
  };
  const auto goOn = [cycle, mode, take] {
    // A cycle that is already taken goes on in any mode, because submit() then only leads to the
    // phone page for a prize and calls onTaken.
    if (mode == Mode::plain || logic().actionData.rewardIfGet(cycle)) return take();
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
