/*
 * Limits a gift to 20 a day with 300 seconds between two. getXgSt resets the record on a new day
 * and tells the wait; recXgSt notes a gift and sets the next time.
 */
#include <algorithm>

#include "framework/numbers.h"
#include "logic/logic.h"
#include "source/pelora/core/dates.h"

namespace {

constexpr int kGiftsOfADay = 20;
constexpr int kWait = 300;

}  // namespace

bool Logic::getXgSt(int& secondsLeft, int& count, int& limit) {
  limit = kGiftsOfADay;
  if (const int today = pelora::getDayOfYear(); getXgday() != today) {
    setXgday(today);
    setXgcount(0);
    setXgsec(0);
  }
  // After a flight west, or with the clock set back, the next gift would be hours away.
  setXgsec(std::min(getXgsec(), pelora::getSecondsOfDay() + kWait));
  count = std::min(getXgcount(), kGiftsOfADay);
  // After a gift at second 1000 the next is due at 1300, so at 1100 there are 200 left.
  secondsLeft = count == kGiftsOfADay ? pelora::getSecondsToMidnight()
                                      : sumWithin(getXgsec(), -pelora::getSecondsOfDay());
  return secondsLeft == 0;
}

void Logic::recXgSt() {
  if (getXgcount() < kGiftsOfADay) setXgcount(getXgcount() + 1);
  setXgsec(pelora::getSecondsOfDay() + kWait);
  savetime();
  dispatchEventDelay(Event::pigeonGiftTaken, 0);
}
