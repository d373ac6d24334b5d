/*
 * Grants the items of one award and flies them to their places half a second apart. addReward goes
 * through the pairs under one OneSave, then leaves the rest to a timer: it sends the goodsGranted
 * event, takes the layer away and asks PHAwardManger for the next award.
 */
#include "Classes/scene/mail/ph_award_layer.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/reward_looks.h"
#include "engine/base/clock.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "logic/one_save.h"

namespace {

constexpr float kBetweenFlights = 0.5f;

bool goesIntoBag(int id) {
  return (id >= Item::smallEnergyDrink && id <= Item::fruitCart) ||
         (id >= Item::startMoves && id <= Item::timedMagicWand);
}

}  // namespace

bool PHAwardLayer::init() {
  if (!BaseDialog::init()) return false;
  setTouchDefault(true);
  return true;
}

void PHAwardLayer::addReward(const PHAwardManger::Award& award) {
  Logic& logic = *Logic::getInstance();
  int granted = 0;
  bool showsBag = false;
  const OneSave whole(logic);
  for (const auto& [key, value] : award) {
    const int id = leadingInt(key), count = leadingInt(value);
    if (!ConfigTool::getInstance()->getToolInfoById(id)) continue;
    // The exchange runs for bag items alone: the first gets false, each later one true.
    const bool joinsBag = goesIntoBag(id) && std::exchange(showsBag, true);
    if (engine::Node* black = backdrop(); black && !goesIntoBag(id)) {  // the counters must be seen
      stopAllActions();
      black->stopAllActions();
      black->setOpacity(0);
    }
    get_anim(id, count, windowCentre(), FlightTo::bag, kBetweenFlights * granted,
             kBetweenFlights * award.size(), joinsBag);
    logic.addtool(id, count, true, logic.currentTime());
    ++granted;
  }
  // Skipped ids take no time: three granted items start at 0, 0.5 and 1 second, and this runs at
  // 2.5.
  scheduleOnce(engine::fillText("phaward%d", {engine::wallSeconds()}), kBetweenFlights * granted + 1, [this] {
    Logic::getInstance()->dispatchEvent(Event::goodsGranted, 0);
    removeFromParent();
    PHAwardManger::getInstance()->showPHAward();
  });
}
