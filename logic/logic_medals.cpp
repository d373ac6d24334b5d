/*
 * Counts the medals of the juice event and keeps the medal levels shown in the profile. A count
 * that meets a threshold passes from addActivityMedal to setActivityMedalLevel, which stores the
 * medal's id, saves the profile's medals and sends them to the server. Event medals and profile
 * medals are submitted by separate requests.
 */
#include "Classes/config/config_event.h"
#include "Classes/config/config_medal.h"
#include "engine/base/text_format.h"
#include "logic/logic.h"
#include "logic/thresholds.h"
#include "net/requests/event_requests.h"
#include "net/requests/task_requests.h"

namespace {

void submit(const ActivityMedalInfo& info, Logic::Done done = {}) {
  ActivityMedalReq request;
  request.medal = info.getMedal();
  request.rewardliqu = info.getRewardLiqu();
  request.send(std::move(done), false);
}

void profileChanged(Logic& logic) {
  logic.saveGameMedalData();
  logic.nt_sumbitGameMedal();
}

}  // namespace

// --- In the juice event ---

int Logic::getMedalLevel(int medals) { return levelAmong(ConfigEvent::getInstance()->medalNum, medals); }

// Medals come one at a time, so each threshold is met exactly.
void Logic::addActivityMedal(int n) {
  constexpr int kLevels = 5;
  activityMedal.info.addMedal(n);
  const std::vector<int>& thresholds = ConfigEvent::getInstance()->medalNum;
  const auto met = std::ranges::find(thresholds, activityMedal.info.getMedal());
  // Meeting the third threshold gives 2 + 1 = level 3. A count between two thresholds changes
  // nothing, nor does a threshold after the fifth.
  const int level = static_cast<int>(met - thresholds.begin()) + 1;
  if (met != thresholds.end() && level <= kLevels) setActivityMedalLevel(level);
}

void Logic::nt_getActivityMedal(Done done) { ActivityMedalGetReq().send(std::move(done), false); }
void Logic::nt_submitActivityMedal() { submit(activityMedal.info); }

void Logic::nt_submitActivityMedal(const ActivityMedalRsp& changed, Done done) {
  setActivitySumbit(SubmitState::waiting);
  // Sends the figures of the given reply, not those in activityMedal.
  submit(changed.info, std::move(done));
}

// --- In the profile ---

void Logic::setActivityMedalLevel(int level) {
  const int id = ConfigMedal::getInstance()->getIdByIndex(level);
  // An index without a valid id leaves the profile as it was, and nothing is saved or sent.
  if (id < 1) return;
  gameMedal.setActivityLevel(id);
  profileChanged(*this);
}

void Logic::setFxMedalLevel(int level) {
  if (level < 1) return;
  gameMedal.setFxLevel(level);
  profileChanged(*this);
}

void Logic::nt_getGameMedal() { GameMedalGetReq().send(false); }

void Logic::nt_sumbitGameMedal() {
  GameMedalSubmitReq request;
  // Both levels travel in one text: 3 and 12 become "3#12".
  request.medal = engine::fillText("%d#%d", {gameMedal.getActivityLevel(), gameMedal.getFxLevel()});
  request.send(false);
}
