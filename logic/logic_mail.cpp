/*
 * Keeps the player's mail box in step with the server and passes on system posts and their
 * pictures. A fresh list goes through handle_msglist, which settles the letters that need no
 * choice. The player's own answers go through nt_handlemsg or nt_handlemultymsg; both look for
 * gifts of lives, hand these to the claims functions along with the request, and end in
 * finishAnswers. The methods share msgList, where the mark `handled` keeps a letter's lives from
 * being claimed again.
 */
#include <algorithm>
#include <utility>

#include "framework/names/items.h"
#include "logic/after_reply.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "logic/minute_stamp.h"
#include "logic/screen_hooks.h"
#include "net/entries.h"
#include "net/requests/friend_requests.h"

namespace {

// These only tell of something; the mail box never shows them.
bool isNotice(const Msg& message) {
  const int type = message.getType();
  return type == Msg::friendNotice || type == Msg::firstNotice || type == Msg::secondNotice;
}

// A gift in state 1 was taken already.
bool needsNoDecision(const Msg& message) {
  const bool isGift = message.getType() == Msg::livesGiven || message.getType() == Msg::treeHelpGiven;
  return isNotice(message) || (isGift && message.getState() == 1);
}

// Whether the answer has made a new friend.
bool markAnswered(Msg& message, int answer) {
  // Whatever is not a refusal marks the letter as accepted, but a new friend needs exactly the
  // answer accept to a friend request.
  message.handled = answer == Msg::refuse ? Msg::refused : Msg::accepted;
  return answer == Msg::accept && message.getType() == Msg::friendRequest;
}

void friendsChanged(Logic& logic) {
  logic.setUpdatefriend(true);
  logic.nt_friendlist();
}

void finishAnswers(Logic& logic, const Logic::Ids& msgids, int answer) {
  bool hasNewFriend = false;
  // Letters are looked up by id again, because the list may have changed since the answer was
  // given. An id that is gone is skipped.
  for (const std::string& msgid : msgids)
    if (Msg* message = logic.getMsgById(msgid)) hasNewFriend |= markAnswered(*message, answer);
  // Asked once after the loop, so accepting five requests together fetches the friend list one
  // time.
  if (hasNewFriend) friendsChanged(logic);
}

// The lives that accepting these letters brings, each of which the server gives once.
std::vector<Claim> livesIn(const Logic& logic, const Logic::Ids& msgids) {
  std::vector<Claim> lives;
  for (const std::string& msgid : msgids) {
    const Msg* message = logic.getMsgById(msgid);
    // Letters that are gone, of another type or already answered bring no claim, so a mixed batch
    // can be passed in as it is.
    if (!message || message->getType() != Msg::livesGiven || message->handled != Msg::pending) continue;
    lives.push_back({.kind = Claim::letter,
                     .id = msgid,
                     .goods = {{Item::smallEnergyDrink, drinksFrom(logic, message->getOptid())}}});
  }
  return lives;
}

}  // namespace

// --- Messages from players ---

void Logic::nt_msglist(Done done) {
  // The time is noted when asking, not when the reply comes, so nt_if_msglist counts the list's
  // age from the request on.
  timeRec.settm_msglist(minuteStamp());
  MsgListReq().send(std::move(done), false);
}

void Logic::nt_if_msglist(Done done) {
  // With a list that is fresh enough no request goes out, and done is called with 0 before this
  // method returns.
  if (isStale(timeRec.gettm_msglist())) return nt_msglist(std::move(done));
  if (done) done(0);
}

void Logic::handle_msglist() {
  Ids settled;
  bool hasNewFriend = false;
  const auto messages = msgList.messages;  // a listener may empty the list
  for (const auto& message : messages) {
    // Collected first and reported in one request after the loop.
    if (needsNoDecision(*message)) settled.push_back(message->getMsgid());
    if (message->getType() == Msg::friendNotice) {
      message->handled = Msg::accepted;
      // A friend notice is marked accepted whatever its state, but it counts as a new friend only
      // in state 0.
      hasNewFriend |= message->getState() == 0;
    }
    if (message->getType() == Msg::treeHouseInvitation)
      dispatchEvent(Event::treeHouseInvitation, 0, 0, message->getMsgid());
    if (!message->getHead().empty()) nt_download_head(message->getOptid(), message->getHead());
  }
  nt_handlemultymsg_auto(settled, 1);
  if (hasNewFriend) friendsChanged(*this);
}

void Logic::nt_handlemsg(const std::string& msgid, int answer, Done done) {
  const auto send = [msgid, answer](Done heard) {
    MsgHandleReq request;
    request.setmsgid(msgid);
    request.setstate(answer);
    request.send(std::move(heard), true);
  };
  // The id and the answer are captured by value, since the caller's string may be gone when the
  // reply comes.
  const Done next = finishingWith([=, this] { finishAnswers(*this, {msgid}, answer); }, std::move(done));
  const std::vector<Claim> lives = livesIn(*this, {msgid});
  // A letter with lives goes out through its claim, others directly, and both ways share `next`.
  // The cast gives both branches of the conditional the type void.
  lives.empty() ? send(next) : static_cast<void>(claims::send(*this, lives.front(), send, next));
}

void Logic::nt_handlemultymsg(const Ids& msgids, int type, int answer, int, Done done) {
  // With no ids nothing is sent, and done is not called.
  if (msgids.empty()) return;
  const auto isNoted = [this](const std::string& id) { return claims::isNoted(*this, Claim::letter, id); };
  // A claim that is already noted for a letter makes the list be fetched before anything is
  // answered. Of letters a, b and c with b noted, the second call gets a and c, if the new list
  // still has them. As noted ids are dropped, that call does not start with one it would have to
  // wait for.
  if (std::ranges::any_of(msgids, isNoted)) {
    return nt_msglist([=, this](int) {
      Ids open = msgids;
      std::erase_if(open, [&](const std::string& id) { return !getMsgById(id) || isNoted(id); });
      nt_handlemultymsg(open, type, answer, 0, done);
    });
  }

  // Asked for and given lives share a tab of the mail box, so an answer for either type takes the gifts.
  const bool takesLives = answer == Msg::accept && (type == Msg::livesAsked || type == Msg::livesGiven);
  const std::vector<Claim> lives = takesLives ? livesIn(*this, msgids) : std::vector<Claim>();
  // Only whether there were lives is kept, for the sound; the ids are copied. `send` below merely
  // refers to msgids, so it must not be called after this method has returned.
  const auto finish = [this, msgids, answer, gotLives = !lives.empty()] {
    finishAnswers(*this, msgids, answer);
    if (gotLives) screenHooks().audio_enegy(1);
  };
  const auto send = [&msgids, type, answer](Done heard) {
    MtMsgHandleReq request;
    request.setmsgid(joinTexts(msgids));
    request.settype(type);
    request.setstate(answer);
    request.send(std::move(heard), true);
  };
  claims::sendAll(*this, lives, send, finishingWith(finish, std::move(done)));
}

void Logic::nt_handlemultymsg_auto(const Ids& msgids, int value, Done done) {
  if (msgids.empty()) return;
  // The marking goes by type over the list as it stands at the reply, not by msgids. Gifts that
  // were reported along with the notices keep their mark.
  afterReply(*this, Command::dropMails, [this, value](int) {
    for (const auto& message : msgList.messages)
      if (isNotice(*message)) message->handled = value != 0 ? Msg::accepted : Msg::refused;
  });
  BackMsgHandleReq request;
  request.setmsgid(joinTexts(msgids));
  request.send(std::move(done), false);
}

void Logic::treeUpMsgBack() {
  Ids help;
  for (const auto& message : msgList.messages)
    if (message->getType() == Msg::treeHelpGiven) help.push_back(message->getMsgid());
  if (help.empty()) return;
  // The letters are reported before the list is asked for again. Without such letters neither
  // request is made.
  nt_handlemultymsg_auto(help, 1);
  nt_msglist();
}

// --- Posts and rewards from the system ---

void Logic::nt_XtPost() { MsgXtggReq().send(false); }

void Logic::nt_XtRewardGet(const std::string& id, Done done) {
  MsgRewardGetReq request;
  request.postid = id;
  request.send(std::move(done), false);
}

void Logic::dlXtImage() {
  for (const auto& info : xtPost.infos) {
    const std::string name = info->getUrlName();
    if (name.empty()) continue;
    // The picture's name is also the key under which a post is remembered as read, so a post
    // without one is skipped altogether.
    if (isxtpostread(name)) info->setState(1);
    nt_download_file(name, info->getPicUrl());
  }
  for (const auto& reward : xtPost.rewards)
    if (!reward->getUrlName().empty()) nt_download_file(reward->getUrlName(), reward->getPicUrl());
}

void Logic::changeXtRewardState(int id, int level, int state) {
  for (XtReward& reward : xtRewards)
    if (reward.getId() == id && reward.getLevel() == level) reward.setState(state);
}

// Gives the rewards of the first entry that fits both numbers, or none. changeXtRewardState, in
// contrast, changes all entries that fit.
Logic::Rewards Logic::getRewardByIdLevel(int id, int level) const {
  for (const XtReward& reward : xtRewards)
    if (reward.getId() == id && reward.getLevel() == level) return reward.rewards;
  return {};
}
