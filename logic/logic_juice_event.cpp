#include <algorithm>
#include <limits>

#include "Classes/config/config_event.h"
#include "framework/names/ad_positions.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "logic/packages.h"
#include "net/requests/event_requests.h"

namespace {

void submit(const ActionInfo& info, Logic::Done done = {}) {
  ActivitySubmitReq request;
  request.juice = info.getJuice();
  request.life = info.getLife();
  request.diamondbuy = info.getDiamondTime();
  request.guozibuy = info.getFruitTime();
  request.sharebuy = info.getShareTime();
  request.videobuy = info.getVideoTime();
  request.totaljuice = info.getTotalJuice();
  request.rewardlevel = info.getRewardLevel();
  request.joinbuy = info.getJoinBuy();
  request.send(std::move(done), false);
}

using Change = void (ActionInfo::*)(int);

ActionInfo changedCopy(ActionInfo info, Change change, int n) {
  (info.*change)(n);
  return info;
}

void apply(Logic& logic, Change change, int n) {
  (logic.actionInfo.*change)(n);
  logic.actionInfo.setDataChange(true);
  logic.saveActionData();
}

}  // namespace

// --- Changes. What is submitted on a new day would overwrite the lives that the server gave for it. ---

// Its change is made here once the server has confirmed it. Until then the own record counts as changed: the
// server's may have the change already, and would get it twice if it took the own one's place. A claim, which
// brings its "done", makes its change with the answer.
bool Logic::nt_subtmitActivity(const ActionInfo& changed, Done done) {
  setActivitySumbit(SubmitState::waiting);
  if (getHdNewday()) return false;
  if (!done) actionInfo.setDataChange(true);
  submit(changed, std::move(done));
  return true;
}

bool Logic::nt_subtmitActivity() {
  if (getHdNewday()) return false;
  if (actionInfo.getDataChange()) submit(actionInfo);
  return true;
}

ActionInfo Logic::ac_changeActionTime(int lives) const {
  return changedCopy(actionInfo, &ActionInfo::lifechange, lives);
}
void Logic::changeActionTime(int lives) {
  if (lives > 0) keepLifeForNewDay(*this, lives);
  apply(*this, &ActionInfo::lifechange, lives);
}

ActionInfo Logic::ac_useActivityBuy(int kind) const {
  return changedCopy(changedCopy(actionInfo, &ActionInfo::timeuse, kind), &ActionInfo::lifechange, 1);
}
void Logic::useActivityBuy(int kind) { apply(*this, &ActionInfo::timeuse, kind); }

ActionInfo Logic::ac_changeActivityJoin(int joinBuy) const {
  return changedCopy(actionInfo, &ActionInfo::setJoinBuy, joinBuy);
}
void Logic::changeActivityJoin(int joinBuy) { apply(*this, &ActionInfo::setJoinBuy, joinBuy); }

ActionInfo Logic::ac_addActivityJuice(int n) const {
  return changedCopy(actionInfo, &ActionInfo::addJuice, n);
}
void Logic::addActivityJuice(int n, int) { apply(*this, &ActionInfo::addJuice, n); }

ActionInfo Logic::ac_costActivityJuice(int n) const {
  return changedCopy(actionInfo, &ActionInfo::costJuice, n);
}
void Logic::costActivityJuice(int n) { apply(*this, &ActionInfo::costJuice, n); }

ActionInfo Logic::ac_changeRewardLevel(int level) const {
  return changedCopy(actionInfo, &ActionInfo::setRewardLevel, level);
}
void Logic::changeRewardLevel(int level) { apply(*this, &ActionInfo::setRewardLevel, level); }

void Logic::changeLastRewardState() {
  constexpr int kLastLevel = 5;
  actionInfo.setLastRewardLevel(kLastLevel);
}

void keepLifeForNewDay(Logic& logic, int lives) {
  if (logic.getHdNewday()) logic.setHdAddLife(sumWithin(logic.getHdAddLife(), lives));
}

// --- Who may play, and at what price ---

bool Logic::activityJoin() const {
  constexpr int kFreeFromLevel = 24;
  return player.getToplv() >= kFreeFromLevel || actionInfo.getJoinBuy() > 0 || actionInfo.getNewHand() > 0;
}

bool Logic::haveActivityChance() const {
  const ActionInfo& info = actionInfo;
  const bool hasLife = canJoinAction() || livesForDiamonds(info) > 0 || info.getFruitTime() > 0 ||
                       (info.getShareTime() > 0 && is_share()) ||
                       (info.getVideoTime() > 0 && isVedioAdReady(AdPosition::juiceLifeVideo));
  return hasLife && activityJoin();
}

bool Logic::isActivityNewHand() const {
  return actionInfo.getNewHand() <= 0 && actionInfo.getJuice() <= 0 &&
         actionInfo.getLife() >= ConfigEvent::getInstance()->getDefaultTimes();
}

int livesForDiamonds(const ActionInfo& info) {
  return info.diamondBuyPrices.empty() ? 0 : info.getLeftDiamondTime();
}

// The server may offer more lives than the settings know: then the first price stands until they are fewer.
// The last one stands for all further lives.
int Logic::getPriceByDiamond() const {
  const std::vector<int>& prices = actionInfo.diamondBuyPrices;
  if (prices.empty()) return std::numeric_limits<int>::max();
  const int64_t bought =
      int64_t{ConfigEvent::getInstance()->getDiamondTimes()} - std::max(actionInfo.getDiamondTime(), 1);
  return prices[std::min(static_cast<size_t>(std::max<int64_t>(bought, 0)), prices.size() - 1)];
}

// --- The record and the rankings from the server ---

void Logic::nt_getActivity(Done done) {
  nt_subtmitActivity();  // else the server's record would undo what it has not heard of
  ActivityGetReq().send(std::move(done), false);
}

void askForJuiceEvent(Logic& logic) {
  logic.nt_getActivityMedal();
  logic.nt_getActivity();
  logic.setLastActivityRankTime(0);
  logic.nt_getActivityRankAll();
}

void forgetJuiceEvent(Logic& logic) {
  logic.setHdNewday(true);
  logic.setHdAddLife(0);
  logic.actionInfo = {};
  logic.actionInfo.initData();
  logic.activityMedal = {};
  logic.saveActionData();
  logic.addActivityReward();
}

void Logic::nt_getActivityRank(int num, const std::string& package) {
  ActivityRankReq request;
  request.num = num;
  request.pckname = package;
  request.send(false);
}

void Logic::nt_getActivitySpRank() {
  if (const auto package = packageWithOwnRanking()) nt_getActivityRank(0, *package);
}

bool Logic::nt_getActivityRankAll() {
  constexpr int64_t kFresh = 600;
  constexpr int kFriends = 0, kCountry = 99;
  if (getAutotime() - getLastActivityRankTime() <= kFresh && !activityRanks.friends.empty()) return false;
  setLastActivityRankTime(getAutotime());
  nt_getActivityRank(kFriends, "");
  nt_getActivityRank(kCountry, "");
  nt_getActivitySpRank();
  return true;
}

std::pair<int, int> Logic::getActivityRankPos() const {
  const std::vector<ActivityRankInfo>& ranking = activityRanks.country;
  if (ranking.empty()) return {-1, 0};
  std::pair<int, int> next{0, 0};
  for (const size_t rank : {1, 3, 25, 50}) {
    if (ranking.size() < rank) break;
    const int64_t missing = int64_t{ranking[rank - 1].getNum()} - actionInfo.getTotalJuice();
    if (missing <= 0) break;
    next = {static_cast<int>(rank),
            static_cast<int>(std::min<int64_t>(missing, std::numeric_limits<int>::max()))};
  }
  return next;
}
