/*
 * Adapts the general lives dialog to the activity by handing it functions for the uses left, the
 * price, the submission and the final change. A purchase takes two steps: submit sends a changed
 * copy of the record, and apply makes the same change to the record itself, then announces it.
 * Both go through addLife, so the two cannot drift apart.
 */
#include "Classes/scene/activity/activity_get_life.h"

#include "Classes/scene/activity/activity_scene.h"
#include "framework/names/ad_positions.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"

namespace {

void report(const char* way) { logic().up_click("act_extrachance", way); }

int usesLeft(LifeWay way) {
  const std::vector<int>& left = logic().actionData.lifeGet;
  // The ways count from 1 and the list from 0: way 2 reads left[1]. A list too short for the way
  // means no uses left.
  const size_t index = static_cast<size_t>(way) - 1;
  return index < left.size() ? left[index] : 0;
}

int price(LifeWay way) { return logic().actionData.getPriceById(static_cast<int>(way) - 1, usesLeft(way)); }

void addLife(ActionData& record, LifeWay way) {
  record.lifeChange(1);
  // Takes the way's own number, unlike getPriceById above, which gets it less one.
  record.lifeGetChange(static_cast<int>(way), -1);
}

void submit(LifeWay way) {
  if (way == LifeWay::share) logic().up_click("share_act", "times");
  // Changing a copy keeps the record as it was if the submission fails.
  ActionData changed = logic().actionData;
  addLife(changed, way);
  logic().nt_HdDataSubmit(changed);
}

void apply(LifeWay way) {
  // The video has no line here because videoStarts reports it already.
  if (way == LifeWay::diamonds) report("diamond");
  if (way == LifeWay::fruit) report("fruit");
  if (way == LifeWay::share) report("share");
  addLife(logic().actionData, way);
  if (way == LifeWay::video) logic().actionData.setDataChange(true);  // it needs no submission of its own
  logic().dispatchEventDelay(Event::activityDataReady, 0);  // the screen may have outlived the dialog
}

}  // namespace

bool ActivityGetLife::init() {
  return EventLivesDialog::init({.screenFile = "ui/bfsgjtzcs",
                                 .awaitedState = SubmitState::activity,
                                 .shareTag = "activity_getlife",
                                 .shareKind = ShareKind::juiceEvent,
                                 .videoPosition = AdPosition::activityLifeVideo,
                                 .usesLeft = usesLeft,
                                 .price = price,
                                 .submit = submit,
                                 .apply = apply,
                                 .videoStarts = [] { report("ad"); }});
}

void ActivityGetLife::updateLifeShow() {
  // Under any other parent the cast gives null and nothing is updated.
  if (auto* screen = dynamic_cast<ActivityScene*>(parent())) screen->updateData();
}
