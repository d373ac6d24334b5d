#include "Classes/scene_manager.h"
#include "engine/stage/node.h"
#include "logic/logic.h"
#include "net/requests/account_requests.h"
#include "net/requests/friend_requests.h"
#include "net/requests/progress_requests.h"
#include "net/requests/task_requests.h"

// What the game does over and over, and asks the server for, without being told to. All timers hang
// on timerNode. A request that comes before the login is dropped, and the next round repeats it.

namespace {

constexpr int kTaskBook = 19;  // among the features that the server switches on

void askForTasks(const Logic& logic) {
  TaskTimeConfigReq().send(false);
  const bool hasTaskBook = logic.buttonControl.isOpen(kTaskBook);
  if (hasTaskBook && logic.taskDaily.tasks.empty()) TaskDailyGetReq().send(false);
  if (hasTaskBook && logic.taskTime.getTargetNum() == 0) TaskTimeGetReq().send(false);
  GameMedalGetReq().send(false);
  RankListReq ranks;
  ranks.num = 99;
  ranks.send(false);
  // TODO: nt_rankListSp()
}

}  // namespace

void Logic::scheduleTimers() {
  const auto every = [this](float seconds, const char* key, std::function<void()> task) {
    timerNode->schedule(key, engine::TimerPlan::every(seconds), [task = std::move(task)](float) { task(); });
  };
  const auto everyWhileLoggedIn = [&](float seconds, const char* key, std::function<void()> task) {
    every(seconds, key, [this, task = std::move(task)] {
      if (getIsLogin()) task();
    });
  };

  every(1, "logic", [this] { update(1); });
  everyWhileLoggedIn(isAli() ? 15 : 120, "submit", [this] {
    nt_submitdata(false, false);
    friendsSts.updata(static_cast<int64_t>(getCurrDt() / 1000));
  });
  every(5, "issaveplayer", [this] {
    if (getNeedSavePlayer()) saveplayer();
  });
  everyWhileLoggedIn(600, "submit_force", [this] { nt_submitdata(true, false); });
  everyWhileLoggedIn(60, "msglist", [this] {
    if (SceneManager::getInstance()->getRunningSceneTag() == kSceneLevel) return;
    nt_fruitinfo("");
    // TODO: nt_if_msglist()
    ShareReqBindList().send(false);
  });
  everyWhileLoggedIn(5, "controllist", [this] { nt_buttoncontrol(); });
  every(30, "resetEvent", [this] { resetEvent(); });
  // TODO: "feetool", every 30 s while logged in: nt_submitfeetool() unless feeTool.isNullData()
  everyWhileLoggedIn(60, "activity", [this] { nt_subtmitActivity(); });
  scheduleFirstRequests();
  every(15, "get_net_time", [this] {
    if (serverClock != 0) return timerNode->unschedule("get_net_time");
    TimeReq().send(false);
  });
  everyWhileLoggedIn(300, "get_post", [] { PostReq().send(false); });
}

void Logic::scheduleFirstRequests() {
  timerNode->schedule("activityget", engine::TimerPlan::every(30), [this](float) {
    if (player.getId().empty()) return;
    nt_getActivity();
    nt_FxDataGet();
    ShareGetReq().send(false);
    timerNode->unschedule("activityget");
  });
  timerNode->schedule("taskdata", engine::TimerPlan::every(10), [this](float) {
    if (!getIsLogin()) return;
    askForTasks(*this);
    timerNode->unschedule("taskdata");
  });
}
