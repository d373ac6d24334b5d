/*
 * Keeps a day's count of scheduled notifications; the first check on another day sets it back to
 * 0.
 */
#include "net/records/push_rec.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "framework/numbers.h"
#include "source/pelora/core/dates.h"

READS_ITS_FIELDS(PushRec)
WRITES_ITS_FIELDS(PushRec)

uint64_t PushRec::dayday() {
  return static_cast<uint64_t>((engine::localTime().year - 1900) * 365 + pelora::getDayOfYear());
}

int PushRec::check_when_add() {
  const uint64_t today = dayday();
  curr = today == day ? std::max(curr, 0) : 0;
  day = today;
  curr = std::min(curr, max);
  return max - curr;
}

int PushRec::check_when_clean() {
  const auto now = static_cast<uint64_t>(engine::wallSeconds());
  // With max 4, curr 3 and one stamp still ahead, curr falls to 2 and 2 are left; the next-day
  // stamp is not looked at.
  const int waiting = (tm_push_enegy > now ? 1 : 0) + (tm_push_fruit > now ? 1 : 0);
  curr = sumWithin(curr, -waiting);
  return check_when_add();
}
