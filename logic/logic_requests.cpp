#include "logic/logic.h"
#include "net/requests/account_requests.h"
#include "net/requests/event_requests.h"

void Logic::nt_buttoncontrol() {
  if (buttonControl.switches.empty()) ButtonControlReq().send(false);
}
void Logic::nt_getActivityMedal() { ActivityMedalGetReq().send(false); }
void Logic::nt_getActivity() { ActivityGetReq().send(false); }

bool Logic::nt_getActivityRankAll() {
  constexpr int64_t kFresh = 600;
  if (getAutotime() - getLastActivityRankTime() <= kFresh && !activityRanks.friends.empty()) return false;
  setLastActivityRankTime(getAutotime());
  for (const int ranking : {0, 99}) {
    ActivityRankReq request;
    request.num = ranking;
    request.send(false);
  }
  // TODO: nt_getActivitySpRank()
  return true;
}
