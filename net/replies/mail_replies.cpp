/*
 * Looks up messages by id and adds up what waits, combining this list with the rewards and posts
 * that Logic holds.
 */
#include "net/replies/mail_replies.h"

#include <algorithm>

#include "logic/logic.h"

READS_ITS_FIELDS(Msg)
READS_ITS_FIELDS(MsgHandleRsp)
READS_ITS_FIELDS(MtMsgHandleRsp)
READS_ITS_FIELDS(BackMsgHandleRsp)

Msg* MsgList::getMsgById(const std::string& msgid) const {
  const auto found = std::ranges::find(messages, msgid, [](const auto& msg) { return msg->getMsgid(); });
  return found == messages.end() ? nullptr : found->get();
}

int MsgList::getUnDoNumb() const {
  const auto waits = [](const auto& message) {
    // Refusing ends the wait just as accepting does.
    if (message->handled != 0) return false;
    const int type = message->getType();
    // Requests (1, 3, 8) wait in any state, given lives (4) only in state 0, and the other kinds
    // are not counted.
    return type == 1 || type == 3 || type == 8 || (type == 4 && message->getState() == 0);
  };
  const auto isNew = [](const auto& post) { return post->getState() == 0; };
  const Logic& logic = *Logic::getInstance();
  return static_cast<int>(
      std::ranges::count_if(messages, waits) + std::ranges::count(logic.xtRewards, 0, &XtReward::getState) +
      std::ranges::count_if(logic.xtPost.infos, isNew) + std::ranges::count_if(logic.xtPost.rewards, isNew));
}
