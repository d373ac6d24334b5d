/*
 * Reads the calendar's counts and dates from Logic into one snapshot; counts are clamped to 0 to
 * 1000, and day is a difference of calendar days, not of spans of 24 hours.
 */
#include "Classes/scene/sign_in/month_progress.h"

#include "Classes/scene/sign_in/continue_login_layer.h"
#include "logic/logic.h"

MonthProgress MonthProgress::now() {
  const Logic& logic = *Logic::getInstance();
  const auto count = [](int fromServer) { return std::clamp(fromServer, 0, 1000); };
  return {.signs = count(logic.get_signdays()),
          .bought = count(logic.getAlreadyBqCount()),
          .watched = count(logic.getVideoBqCount()),
          .day = ContinueLoginLayer::dayOf(logic.serverClock) -
                 ContinueLoginLayer::dayOf(logic.get_FirstMonthLoginDate()),
          .isSignedToday = logic.is_sign()};
}
