/*
 * Sets up the dialog that gives more lives for the juice event by passing functions and names to
 * EventLivesDialog::init(). The functions are chosen by the LifeWay they are given and keep no
 * state here, reading and changing that of logic() instead.
 */
#include "Classes/scene/juice_event/action_get_life.h"

#include "Classes/scene/juice_event/action_scene.h"
#include "framework/names/ad_positions.h"
#include "framework/names/share_kinds.h"
#include "logic/juice_event.h"
#include "logic/logic.h"

namespace {

// Any way other than diamonds, fruit or sharing counts as a video.
int usesLeft(LifeWay way) {
  const ActionInfo& info = logic().actionInfo;
  if (way == LifeWay::diamonds) return livesForDiamonds(info);
  if (way == LifeWay::fruit) return info.getLeftFruitTime();
  return way == LifeWay::share ? info.getLeftShareTime() : info.getVideoTime();
}

int price(LifeWay way) {
  return way == LifeWay::diamonds ? logic().getPriceByDiamond() : logic().getPriceByGuise();
}

// The number of the LifeWay goes out in the request and again into useActivityBuy() in apply(), so
// renumbering the enum changes both.
void submit(LifeWay way) { logic().nt_subtmitActivity(logic().ac_useActivityBuy(static_cast<int>(way))); }

void apply(LifeWay way) {
  logic().changeActionTime(1);
  logic().useActivityBuy(static_cast<int>(way));
  logic().dispatchEventDelay(Event::juiceLifeAdded, 0);  // the screen may have outlived the dialog
}

}  // namespace

bool ActionGetLife::init() {
  return EventLivesDialog::init({.screenFile = "ui/hd_hq",
                                 .awaitedState = SubmitState::juiceEvent,
                                 .shareTag = "",
                                 .shareKind = ShareKind::forGoods,
                                 .videoPosition = AdPosition::juiceLifeVideo,
                                 .usesLeft = usesLeft,
                                 .price = price,
                                 .submit = submit,
                                 .apply = apply,
                                 .pricesFollowRecord = true});
}

void ActionGetLife::updateLifeShow() {
  // Under any other parent the cast gives null and nothing is updated.
  if (auto* screen = dynamic_cast<ActionScene*>(parent())) screen->updateBtn();
}
