/*
 * Takes in the replies about friends, mail and invitations. Lists are copied into the Logic's own
 * records, some of them sorted and saved, and friends' pictures are fetched from there. Several
 * handlers ask for the friend list again when a reply suggests that it has changed. Binding an
 * inviter and taking an invitation reward also settle the claim that belongs to them.
 */
#include <algorithm>

#include "framework/names/items.h"
#include "logic/claims.h"
#include "logic/invite_ladder.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/tips.h"
#include "net/replies/result_replies.h"

// Friends, the mail box, and invitations by a shared link.

namespace replies {
namespace {

// --- Friends ---

void fetchHeads(Logic& logic, const FriendsList& list) {
  // Here the id is the map's key and the player sits behind a pointer, so the shared template,
  // which reads both from members of an entry, doesn't fit.
  for (const auto& [id, player] : list.playerMap)
    if (!player->getWxHead().empty()) logic.nt_download_head(id, player->getWxHead());
}

void friendList(Logic& logic, const FriendsList& reply) {
  // Ends what socialFriends() began when it set the flag and asked for this list.
  logic.setUpdatefriend(false);
  logic.friends.setData(reply);
  logic.friends.sort();
  logic.savefriends();
  fetchHeads(logic, logic.friends);
}

// Only proposals that are all new replace the old ones.
void proposedFriends(Logic& logic, const FriendsList& reply) {
  const auto isKnown = [&logic](const auto& entry) { return logic.autoFriends.has(entry.first); };
  // One known id is enough to drop the whole reply: nine new players and one old one change
  // nothing. An empty reply keeps the old proposals too.
  if (reply.playerMap.empty() || std::ranges::any_of(reply.playerMap, isKnown)) return;
  logic.autoFriends.setData(reply);
  logic.autoFriends.sort();
  fetchHeads(logic, logic.autoFriends);
  logic.savefriends_auto();
}

Ending friendRequested(Logic& logic, const AddFriendRsp& reply) {
  constexpr int kListFull = 3;
  // The extra event comes on top of the command's own, which carries the same 3 as its value.
  if (reply.getResult() == kListFull) logic.dispatchEventDelay(Event::friendListFull, 0);
  return reply.getResult();
}

void friendsOfOther(Logic& logic, FriendsListOther& reply) {
  // Sorting changes the reply itself, hence the non-const parameter; it comes first so that the
  // stored copy is in order.
  reply.sort();
  logic.friendsOther.emplace(reply.optid, reply);
  fetchHeads(logic, reply);
}

void socialFriends(Logic& logic, const SocialFriendRsp& reply) {
  if (reply.getResult() != 0) return;
  logic.setUpdatefriend(true);
  logic.nt_friendlist();
}

// --- Mail ---

void mailList(Logic& logic, const MsgList& reply) {
  logic.msgList.setData(reply);
  logic.handle_msglist();
}

// Takes the bare message, as it needs no record. The sender's callback runs twice: here with
// kBeforeEvent, and with 0 after the event.
Ending finishRequest(Logic&, Message& message) {
  tellRequest(message);
  return kDone;
}

Ending mailAnswered(Logic& logic, Message& message) {
  // The test asks whether keep() returned a value at all, not which: kDone holds 0 and still
  // counts as true. A record of another type ends quietly and the sender hears nothing.
  return keep<&Logic::msgHandle>(logic, message) ? finishRequest(logic, message) : kQuiet;
}

void systemMail(Logic& logic, const XtPost& reply) {
  if (reply.result != 0) return;
  logic.xtPost = reply;
  // An empty mail still replaces the old one, but needs no pictures and no news of a change.
  if (reply.infos.empty() && reply.rewards.empty()) return;
  logic.dlXtImage();
  logic.dispatchEventDelay(Event::systemMailChanged, 0);
}

bool mailRewardTaken(Logic& logic, const MsgRewardSubmitRsp& reply) {
  if (reply.getResult() == 0) logic.setActivitySumbit(SubmitState::mailReward);
  return reply.getResult() == 0;
}

// --- Invitations ---

// Why the server refused to bind the player to an inviter; nothing for a reason that the player is not told.
std::optional<std::string> refusalOf(const ShareBindRsp& reply) {
  switch (reply.getresult()) {
    case 4:
      return textWithName("yqhy_error3", reply.getName());
    case 5:
      return textWithName("yqhy_error4", reply.getName());
    case 6:
      return "yqhy_error5";
    case 7:
      return textWithName("yqhy_error6", reply.getName());
    default:
      // The caller then shows no tip, yet the result still goes out as the event's value.
      return std::nullopt;
  }
}

Ending inviterBound(Logic& logic, const ShareBindRsp& reply) {
  const int result = reply.getresult();
  if (result == 0) {
    logic.nt_friendlist();
    screenHooks().showBindSuccessTips(reply.getUserid(), reply.getName());
    claims::settle(logic, Claim::invitee, reply.getUserid());
  } else if (const std::optional<std::string> refusal = refusalOf(reply)) {
    logic.nt_friendlist();
    showTipInGame(logic, *refusal);
  }
  return result;
}

void invitedFriends(Logic& logic, const ShareBindListRsp& reply) {
  // Must come before setData(), which overwrites the old list that the size is compared with.
  if (reply.friends.size() != logic.inviteFriends.friends.size()) logic.nt_friendlist();
  logic.inviteFriends.setData(reply);
  logic.saveinvitefriends();
}

// Pays the tiers that the server has marked as claimed since the list was last told.
void inviteRewardTaken(Logic& logic, const ShareBindRewardRsp& reply) {
  logic.shareBindReward = reply;
  ShareRewardState* invited = invitedPlayer(logic, reply.getOptid());
  if (!invited) return;
  int total = 0;
  // The tiers due are the difference between the player's old states and the reply's, so the
  // states may only be updated after the loop. With tiers of 10 and 20 due, two rewards are shown
  // and 30 diamonds are booked at once.
  for (const int diamonds : rewardsOfTiers(*invited, reply.states)) {
    total += diamonds;
    screenHooks().showReward(Item::diamond, diamonds);
  }
  logic.up_bonus_tool(Item::diamond, total, 9, "");
  logic.addcoin(Item::diamond, total);
  // From here on these tiers count as claimed, and saving keeps it so after a new start.
  invited->setState(reply.getState());
  invited->parseStates();
  logic.saveinvitefriends();
  claims::settle(logic, Claim::invitedFriend, reply.getOptid());
}

constexpr Handler kGood[] = {
    {Command::friendList, with<friendList>},
    {Command::proposedFriends, with<proposedFriends>},
    {Command::addFriend, with<friendRequested>},
    {Command::deleteFriends, with<tellResult>},
    {Command::friendsOfOther, with<friendsOfOther>},
    {Command::socialFriends, with<socialFriends>},
    {Command::mailList, with<mailList>},
    {Command::answerMail, mailAnswered},
    {Command::answerMails, finishRequest},
    {Command::systemMail, with<systemMail>},
    {Command::takeMailReward, with<mailRewardTaken>},
    {Command::bindInviter, with<inviterBound>},
    {Command::invitedFriends, with<invitedFriends>},
    {Command::inviteReward, with<inviteRewardTaken>},
};

}  // namespace

// Without failure handlers, a failed request of this family changes nothing here and raises no
// event.
Family ofFriends() { return {kGood, {}}; }

}  // namespace replies
