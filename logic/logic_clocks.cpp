#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/clock.h"
#include "engine/base/post.h"
#include "engine/stage/node.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "net/net.h"
#include "source/pelora/core/dates.h"
#include "source/pelora/core/sys_config.h"

int64_t (*Logic::deviceUptime)() = [] { return pelora::SysConfig::getInstance()->getElapsedRealtime(); };

namespace {

constexpr int kDay = 86400;
constexpr unsigned kLivesAreFull = std::numeric_limits<unsigned>::max();
constexpr int kZdEnegyTime = 1500;

int toInt(uint64_t n) { return static_cast<int>(std::min<uint64_t>(n, std::numeric_limits<int>::max())); }

// --- The parts of a tick, which lasted a number of seconds ---

// The event's days count back from its end. The server gets 10 s to begin the new one, or the next event. If
// its record does not come then, a timer repeats the question.
void countJuiceEvent(Logic& logic, int seconds) {
  constexpr int kGrace = 10;
  const int64_t left = logic.actionInfo.getTime();
  if (left <= 0) return;
  logic.actionInfo.reduceTime(seconds);
  const auto reaches = [&](int secondOfDay) { return (left + secondOfDay - 1) % kDay < seconds; };
  if (reaches(0)) logic.setHdNewday(true);
  if (reaches(kGrace)) {
    askForJuiceEvent(logic);
  } else if (left <= seconds) {  // no time counts on from here
    logic.timerNode->scheduleOnce("juiceevent", kGrace, [&logic] { askForJuiceEvent(logic); });
  }
}

void endUnlimitedEnegy(Logic& logic) {
  const uint64_t end = logic.getUnlimittime();
  if (end == 0 || static_cast<uint64_t>(engine::wallSeconds()) < end) return;
  logic.setUnlimittime(0);
  logic.savetime();
  logic.dispatchEventDelay(Event::unlimitedEnergyEnded, 0);
}

// Lives grow by the device's clock, and time.dt notes the server's time up to which they have. So the first
// answer of a later run can tell how long the device was off. 0: nobody knows.
void noteGrowth(Logic& logic, uint64_t seconds) {
  const uint64_t until = logic.timeRec.gettm_nettime();
  if (logic.serverClock == 0 && until != 0) logic.timeRec.settm_nettime(until + seconds);
}

void count(Logic& logic, int seconds) {
  const auto n = static_cast<unsigned>(seconds);
  logic.setReqfruitdt(sumWithin(logic.getReqfruitdt(), -seconds));
  logic.setPlayDt(logic.getPlayDt() + n);
  logic.setStartDt(logic.getStartDt() + n);
  logic.setfruitDt(logic.getfruitDt() + n);
  logic.setEnegyDt(logic.getEnegyDt() + n);
  logic.setEnegyUpdateDt(logic.getEnegyUpdateDt() + n);  // from kLivesAreFull it comes round to 0
  logic.setZdEnegyDt(logic.getZdEnegyDt() + n);
  logic.setbranchDt(logic.getbranchDt() + n);
  logic.fruitReportDt += static_cast<float>(seconds);
  noteGrowth(logic, n);
}

void growLives(Logic& logic) {
  PlayerInfo& player = logic.player;
  const unsigned timeOfOne = logic.getEnegyDtMax();
  if (player.isfullEnegy()) {
    logic.setEnegyDt(0);
    logic.setEnegyUpdateDt(kLivesAreFull);
  } else if (timeOfOne > 0 && logic.getEnegyDt() >= timeOfOne) {
    player.addEnegy(toInt(logic.getEnegyDt() / timeOfOne));
    logic.setEnegyDt(logic.getEnegyDt() % timeOfOne);
    logic.setissavetime(true);
    logic.setissaveplayer(true);
  } else if (logic.getEnegyUpdateDt() == kLivesAreFull) {
    logic.setEnegyUpdateDt(0);
  }
  // Time that was missed does not count for lives that are spent only now.
  if (player.isfullEnegy()) logic.timeRec.settm_nettime(0);
}

void moveClouds(Logic& logic, int seconds) {
  if (logic.getcloudDt() < 1) return;
  logic.setcloudDt(sumWithin(logic.getcloudDt(), -seconds));
  if (logic.getcloudDt() == 0) logic.dispatchEventDelay(Event::cloudReady, 0);
}

// The server confirms what was harvested; until then "k_2" tells how much is on its way there.
void reportHarvest(Logic& logic) {
  constexpr float kInterval = 180;
  if (logic.fruitReportDt < kInterval) return;
  logic.fruitReportDt = 0;
  if (logic.pendingGrabFruit < 1) return;
  logic.nt_grabfruit(logic.pendingGrabFruit);
  QMUserDefault::getInstance()->setIntegerForKey("k_2", logic.pendingGrabFruit);
}

// The server's record of the tree leads once it is there; before, the player's own does.
void growFruit(Logic& logic) {
  if (logic.getfruitDt() < logic.getfruitDtMax()) return;
  const int n = logic.genfruits(static_cast<float>(logic.getfruitDt()));
  logic.setfruitDt(0);
  PlayerInfo& player = logic.player;
  FruitInfo& tree = logic.fruitInfo;
  bool wasFull = false;
  bool isFull = false;
  if (logic.getIsFruit()) {
    wasFull = tree.numb == tree.max;
    isFull = tree.add(n);
    player.settreeFruit(tree.numb);
  } else {
    wasFull = player.gettreeFruit() == player.getTreeFruitMax();
    isFull = player.addTreeFruit(n);
    tree.numb = player.gettreeFruit();
  }
  if (!isFull || wasFull) return;
  logic.dispatchEventDelay(Event::treeFull, 0);
  tree.time = 0;
  logic.nt_fruitinfo("");
  logic.dispatchEventDelay(Event::treeFruitChanged, 0);
}

void ripenFruit(Logic& logic) {
  if (!logic.getIsFruit()) return;
  FruitInfo& tree = logic.fruitInfo;
  if (tree.cangrab != 0) {
    tree.time = 0;
  } else if (tree.time > 0) {
    --tree.time;
  }
}

// No tick comes while the game is away. 0 before the first one.
int64_t secondsSinceTick(const Logic& logic) {
  return logic.getPreDt() == 0 ? 0 : (Logic::deviceUptime() - static_cast<int64_t>(logic.getPreDt())) / 1000;
}

// The ticker sleeps with the device, and without a network nobody else would put the server's clock right.
// The player may have changed his own clock meanwhile, but not the uptime.
void wakeServerClock(Logic& logic) {
  const int64_t missed = engine::wallSeconds() - logic.localClock;
  const int64_t away = secondsSinceTick(logic);
  if (logic.serverClock > 0 && away > 0) logic.serverClock += toInt(std::clamp<int64_t>(missed, 0, away));
}

}  // namespace

void Logic::update(float) {
  const int64_t now = deviceUptime();
  const int64_t gone = (now - static_cast<int64_t>(getPreDt())) / 1000;
  // Whatever the timer's moods, a tick is a second at least; after a sleep it is the whole of it.
  const int seconds = toInt(static_cast<uint64_t>(std::max<int64_t>(gone, 1)));
  const bool countsAllUptime = getPreDt() == 0;  // the first tick after a restart of the device
  setCurrDt(static_cast<uint64_t>(now));
  setPreDt(static_cast<uint64_t>(now));
  pauseMidnightLeft = pelora::getSecondsToMidnight();

  constexpr int64_t kNoTimeYet = 9998;
  constexpr uint64_t kEndOfTime = std::numeric_limits<uint32_t>::max();  // whatever a server says
  if (getAutotime() <= kNoTimeYet)
    setAutotime(static_cast<int64_t>(std::min(player.getloginTime(), kEndOfTime)));
  setAutotime(getAutotime() + seconds);

  countJuiceEvent(*this, seconds);
  zfTimeUpdate(static_cast<float>(seconds));
  endUnlimitedEnegy(*this);
  count(*this, seconds);
  setissavetime(false);
  setissaveplayer(false);
  if (getAutotime() >= getResettime()) setResettime(getResettime() + kDay);
  growLives(*this);
  moveClouds(*this, seconds);
  if (getissavetime()) savetime();
  if (getissaveplayer()) saveplayer();
  reportHarvest(*this);
  treeTime.update(static_cast<float>(seconds));
  growFruit(*this);
  ripenFruit(*this);
  if (countsAllUptime) {  // which must not count again at the next start
    saveplayer();
    savetime();
  }
  Net::getInstanse()->update(static_cast<float>(seconds));
}

void Logic::countSecond() {
  if (serverClock > 0) ++serverClock;
  ++localClock;
}

void Logic::zfTimeUpdate(float dt) {
  for (auto& [id, tree] : hyZfInfo.infos) {
    FruitInfo& fruit = tree.fruit;
    if (fruit.time < 1 || fruit.cangrab != 0) continue;
    fruit.time = sumWithin(fruit.time, -static_cast<int>(dt));
    if (fruit.time == 0) fruit.cangrab = 1;
    if (tree.updateTime <= getAutotime()) continue;
    tree.growth += double{dt} * fruit.speed / 3600;
    const double whole = std::clamp<double>(std::floor(tree.growth), 0, std::numeric_limits<int>::max());
    tree.growth -= whole;
    fruit.numb = std::min(fruit.max, sumWithin(fruit.numb, static_cast<int>(whole)));
  }
}

void Logic::genoffline(uint64_t preSeconds) {
  const uint64_t now = static_cast<uint64_t>(deviceUptime()) / 1000;
  if (preSeconds >= now) return;  // the device was started anew
  const uint64_t gone = now - preSeconds;
  noteGrowth(*this, gone);
  const uint64_t enegyDt = gone + getEnegyDt();
  const uint64_t zdEnegyDt = gone + getZdEnegyDt();
  const auto timeOfOne = static_cast<uint64_t>(std::max(getEnegyResetDt(), 0));
  if (timeOfOne > 0) player.addEnegy(toInt(enegyDt / timeOfOne));
  player.addTreeFruit(genfruits(static_cast<float>(gone + getfruitDt())));
  player.addZdEnegy(toInt(zdEnegyDt / kZdEnegyTime));
  setfruitDt(0);
  setEnegyDt(static_cast<unsigned>(timeOfOne > 0 ? enegyDt % timeOfOne : enegyDt));
  setZdEnegyDt(static_cast<unsigned>(zdEnegyDt % kZdEnegyTime));
  setbranchDt(getbranchDt() + static_cast<unsigned>(gone));
}

bool Logic::checkRestart() const {
  constexpr int kLongest = 3 * 3600;
  return secondsSinceTick(*this) > kLongest &&
         SceneManager::getInstance()->getRunningSceneTag() > kSceneTitle;
}

void Logic::resume() {
  const bool dayChanged = pauseMidnightLeft >= 1 && (pelora::getSecondsToMidnight() > pauseMidnightLeft ||
                                                     secondsSinceTick(*this) >= kDay);
  if (timerNode) {
    timerNode->scheduleOnce("notifyresume", 2, [this, dayChanged] {
      if (dayChanged) {
        nt_getActivity();
        nt_FxDataGet();
        taskDaily.taskFlush();
      }
      pushRec.check_when_clean();
      savePushRec();
      cleanLocalNotify();
      addLocalNotifyForever();
    });
  }

  const bool isRestart = checkRestart();
  const auto goOn = [this, isRestart] {
    wakeServerClock(*this);
    // The absence counts before the player can spend what has grown in it.
    if (secondsSinceTick(*this) >= 2) update(0);
    pauseMidnightLeft = 0;
    if (isRestart && SceneManager::getInstance()->getRunningSceneTag() > kSceneTitle) {
      Net::getInstanse()->clean();
      backToTitle(true);
    }
    fixCurrentTime();
  };
  // Answers that came meanwhile still wait to be handled, and would be lost with the session.
  isRestart ? engine::post(goOn) : goOn();
}

void Logic::delay_notify_bonus() {
  if (!timerNode) return;  // the start will do it
  timerNode->schedule("addNofityBonus", engine::TimerPlan::every(5), [this](float) {
    if (!getisHome()) return;
    add_notify_bonus();
    timerNode->unschedule("addNofityBonus");
  });
}
