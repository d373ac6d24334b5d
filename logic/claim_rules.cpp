#include "logic/claim_rules.h"

#include <algorithm>

#include "framework/numbers.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "net/replies/friends_list.h"
#include "net/requests/account_requests.h"
#include "net/requests/friend_requests.h"
#include "net/requests/task_requests.h"
#include "net/requests/tree_requests.h"

namespace {

constexpr int kTaken = 1;

ClaimState stateIf(bool isTaken) { return isTaken ? ClaimState::taken : ClaimState::open; }

// --- What the replies tell ---

ClaimState binding(const LoginRsp& reply, const Claim&) { return stateIf(reply.player.getBindreward() != 0); }

ClaimState invitee(const FriendsList& reply, const Claim& claim) { return stateIf(reply.has(claim.id)); }

ClaimState invitedFriend(const ShareBindListRsp& reply, const Claim& claim) {
  const auto found =
      std::ranges::find(reply.friends, claim.id, [](const auto& invited) { return invited->getUid(); });
  if (found == reply.friends.end()) return ClaimState::untold;
  const std::vector<int>& tiers = (*found)->getStates();
  return stateIf(claim.level < std::ssize(tiers) && tiers[static_cast<size_t>(claim.level)] != 0);
}

ClaimState systemMail(const XtPost& reply, const Claim& claim) {
  return reply.result != 0 ? ClaimState::untold : stateIf(!reply.getRewardById(claim.id));
}

ClaimState letter(const MsgList& reply, const Claim& claim) {
  const Msg* message = reply.getMsgById(claim.id);
  return stateIf(!message || message->getState() == kTaken);
}

// The server's count is of the running month or week; the id says of which.
ClaimState calendarDay(const SignRspInfo& reply, const Claim& claim) {
  const int counts[] = {reply.monthcount, reply.weeklycount, reply.monthrecount, reply.videocount};
  const auto step = static_cast<size_t>(std::max(leadingInt(claim.id), 0));
  if (!reply.isKnown || step >= std::size(counts)) return ClaimState::untold;
  return stateIf(counts[step] >= claim.level);
}

// A tree that has grown to its next level is unripe with all its fruit.
ClaimState harvest(const FruitInfo& reply, const Claim& claim) {
  if (reply.optid != claim.player) return ClaimState::untold;
  return stateIf(!reply.isGrab() && reply.numb < claim.goods.front().count);
}

ClaimState teamTasks(const TaskListRsp& reply, const Claim&) { return stateIf(!reply.hasRewards()); }

ClaimState juiceTiers(const ActivityGetRsp& reply, const Claim& claim) {
  return stateIf(reply.info.getRewardLevel() >= claim.level);
}

ClaimState lastJuiceRank(const ActivityMedalRsp& reply, const Claim&) {
  return stateIf(reply.info.getRewardLiqu() != 0);
}

// Some of them may have been taken while that event was running.
ClaimState lastJuiceTiers(const ActivityGetRsp& reply, const Claim&) {
  constexpr int kAll = 5;
  return stateIf(reply.info.getLastRewardLevel() >= kAll);
}

ClaimState activityCycle(const ActionData& reply, const Claim& claim) {
  return reply.result != 0 ? ClaimState::untold : stateIf(reply.rewardIfGet(leadingInt(claim.id)));
}

ClaimState sideLineChest(const FxInfoGet& reply, const Claim& claim) {
  return stateIf(reply.info.giftCanGet(leadingInt(claim.id)));
}

template <auto kRead>
ClaimState reading(const engine::Counted& message, const Claim& claim) {
  return [&]<class Reply>(ClaimState (*read)(const Reply&, const Claim&)) {
    const auto* reply = dynamic_cast<const Reply*>(&message);
    return reply ? read(*reply, claim) : ClaimState::untold;
  }(kRead);
}

// --- How the game asks for them ---

template <class Request>
void ask(Logic&, Logic::Done done) {
  Request().send(std::move(done), false);
}
template <void (Logic::*kAsk)(Logic::Done)>
void ask(Logic& logic, Logic::Done done) {
  (logic.*kAsk)(std::move(done));
}
void askByLogin(Logic& logic, Logic::Done) { logic.nt_login(); }
void askForOwnTree(Logic& logic, Logic::Done done) {
  FruitInfoReq request;
  request.optid = logic.player.getId();
  request.send(std::move(done), false);
}

// --- Where the game's own records say that they were taken ---

void markBinding(Logic& logic, const Claim&) { logic.player.setBindreward(kTaken); }

void markSystemMail(Logic& logic, const Claim& claim) {
  if (const auto post = logic.xtPost.getRewardById(claim.id)) post->setState(kTaken);
  logic.dispatchEventDelay(Event::systemMailChanged, 0);
}

void markLetter(Logic& logic, const Claim& claim) {
  if (Msg* message = logic.getMsgById(claim.id)) message->handled = Msg::accepted;
}

void markOwed(Logic& logic, OwedBy source, int level) {
  logic.changeXtRewardState(static_cast<int>(source), level, kTaken);
  logic.dispatchEventDelay(Event::systemMailChanged, 0);
}

void markTeamTasks(Logic& logic, const Claim&) { logic.taskList.clearRewards(); }

void markJuiceTiers(Logic& logic, const Claim& claim) {
  if (logic.actionInfo.getRewardLevel() < claim.level) logic.changeRewardLevel(claim.level);
}

void markLastJuiceRank(Logic& logic, const Claim&) {
  logic.activityMedal.info.setRewardLiqu(kTaken);
  markOwed(logic, OwedBy::juiceEvent, kOwedForRank);
}

void markLastJuiceTiers(Logic& logic, const Claim&) {
  logic.changeLastRewardState();
  markOwed(logic, OwedBy::juiceEvent, kOwedForJuice);
}

void markActivityCycle(Logic& logic, const Claim& claim) {
  const int cycle = leadingInt(claim.id);
  logic.actionData.rewardGet(cycle);
  markOwed(logic, OwedBy::activity, cycle);
}

void markSideLineChest(Logic& logic, const Claim& claim) { logic.fxBase.giftGet(leadingInt(claim.id)); }

// By Claim::Kind
constexpr ClaimRule kRules[] = {
    {"binding", {Command::bindReward}, Command::login, reading<binding>, askByLogin, markBinding},
    {"invitee", {Command::bindInviter}, Command::friendList, reading<invitee>, ask<FriendsListReq>},
    {"invitedFriend",
     {Command::inviteReward},
     Command::invitedFriends,
     reading<invitedFriend>,
     ask<ShareReqBindList>},
    {"systemMail",
     {Command::takeMailReward},
     Command::systemMail,
     reading<systemMail>,
     ask<MsgXtggReq>,
     markSystemMail},
    {"letter",
     {Command::answerMail, Command::answerMails},
     Command::mailList,
     reading<letter>,
     ask<MsgListReq>,
     markLetter,
     true},
    {"calendarDay",
     {Command::submitSignIn},
     Command::signInState,
     reading<calendarDay>,
     ask<SignInfoRsp>,
     nullptr,
     true},
    {"harvest", {Command::harvest}, Command::fruitInfo, reading<harvest>, askForOwnTree},
    {"teamTasks",
     {Command::takeTeamReward},
     Command::teamTasks,
     reading<teamTasks>,
     ask<TaskListReq>,
     markTeamTasks},
    {"juiceTiers",
     {Command::submitJuiceData},
     Command::juiceData,
     reading<juiceTiers>,
     ask<&Logic::nt_getActivity>,
     markJuiceTiers},
    {"lastJuiceRank",
     {Command::submitJuiceMedal},
     Command::juiceMedal,
     reading<lastJuiceRank>,
     ask<&Logic::nt_getActivityMedal>,
     markLastJuiceRank},
    {"lastJuiceTiers",
     {Command::takeJuiceReward},
     Command::juiceData,
     reading<lastJuiceTiers>,
     ask<&Logic::nt_getActivity>,
     markLastJuiceTiers},
    {"activityCycle",
     {Command::submitActivityData},
     Command::activityData,
     reading<activityCycle>,
     ask<&Logic::nt_HdDataGet>,
     markActivityCycle},
    {"sideLineChest",
     {Command::submitSideLineData},
     Command::sideLineData,
     reading<sideLineChest>,
     ask<&Logic::nt_FxDataGet>,
     markSideLineChest},
};

}  // namespace

std::span<const ClaimRule> claimRules() { return kRules; }
