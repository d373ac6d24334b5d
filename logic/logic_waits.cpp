/*
 * Puts a waiting page in front of the player until a state has arrived, then goes on. waitUntil()
 * does the polling as an action of the page; the process methods only differ in the state they
 * test. If the page goes away earlier, by its time limit or otherwise, the follow-up never runs.
 */
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/stage/node.h"
#include "logic/busy_waits.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"

namespace {

using engine::call;
using engine::sequence;
using engine::wait;

constexpr float kUnseenFor = 0.5f;  // a quick answer shows no page at all

void hideAtFirst(engine::Node& page) {
  page.setVisible(false);
  page.run(sequence({wait(kUnseenFor), engine::show()}));
}

// The test is an action of the page, so whatever takes the page away ends the wait.
void waitUntil(engine::Node& page, std::function<bool()> isThere, std::function<void()> then) {
  const auto test = [isThere = std::move(isThere), then = std::move(then)](engine::Node* node) {
    if (!isThere()) return;
    const std::function<void()> goOn = then;  // this function goes with the page's actions
    // The page goes before the follow-up runs, so that one may put up the same page again.
    node->removeFromParent();
    if (goOn) goOn();
  };
  page.run(engine::repeatForEver(sequence({wait(0.01f), engine::callWithNode(test)})));
}

}  // namespace

void waitBehind(engine::Node* page, std::function<bool()> isThere, std::function<void()> then) {
  if (!page) return;
  hideAtFirst(*page);
  waitUntil(*page, std::move(isThere), std::move(then));
}

engine::Node* Logic::activityWaitPage(engine::Node* layer) {
  constexpr int kAboveAll = 1000;
  engine::Node* page = screenHooks().busyPage();
  if (!page) return nullptr;
  // There is one page, and it may still serve another wait.
  page->removeFromParent();
  // Actions of an earlier wait would otherwise go on, and its time limit could remove the page
  // under the new one.
  page->stopAllActions();
  if (layer) {
    layer->addChild(page, kAboveAll, "waitlayer");
  } else {
    pageLoading(true);
  }
  screenHooks().blockWhileBusyPageHidden();
  screenHooks().showBusyPageCloseButton(false);
  // Counted from the start, the page shows at 0.5 seconds, gets its close button at 3 and removes
  // itself with a tip at 10.
  page->run(sequence({wait(kUnseenFor), engine::show(), call([] { screenHooks().resumeBusyPageSpine(); }),
                      wait(2.5f), call([] { screenHooks().showBusyPageCloseButton(true); }), wait(7),
                      engine::removeSelf(), call([] { screenHooks().showtipShortTime("net_busy"); })}));
  return page;
}

void Logic::activityProcess(engine::Node* page, const std::function<void()>& then, int awaited) {
  if (!page) return;
  if (awaited != SubmitState::tasks) hideAtFirst(*page);
  const auto isThere = [this, awaited] {
    // For tasks the state alone is not enough: while the event id is -1, the timed task has not
    // come and the wait goes on.
    const bool lacksTimedTask = awaited == SubmitState::tasks && taskTimeConfig.info.getEventId() == -1;
    return getActivitySumbit() == awaited && !lacksTimedTask;
  };
  waitUntil(*page, isThere, then);
}

void Logic::fuxianProcess(engine::Node* page, const std::function<void()>& then, FuXianSubmitType awaited) {
  if (!page) return;
  // A wait for a confirmation leaves the page's visibility as it is.
  if (awaited != FuXianSubmitType::confirmed) hideAtFirst(*page);
  const auto enter = [then] {
    engine::log("Fxlog text:enter scene!");
    if (then) then();
  };
  waitUntil(
      *page, [this, awaited] { return getFuxianSumbitState() == awaited; }, enter);
}

void Logic::touchChange(float) {
  setTouch(false);
  if (timerNode)
    timerNode->scheduleOnce("touchchange", 1, [this] { setTouch(true); });  // else the start does it
}
