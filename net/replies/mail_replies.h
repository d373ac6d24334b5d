#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

// The mail box: messages of other players that wait for an answer, and the replies to answers.

class Msg : public ModelBase {
 public:
  enum Kind : int {  // getType()
    friendRequest = 1,
    friendNotice = 2,  // state 0: the own request was accepted
    livesAsked = 3,
    livesGiven = 4,
    treeHouseInvitation = 5,
    firstNotice = 6,  // these two are never shown
    secondNotice = 7,
    treeHelpAsked = 8,
    treeHelpGiven = 9,
  };
  enum Answer : int { accept = 0, refuse = 1 };
  enum Handled : int { pending = 0, accepted = 1, refused = 2 };

  FIELDS_OF(Msg)
  FIELD(std::string, msgid, Msgid, required("msgid"))
  FIELD(std::string, id, Id, required("id"))  // of the player who sent it
  FIELD(std::string, name, Name, key("name"))
  FIELD(std::string, head, Head, key("head"))
  FIELD(std::string, optid, Optid, key("optid"))
  FIELD(int, type, Type, required("type"))
  FIELD(int, state, State, required("state"))
  VALUE(int, handled, unmapped)  // a Handled
  bool parsejson(JsonValue& value) override;
};

class MsgList : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override { return fields::readArray(messages, value); }

  Msg* getMsgById(const std::string& msgid) const;  // null when there is none
  // Both lists share their messages afterwards.
  void setData(const MsgList& newer) { messages = newer.messages; }
  // What waits in the mail box for the red dot: these messages and the system's posts and rewards.
  int getUnDoNumb() const;

  std::vector<engine::Held<Msg>> messages;
};

// How the answer to a message went, and the answers to several at once.
class MsgHandleRsp : public ModelBase {
 public:
  FIELDS_OF(MsgHandleRsp)
  VALUE(int, result, required("result"))
  VALUE(int, type, required("type"))
  VALUE(int, pos, key("pos"))
  bool parsejson(JsonValue& value) override;
};
class MtMsgHandleRsp : public ModelBase {
 public:
  FIELDS_OF(MtMsgHandleRsp)
  VALUE(int, result, required("result"), 1)
  VALUE(int, type, required("type"))
  bool parsejson(JsonValue& value) override;
};
class BackMsgHandleRsp : public ModelBase {
 public:
  FIELDS_OF(BackMsgHandleRsp)
  VALUE(int, result, required("result"), 1)
  bool parsejson(JsonValue& value) override;
};

// The reward of a system post was collected.
class MsgRewardSubmitRsp : public DefaultMsg {};
