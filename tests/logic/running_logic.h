#pragma once

#include "Classes/config/config_manage.h"
#include "Classes/config/config_param.h"
#include "engine/stage/node.h"
#include "engine/stage/stage.h"
#include "logic/config_revive.h"
#include "tests/logic/fresh_logic.h"

// The central logic on a device that has run for a day, with small tables: 10 lives, of which one
// comes back every 300 s, and a tree of two levels with fruit as below.
class RunningLogic : public FreshLogic {
 public:
  static constexpr int kUptime = 86400;
  static constexpr int kFruitAnHour = 3600;
  static constexpr int kMostFruit = 500;

  RunningLogic() {
    ConfigManage::getInstance();  // would load the project's tables later
    ConfigParam& param = renew<ConfigParam>();
    param.setEnegyMax(10);
    param.setEnegyTime(300);
    param.setLvLimit(9);
    param.setCloudinterval(50);
    param.setRaininterval(40);
    param.setHeight1s(10);
    param.setHeight2s(20);
    param.setHeight3s(30);
    useTree("1,2,100,,500,70,,,3600,5,,0\n2,3,200,,800,90,,,7200,6,,0\n");
    engine::setTestClock(kNow * 1000LL, kUptime * 1000LL);
    Logic::deviceUptime = engine::uptimeMillis;
    engine::Stage::restart();
  }
  ~RunningLogic() {
    renew<ConfigParam>();
    renew<ConfigRevive>();
  }

  // The game starts, and its timers count from now on.
  void start() {
    Logic::getInstance()->init();
    engine::Stage::get().frame(0);
  }
  // The game runs, a frame each second.
  static void pass(int seconds) {
    for (int i = 0; i < seconds; ++i) {
      engine::advanceTestClock(1000);
      engine::Stage::get().frame(1);
    }
  }
  // The game, or the whole device, is away.
  static void sleep(int seconds) { engine::advanceTestClock(seconds * 1000LL); }
  static void restartDevice(int uptime) { engine::setTestClock(engine::wallMillis(), uptime * 1000LL); }
};

// How often an event was raised, and heard in a later frame where it is delayed.
class Heard {
 public:
  explicit Heard(std::initializer_list<int> events) {
    for (const int event : events)
      Logic::getInstance()->addEventListener(event, 0, "", this,
                                             [this](int type, int, int, const std::string&) {
                                               types.push_back(type);
                                               return 0;
                                             });
  }
  ~Heard() { Logic::getInstance()->removeAllEventListenersForTarget(this); }

  std::vector<int> take() {
    engine::runPosted();
    return std::exchange(types, {});
  }

 private:
  std::vector<int> types;
};
