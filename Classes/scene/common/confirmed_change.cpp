/*
 * Both forms put up the busy page, send, and hand the page to a wait that calls apply() after the
 * awaited state or payment has come. When sending is refused, tellBusy() removes the page, and
 * apply() never runs.
 */
#include "Classes/scene/common/confirmed_change.h"

#include <memory>

#include "engine/stage/node.h"
#include "logic/busy_waits.h"
#include "logic/logic.h"
#include "logic/own_records.h"
#include "logic/screen_hooks.h"

namespace {

void tellBusy(engine::Node* page) {
  if (page) page->removeFromParent();
  screenHooks().showtipShortTime("net_busy");
}

}  // namespace

void confirmChange(int awaitedState, const std::function<void()>& send, const std::function<void()>& apply,
                   engine::Node* screen) {
  // This ends the last wait, if there is one, and its record goes out before the new change.
  engine::Node* page = logic().activityWaitPage(screen);
  if (awaitedState == SubmitState::juiceEvent && logic().getHdNewday()) return tellBusy(page);
  // Must come before send(), or it could overwrite an answer that arrives during the call.
  logic().setActivitySumbit(SubmitState::waiting);
  send();
  const auto change = std::make_shared<AwaitedChange>(logic(), awaitedState);
  const auto confirmed = [change, apply] {
    change->confirm();
    apply();
  };
  logic().activityProcess(page, confirmed, awaitedState);
}

void confirmChange(const Claim& claim, const std::function<void(claims::Done)>& request,
                   const std::function<void()>& apply, engine::Node* screen) {
  engine::Node* page = logic().activityWaitPage(screen);
  // Made before the request goes out, so that it covers an answer that comes at once.
  const auto watch = std::make_shared<const claims::Watch>(logic(), claim);
  if (!claims::send(logic(), claim, request)) return tellBusy(page);
  waitBehind(
      page, [watch] { return watch->sawPayment(); }, apply);
}
