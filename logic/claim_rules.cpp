/*
 * Tells for each kind of claim whether its reward was already taken, going by a reply of the
 * server. kRules ties a kind to its commands, to a reader that turns the reply into taken, open or
 * untold, to a function that asks for that reply and, for some kinds, to one that marks the reward
 * in the game's own records. Untold means that this reply settles nothing. Some readers and
 * markers also compare the claim with the event or activity that Logic knows, since a record may
 * belong to another one.
 */
#include "logic/claim_rules.h"

#include <algorithm>

#include "framework/numbers.h"
#include "logic/juice_event.h"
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

// There is no flag to read here: the id standing in the friends list is the sign that it was
// taken.
ClaimState invitee(const FriendsList& reply, const Claim& claim) { return stateIf(reply.has(claim.id)); }

ClaimState invitedFriend(const ShareBindListRsp& reply, const Claim& claim) {
  const auto found =
      std::ranges::find(reply.friends, claim.id, [](const auto& invited) { return invited->getUid(); });
  if (found == reply.friends.end()) return ClaimState::untold;
  const std::vector<int>& tiers = (*found)->getStates();
  // Levels count from 0, and one beyond the list is still open: with the states {1, 0}, level 0 is
  // taken, while 1 and 2 are open.
  return stateIf(claim.level < std::ssize(tiers) && tiers[static_cast<size_t>(claim.level)] != 0);
}

ClaimState systemMail(const XtPost& reply, const Claim& claim) {
  // A mail that is no longer listed counts as taken, so a failed reply must be sorted out first.
  return reply.result != 0 ? ClaimState::untold : stateIf(!reply.getRewardById(claim.id));
}

ClaimState letter(const MsgList& reply, const Claim& claim) {
  const Msg* message = reply.getMsgById(claim.id);
  return stateIf(!message || message->getState() == kTaken);
}

// The server's count is of the running month or week; the id says of which.
ClaimState calendarDay(const SignRspInfo& reply, const Claim& claim) {
  // The id is an index into this list, so the order matters. With id 1 and a weeklycount of 3,
  // level 3 is taken and level 4 is open; an index of 4 or more is untold.
  const int counts[] = {reply.monthcount, reply.weeklycount, reply.monthrecount, reply.videocount};
  const auto step = static_cast<size_t>(std::max(leadingInt(claim.id), 0));
  if (!reply.isKnown || step >= std::size(counts)) return ClaimState::untold;
  return stateIf(counts[step] >= claim.level);
}

// A tree that has grown to its next level is unripe with all its fruit. A damaged note lacks them.
ClaimState harvest(const FruitInfo& reply, const Claim& claim) {
  if (reply.optid != claim.player) return ClaimState::untold;
  // For a claim of 2000 fruit, a tree without isGrab is taken with 1500 and open with 2000. If
  // isGrab holds, the claim is open whatever the count.
  return stateIf(!claim.goods.empty() && !reply.isGrab() && reply.numb < claim.goods.front().count);
}

ClaimState teamTasks(const TaskListRsp& reply, const Claim&) { return stateIf(!reply.hasRewards()); }

// Events and activities follow each other, and the next one's record knows nothing of what was taken before.
// A reward that nobody can claim any more counts as taken.

bool isReached(const Claim& tiers, int juice) { return juiceLevel(juice) >= tiers.level; }

// With too little juice for the tiers, it is a later event's record.
ClaimState juiceTiers(const ActivityGetRsp& reply, const Claim& claim) {
  const ActionInfo& info = reply.info;
  // If the running event's juice doesn't reach level 3, a claim of level 3 is looked up in the
  // last event. It is open there if that juice reached 3 and the reward level is only 2. If that
  // juice didn't reach 3 either, the claim is from a still earlier event and counts as taken.
  if (isReached(claim, info.getTotalJuice())) return stateIf(info.getRewardLevel() >= claim.level);
  return stateIf(info.getLastRewardLevel() >= claim.level || !isReached(claim, info.getLastTotalJuice()));
}

// An older version noted no event, and no activity either: then it is the known one.
bool isOfLastEvent(const Claim& claim, const ActionInfo& info) {
  return claim.id.empty() || claim.id == std::to_string(info.getLastTotalJuice());
}

// The medals do not say which event was the last one: the new day's record does.
ClaimState lastJuiceRank(const ActivityMedalRsp& reply, const Claim& claim) {
  const Logic& logic = *Logic::getInstance();
  if (logic.getHdNewday() && !claim.id.empty()) return ClaimState::untold;
  return stateIf(reply.info.getRewardLiqu() != 0 || !isOfLastEvent(claim, logic.actionInfo));
}

// Some of them may have been taken while that event was running.
ClaimState lastJuiceTiers(const ActivityGetRsp& reply, const Claim& claim) {
  constexpr int kAll = 5;
  // A reward level of 3 leaves the claim open, as the rest can still be had; only 5 closes it.
  return stateIf(reply.info.getLastRewardLevel() >= kAll || !isOfLastEvent(claim, reply.info));
}

// The id holds the cycle and then the activity: "2#17" gives 17, and a plain "2" gives 0, for no
// activity noted.
int activityOf(const Claim& cycle) {
  const std::vector<int> numbers = splitNumbers(cycle.id, "#");
  return numbers.size() < 2 ? 0 : numbers[1];
}

// The record does not say of which activity it is. Once the known one is over, it may be the next one's.
ClaimState activityCycle(const ActionData& reply, const Claim& claim) {
  constexpr int kRunning = 1;
  if (reply.result != 0) return ClaimState::untold;
  const ClaimState state = stateIf(reply.rewardIfGet(leadingInt(claim.id)));
  const ActionConfig& known = Logic::getInstance()->action.config;
  const int activity = activityOf(claim);
  if (activity == 0) return state;
  if (known.getID() == 0) return ClaimState::untold;
  if (known.getID() != activity) return ClaimState::taken;
  // Taken can be believed even when the activity is over, since the next one's record starts with
  // nothing taken. Open can't, as it may come from that new record.
  return state == ClaimState::open && known.getHdState(false) != kRunning ? ClaimState::untold : state;
}

ClaimState sideLineChest(const FxInfoGet& reply, const Claim& claim) {
  return stateIf(reply.info.giftCanGet(leadingInt(claim.id)));
}

// Makes readers of different reply types fit one type of function pointer, so that they can share
// a table. The lambda deduces Reply from the signature of kRead, and a message of another type is
// untold instead of being misread.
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
// nt_login is given no callback here, so done is dropped without a call.
void askByLogin(Logic& logic, Logic::Done) { logic.nt_login(); }
// The harvest reader accepts only a reply whose optid is the claim's player, so the request has to
// name the player's own tree.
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

// An owed reward is found by its source and a level. For an activity the level is the cycle; the
// juice event has one fixed level for the rank and one for the juice.
void markOwed(Logic& logic, OwedBy source, int level) {
  logic.changeXtRewardState(static_cast<int>(source), level, kTaken);
  logic.dispatchEventDelay(Event::systemMailChanged, 0);
}

void markTeamTasks(Logic& logic, const Claim&) { logic.taskList.clearRewards(); }

void markJuiceTiers(Logic& logic, const Claim& claim) {
  const ActionInfo& own = logic.actionInfo;
  // The reward level is only ever raised. If the running event hasn't reached these tiers, the
  // claim belongs to an earlier one and the current record stays as it is.
  if (isReached(claim, own.getTotalJuice()) && own.getRewardLevel() < claim.level)
    logic.changeRewardLevel(claim.level);
}

void markLastJuiceRank(Logic& logic, const Claim& claim) {
  // Without this check, a late claim from an older event would mark the last event's rank reward
  // as taken.
  if (!isOfLastEvent(claim, logic.actionInfo)) return;
  logic.activityMedal.info.setRewardLiqu(kTaken);
  markOwed(logic, OwedBy::juiceEvent, kOwedForRank);
}

void markLastJuiceTiers(Logic& logic, const Claim& claim) {
  if (!isOfLastEvent(claim, logic.actionInfo)) return;
  logic.changeLastRewardState();
  markOwed(logic, OwedBy::juiceEvent, kOwedForJuice);
}

void markActivityCycle(Logic& logic, const Claim& claim) {
  // Cycle numbers say nothing about their activity: "2#17" must not mark cycle 2 while another
  // activity is the known one. A claim without an activity is taken to be of the known one.
  if (const int activity = activityOf(claim); activity != 0 && activity != logic.action.config.getID())
    return;
  const int cycle = leadingInt(claim.id);
  logic.actionData.rewardGet(cycle);
  markOwed(logic, OwedBy::activity, cycle);
}

void markSideLineChest(Logic& logic, const Claim& claim) { logic.fxBase.giftGet(leadingInt(claim.id)); }

// A kind without a marker, such as invitee or harvest, has nothing to mark here, so test for one
// before calling it. Two kinds may wait for the same reply: juiceData answers both juiceTiers and
// lastJuiceTiers.
constexpr ClaimRule kRules[] = {
    {Claim::binding,
     "binding",
     {Command::bindReward},
     Command::login,
     reading<binding>,
     askByLogin,
     markBinding},
    {Claim::invitee,
     "invitee",
     {Command::bindInviter},
     Command::friendList,
     reading<invitee>,
     ask<FriendsListReq>},
    {Claim::invitedFriend,
     "invitedFriend",
     {Command::inviteReward},
     Command::invitedFriends,
     reading<invitedFriend>,
     ask<ShareReqBindList>},
    {Claim::systemMail,
     "systemMail",
     {Command::takeMailReward},
     Command::systemMail,
     reading<systemMail>,
     ask<MsgXtggReq>,
     markSystemMail},
    {Claim::letter,
     "letter",
     {Command::answerMail, Command::answerMails},
     Command::mailList,
     reading<letter>,
     ask<MsgListReq>,
     markLetter,
     true},
    {Claim::calendarDay,
     "calendarDay",
     {Command::submitSignIn},
     Command::signInState,
     reading<calendarDay>,
     ask<SignInfoRsp>,
     nullptr,
     true},
    {Claim::harvest, "harvest", {Command::harvest}, Command::fruitInfo, reading<harvest>, askForOwnTree},
    {Claim::teamTasks,
     "teamTasks",
     {Command::takeTeamReward},
     Command::teamTasks,
     reading<teamTasks>,
     ask<TaskListReq>,
     markTeamTasks},
    {Claim::juiceTiers,
     "juiceTiers",
     {Command::submitJuiceData},
     Command::juiceData,
     reading<juiceTiers>,
     ask<&Logic::nt_getActivity>,
     markJuiceTiers},
    {Claim::lastJuiceRank,
     "lastJuiceRank",
     {Command::submitJuiceMedal},
     Command::juiceMedal,
     reading<lastJuiceRank>,
     ask<&Logic::nt_getActivityMedal>,
     markLastJuiceRank},
    {Claim::lastJuiceTiers,
     "lastJuiceTiers",
     {Command::takeJuiceReward},
     Command::juiceData,
     reading<lastJuiceTiers>,
     ask<&Logic::nt_getActivity>,
     markLastJuiceTiers},
    {Claim::activityCycle,
     "activityCycle",
     {Command::submitActivityData},
     Command::activityData,
     reading<activityCycle>,
     ask<&Logic::nt_HdDataGet>,
     markActivityCycle},
    {Claim::sideLineChest,
     "sideLineChest",
     {Command::submitSideLineData},
     Command::sideLineData,
     reading<sideLineChest>,
     ask<&Logic::nt_FxDataGet>,
     markSideLineChest},
};

// The kind serves as the index of its rule, so a new kind needs its entry at the same place as in
// the enum. Both checks fail the build otherwise.
static_assert(std::size(kRules) == Claim::kindCount, "a kind of claim has no rule");
static_assert(std::ranges::all_of(kRules, [](const ClaimRule& rule) { return &rule == &kRules[rule.kind]; }),
              "the rules are not in the order of their kinds");

}  // namespace

// The span points to a table that lives as long as the program, so it may be kept.
std::span<const ClaimRule> claimRules() { return kRules; }
