#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

// Sharing the game: who invited whom, and the rewards for it. Reward states are numbers in one
// text, "1#0#0#0".

// The player was bound to the one who invited him.
class ShareBindRsp : public ModelBase {
 public:
  FIELDS_OF(ShareBindRsp)
  FIELD(std::string, name, Name, key("name"))  // of the inviter, like the next two
  FIELD(std::string, userid, Userid, key("userid"))
  FIELD(std::string, headurl, Headurl, key("headurl"))
  FIELD(int, result, result, key("result"))
  bool parsejson(JsonValue& value) override;
};

// The rewards for an invited friend after one was collected.
class ShareBindRewardRsp : public ModelBase {
 public:
  FIELDS_OF(ShareBindRewardRsp)
  FIELD(std::string, state, State, key("state"))
  FIELD(std::vector<int>, states, States, unmapped)
  FIELD(std::string, optid, Optid, key("optid"))  // the friend

  bool parsejson(JsonValue& value) override;
};

// An invited friend. As text "uid~headurl~state~maxlevel".
class ShareRewardState : public ModelBase {
 public:
  FIELDS_OF(ShareRewardState)
  FIELD(std::string, uid, Uid, key("uid"))
  FIELD(std::string, headurl, Headurl, key("headurl"))
  FIELD(int, maxlevel, Maxlevel, key("maxlevel"))
  FIELD(std::string, state, State, key("state"))
  FIELD(std::vector<int>, states, States, unmapped)  // of at least four rewards

  bool parsejson(JsonValue& value) override;
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;
  void parseStates();  // after a change of the state text
};

class ShareBindListRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;
  // The friends' texts with a "," after each. Friends that can't be read are skipped.
  bool encodelocal(std::string& text);
  bool parselocal(const std::string& text);
  // Both lists share their friends afterwards.
  void setData(const ShareBindListRsp& newer) { friends = newer.friends; }

  std::vector<engine::Held<ShareRewardState>> friends;
};

// The pictures and texts to choose from when something is shared.
class ShareRsp : public ModelBase {
 public:
  FIELDS_OF(ShareRsp)
  VALUE(int, result, key("result"), 1)  // anything but 0 comes alone
  VALUE(int, type, key("type"), 1)
  VALUE(int, percent, key("percent"))

  bool parsejson(JsonValue& value) override;

  std::vector<std::string> pictures;  // addresses
  std::vector<std::string> texts;
};

class SocialFriendRsp : public DefaultMsg {};

class GiftsList : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  std::vector<std::string> codes;
};
