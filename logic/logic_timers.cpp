/*
 * Sets up the periodic work under named keys, by which a timer can also be taken off again. Most
 * timers run for good, and those that need a login check it in every round. The first requests are
 * different: they try until their conditions hold, send once and remove themselves, and
 * Logic::init schedules them again for each new session.
 */
#include "engine/stage/node.h"
#include "framework/scene_manager.h"
#include "logic/claims.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "net/net.h"
#include "net/proto_base.h"

// What the game does over and over, and asks the server for, without being told to. All timers hang
// on timerNode. A request that comes before the login is dropped, and the next round repeats it.

namespace {

void askForTasks(Logic& logic) {
  logic.nt_getTimeTaskConfig();
  if (logic.taskDaily.tasks.empty()) logic.nt_getDailyTask();
  if (logic.taskTime.getTargetNum() == 0) logic.nt_getTimeTask();
}

void askForMedalsAndRanks(Logic& logic) {
  logic.nt_getGameMedal();
  logic.nt_rankListQg(99, "");
  logic.nt_rankListSp();
}

}  // namespace

void Logic::scheduleTimers() {
  const auto every = [this](float seconds, const char* key, std::function<void()> task) {
    timerNode->schedule(key, engine::TimerPlan::every(seconds), [task = std::move(task)](float) { task(); });
  };
  const auto everyWhileLoggedIn = [&](float seconds, const char* key, std::function<void()> task) {
    // The login is tested when the timer fires, so these timers can be set up before it. `this`
    // and the task are captured by value because the locals of scheduleTimers are gone by then.
    every(seconds, key, [this, task = std::move(task)] {
      if (getIsLogin()) task();
    });
  };

  every(1, "logic", [this] { update(1); });
  // The period is chosen once, here, so what isAli() answers must be settled before this call.
  everyWhileLoggedIn(isAli() ? 15 : 120, "submit", [this] {
    nt_submitdata(false, false);
    friendsSts.updata(static_cast<int64_t>(getCurrDt() / 1000));
  });
  every(5, "issaveplayer", [this] { saveWhatWaits(); });
  everyWhileLoggedIn(600, "submit_force", [this] { nt_submitdata(true, false); });
  everyWhileLoggedIn(60, "msglist", [this] {
    // The whole round is left out while a level is being played.
    if (SceneManager::getInstance()->getRunningSceneTag() == kSceneLevel) return;
    nt_fruitinfo("");
    nt_if_msglist();
    nt_sharebindlist();
    claims::askForStates(*this);
  });
  everyWhileLoggedIn(5, "controllist", [this] { nt_buttoncontrol(); });
  every(30, "resetEvent", [this] { resetEvent(); });
  everyWhileLoggedIn(30, "feetool", [this] {
    if (!feeTool.isNullData()) nt_submitfeetool();
  });
  everyWhileLoggedIn(60, "activity", [this] {
    if (!nt_subtmitActivity()) askForJuiceEvent(*this);  // the new day's record has not come yet
  });
  everyWhileLoggedIn(60, "sideline", [this] {
    // The change mark stays until the server confirms, so without this test a slow answer would
    // have the same record sent again each minute.
    const bool isOnItsWay = Net::getInstanse()->awaits(Command::submitSideLineData);
    if (fxBase.getDataChange() && !isOnItsWay) nt_FxDataSubmit(false);
  });
  scheduleFirstRequests();
  every(15, "get_net_time", [this] {
    // Asks until the server's time is known, then takes itself off.
    if (serverClock != 0) return timerNode->unschedule("get_net_time");
    nt_time();
  });
  everyWhileLoggedIn(300, "get_post", [this] { nt_getPostInfo(); });
}

void Logic::scheduleFirstRequests() {
  timerNode->schedule("activityget", engine::TimerPlan::every(30), [this](float) {
    if (!ProtoBase::mayBeSent()) return;
    nt_getActivity();
    nt_FxDataGet();
    nt_shareData();
    timerNode->unschedule("activityget");
  });
  timerNode->schedule("taskdata", engine::TimerPlan::every(10), [this](float) {
    // The task requests depend on a switch, so this waits for the switches to arrive; otherwise
    // the timer could end without the tasks having been asked for.
    if (!getIsLogin() || !ProtoBase::mayBeSent() || buttonControl.switches.empty()) return;
    askForTasks(*this);
    timerNode->unschedule("taskdata");
  });
  timerNode->schedule("medaldata", engine::TimerPlan::every(10), [this](float) {
    if (!getIsLogin() || !ProtoBase::mayBeSent()) return;
    askForMedalsAndRanks(*this);
    timerNode->unschedule("medaldata");
  });
}
