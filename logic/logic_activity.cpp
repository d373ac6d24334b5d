/*
 * Follows a timed activity: asks for its settings and the player's record, submits changes and
 * scores, counts its periods and owes rewards for the ranks of earlier ones. A score is noted in
 * the user settings before it is sent, and the note stays until forgetSubmittedScore empties it,
 * so it can be sent again. getHdRecentId works out the period from the clock, while hdIdFlush
 * stores it and drops the data of the one before. addFruitReward goes by the stored period.
 */
#include <algorithm>
#include <numeric>

#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/activity_score.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "net/entries.h"
#include "net/requests/event_requests.h"

namespace {

constexpr int64_t kDay = 86400;
constexpr int kRunning = 1;  // ActionConfig::getHdState()
constexpr const char* kScoreKey = "activityscore";

// Which the server may lack
struct Score {
  std::string player;
  int activity = 0, period = 0, score = 0;

  // Leaves the score out, so that nt_HdPassUp can tell a better result in one period from a result
  // in another.
  bool isOfSamePeriod(const Score& other) const {
    return player == other.player && activity == other.activity && period == other.period;
  }
};

Score notedScore() {
  const auto entries = splitEntries(QMUserDefault::getInstance()->getStringForKey(kScoreKey));
  // Anything but four fields gives a blank score, whose empty player tells submitScoreAgain that
  // there is nothing to send. The order is the one that note() writes.
  if (entries.empty() || entries.front().size() != 4) return {};
  const std::vector<std::string>& fields = entries.front();
  return {fields[0], leadingInt(fields[1]), leadingInt(fields[2]), leadingInt(fields[3])};
}

void note(const Score& score) {
  const std::string text = joinTexts({score.player, std::to_string(score.activity),
                                      std::to_string(score.period), std::to_string(score.score)});
  // A blank score is stored as an empty text and not as joined zeros; this is how
  // forgetSubmittedScore clears the note.
  QMUserDefault::getInstance()->setStringForKey(kScoreKey, score.player.empty() ? "" : text);
  QMUserDefault::getInstance()->save();
}

}  // namespace

// --- Requests ---

void Logic::nt_HdActivityConfig() { ActionReq().send(false); }

void Logic::nt_HdDataGet(Done done) {
  if (actionData.getDataChange()) nt_HdDataSubmit();  // else the server's record would undo what it lacks
  ActionInfoReq().send(std::move(done), false);
}

// Before the record has come, the one here is blank; but one with changes had come in an earlier session.
void Logic::nt_HdDataSubmit(const ActionData& changed, Done done) {
  if (!getHd_GetData() && !actionData.getDataChange()) return;
  // Set before sending: if no reply comes, the next nt_HdDataGet still sees the change and submits
  // it first.
  actionData.setDataChange(true);  // until the server has told which of the two it has
  ActionInfoSubmitReq request;
  request.actionid = action.config.getID();
  request.life = changed.getLife();
  request.lifeget = changed.liftgetToStr();
  request.reward = changed.rewardToStr();
  request.send(std::move(done), false);
}

void Logic::nt_HdPassUp(int period, int score) {
  // Period 0 means that the activity hasn't begun.
  if (period < 1) return;
  const Score noted = notedScore(), fresh{player.getId(), action.config.getID(), period, score};
  // The best score of a period is kept. With 300 noted, 250 leaves the note alone and 300 is sent
  // again, while 320 replaces it. For another player, activity or period the new score replaces
  // the note even if it is lower.
  if (!noted.isOfSamePeriod(fresh) || noted.score < score) note(fresh);
  submitScoreAgain(*this);
}

void submitScoreAgain(Logic& logic) {
  const Score noted = notedScore();
  // Another player's note is neither sent nor erased here.
  if (noted.player.empty() || noted.player != logic.player.getId()) return;
  const int running = logic.action.config.getID();  // 0 until the server has told it
  // Once a different activity is known to run, the note is out of date and is dropped. While the
  // id is still 0, the score is sent all the same.
  if (running != 0 && running != noted.activity) return forgetSubmittedScore();
  ActionPassSubmitReq request;
  // Activity and period come from the note, so a score made in period 2 still counts for 2 when it
  // is sent during period 3.
  request.actionid = noted.activity;
  request.level = noted.period;
  request.score = noted.score;
  request.send(false);
}

bool isScoresCycleRunning(const Logic& logic) {
  const Score noted = notedScore();
  const ActionConfig& known = logic.action.config;
  return known.getID() == noted.activity && known.getHdState(false) == kRunning &&
         logic.getHdRecentId() == noted.period;
}

void forgetSubmittedScore() { note({}); }

void Logic::nt_HdRankGetToDay() {
  constexpr int kFresh = 600;
  // hdIdFlush must be asked first, as it also switches the period. A new period fetches at once;
  // within the same one more than 600 seconds must have passed since the last request.
  if (!hdIdFlush() && currentTime() - getHd_RankUpTime() <= kFresh) return;
  setHd_RankUpTime(currentTime());
  nt_HdRankGet(getHd_Id());
}

void Logic::nt_HdTellSubmit(const std::string& phone) {
  TellBindReq request;
  request.tellphone = phone;
  request.send(false);
}

void Logic::nt_HdTellJudge() { TellGetReq().send(false); }

// --- Periods ---

// It goes on to one period past the end, so that the last one can count as over.
int Logic::getHdRecentId() const {
  const ActionConfig& config = action.config;
  const auto periodAt = [&config](int64_t time) {
    // A cycle of 0 means one single period, and the test also keeps the division from failing.
    // With a cycle of 7 days, day 8 after the start gives 8 / 7 + 1 = 2.
    return config.getRewardCycle() == 0 ? 1
                                        : (time - config.getTimeBegin()) / kDay / config.getRewardCycle() + 1;
  };
  const int now = currentTime();
  if (now <= config.getTimeBegin()) return 0;
  // With a cycle of 7 days and the end on day 20, the end lies in period 3, so day 30 gives 4 and
  // not 5.
  return static_cast<int>(std::min(periodAt(now), periodAt(config.getTimeEnd()) + 1));
}

bool Logic::hdIdFlush() {
  const int period = getHdRecentId();
  if (period == getHd_Id()) return false;
  // clearHdData sets the stored period to 0, so the new one has to be set after it.
  clearHdData();
  setHd_Id(period);
  return true;
}

void Logic::clearHdData() {
  actionRanks.clear();
  actionRanksAsked.clear();
  setHd_HightScore(0);
  setHd_HightRank(0);
  setHd_RankUpTime(0);
  setHd_Id(0);
  setTellphone(false);
}

bool Logic::hdRankTip() const {
  return getHistoryDay(static_cast<uint32_t>(timeRec.gettm_hdranktip())) == getHistoryDay(0);
}

bool Logic::isHdCanPlay() const {
  const ActionConfig& config = action.config;
  const int now = currentTime();
  if (config.getID() < 1 || now < config.getTimeBegin() || now >= config.getTimeEnd()) return false;
  // The player's lives and the entries of lifeGet count together: 0 and {0, 2} make 2. Starting
  // from an int64_t keeps the sum in 64 bits.
  return std::accumulate(actionData.lifeGet.begin(), actionData.lifeGet.end(),
                         int64_t{actionData.getLife()}) > 0;
}

// --- Rewards for the ranks ---

Logic::Rewards Logic::getFruitRewardByRank(int rank) const {
  return countsByItem(pairItems(action.config.getRankRewardId(rank), action.config.getRankRewardNum(rank)));
}

// Only the player's own record tells what he has taken. A ranking that is missing is asked for, and its reply
// comes here again.
void Logic::addFruitReward() {
  constexpr int64_t kHour = 3600;
  const ActionConfig& config = action.config;
  if (!getHd_GetData() || config.getHdState(false) != kRunning) return;
  // The current period is left out, because its ranks can still change: with 3 stored, 1 and 2 are
  // looked at.
  for (int period = 1; period < getHd_Id(); ++period) {
    const int64_t begin = config.getTimeBegin() + (period - 1) * kDay * config.getRewardCycle();
    if (currentTime() <= begin + kHour) continue;
    const ActionRankData* board = getHdRank(period);
    // Without a ranking the rank is 0 and nothing is owed in this pass.
    const int rank = board ? board->getMyRankLevel() : 0;
    if (rank >= 1 && !actionData.rewardIfGet(period))
      oweReward(*this, OwedBy::activity, period, rank, getFruitRewardByRank(rank));
  }
  // Told once after the loop, so several periods are announced together.
  tellOwedRewards(*this);
}
