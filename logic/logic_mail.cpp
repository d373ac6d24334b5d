#include <algorithm>
#include <utility>

#include "logic/after_reply.h"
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
  message.handled = answer == Msg::refuse ? Msg::refused : Msg::accepted;
  return answer == Msg::accept && message.getType() == Msg::friendRequest;
}

void friendsChanged(Logic& logic) {
  logic.setUpdatefriend(true);
  logic.nt_friendlist();
}

void finishAnswer(Logic& logic, const std::string& msgid, int answer) {
  Msg* message = logic.getMsgById(msgid);
  if (!message) return;  // a newer list lacks it
  const bool bringsLife = message->getType() == Msg::livesGiven && message->handled == Msg::pending;
  if (markAnswered(*message, answer)) friendsChanged(logic);
  if (bringsLife) logic.addenegytool_byid(message->getOptid());
}

// Asked for and given lives share a tab of the mail box, so an answer for either type takes the gifts.
void finishAnswers(Logic& logic, const Logic::Ids& msgids, int type, int answer) {
  const bool takesLives = answer == Msg::accept && (type == Msg::livesAsked || type == Msg::livesGiven);
  bool hasNewFriend = false;
  bool gotLives = false;
  for (const std::string& msgid : msgids) {
    Msg* message = logic.getMsgById(msgid);
    if (!message) continue;
    if (takesLives && message->getType() == Msg::livesGiven && message->handled == Msg::pending) {
      logic.addenegytool_byid(message->getOptid());
      gotLives = true;
    }
    hasNewFriend |= markAnswered(*message, answer);
  }
  if (hasNewFriend) friendsChanged(logic);
  if (gotLives) screenHooks().audio_enegy(1);
}

}  // namespace

// --- Messages from players ---

void Logic::nt_msglist(Done done) {
  timeRec.settm_msglist(minuteStamp());
  MsgListReq().send(std::move(done), false);
}

void Logic::nt_if_msglist(Done done) {
  if (isStale(timeRec.gettm_msglist())) return nt_msglist(std::move(done));
  if (done) done(0);
}

void Logic::handle_msglist() {
  Ids settled;
  bool hasNewFriend = false;
  const auto messages = msgList.messages;  // a listener may empty the list
  for (const auto& message : messages) {
    if (needsNoDecision(*message)) settled.push_back(message->getMsgid());
    if (message->getType() == Msg::friendNotice) {
      message->handled = Msg::accepted;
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
  MsgHandleReq request;
  request.setmsgid(msgid);
  request.setstate(answer);
  const auto finish = [this, msgid, answer] { finishAnswer(*this, msgid, answer); };
  request.send(finishingWith(finish, std::move(done)), true);
}

void Logic::nt_handlemultymsg(const Ids& msgids, int type, int answer, int, Done done) {
  if (msgids.empty()) return;
  MtMsgHandleReq request;
  request.setmsgid(joinTexts(msgids));
  request.settype(type);
  request.setstate(answer);
  const auto finish = [this, msgids, type, answer] { finishAnswers(*this, msgids, type, answer); };
  request.send(finishingWith(finish, std::move(done)), true);
}

void Logic::nt_handlemultymsg_auto(const Ids& msgids, int value, Done done) {
  if (msgids.empty()) return;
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
  nt_handlemultymsg_auto(help, 1);
  nt_msglist();
}

// --- Posts and rewards from the system ---

void Logic::nt_XtPost() { MsgXtggReq().send(false); }

void Logic::nt_XtRewardGet(const std::string& id) {
  MsgRewardGetReq request;
  request.postid = id;
  request.send(false);
}

void Logic::dlXtImage() {
  for (const auto& info : xtPost.infos) {
    const std::string name = info->getUrlName();
    if (name.empty()) continue;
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

Logic::Rewards Logic::getRewardByIdLevel(int id, int level) const {
  for (const XtReward& reward : xtRewards)
    if (reward.getId() == id && reward.getLevel() == level) return reward.rewards;
  return {};
}
