#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

// The message board (lyb, liu yan ban) of a tree and who grabbed its fruit. "optid" is the player
// whose tree it is; the lists of messages and grabs come in pages from 1.

class LybItem : public ModelBase {
 public:
  FIELDS_OF(LybItem)
  VALUE(std::string, id, key("id"))  // of the author, like name and wxhead
  VALUE(std::string, info, key("info"))
  VALUE(uint64_t, time, key("time"))
  VALUE(int, priv, key("priv"))  // not 0: for the board's owner only
  VALUE(std::string, name, key("name"))
  VALUE(std::string, wxhead, key("wxhead"))

  bool parsejson(JsonValue& value) override;  // the message arrives in Base64
  // A message may name one of the ready-made texts. Any thread.
  static std::string infoProcess(const std::string& text);
};

class LybGetRsp : public ModelBase {
 public:
  FIELDS_OF(LybGetRsp)
  VALUE(int, type, key("type"))
  VALUE(int, maxpage, key("maxpage"))
  VALUE(std::string, optid, key("optid"))
  VALUE(int, page, key("page"))
  VALUE(int, sum, key("sum"))        // messages on all pages
  VALUE(int, maxnum, key("maxnum"))  // messages that a player may leave on one board in a day
  VALUE(std::vector<LybItem>, entries, required("info"))

  bool parsejson(JsonValue& value) override;  // newest first

  // For the texts that fly over a visited tree: what the owner wrote since the last visit, and what
  // others wrote since the player last read a board. The second one counts as read by that.
  std::vector<LybItem> getTalkB() const;
  std::vector<LybItem> getTalkA() const;
};

class LybSendRsp : public DefaultMsg {};

class GrabRecordItem : public ModelBase {
 public:
  FIELDS_OF(GrabRecordItem)
  VALUE(std::string, id, key("id"))  // of the player who grabbed, like name and wxhead
  VALUE(uint64_t, time, key("time"))
  VALUE(int, numb, key("numb"))
  VALUE(int, numdb, key("numdb"))
  VALUE(std::string, name, key("name"))
  VALUE(std::string, wxhead, key("wxhead"))
  bool parsejson(JsonValue& value) override;
};

class GrabRecordRsp : public ModelBase {
 public:
  FIELDS_OF(GrabRecordRsp)
  VALUE(std::string, optid, key("optid"))
  VALUE(int, page, key("page"))
  VALUE(int, sum, key("sum"))
  VALUE(int, maxpage, key("maxpage"))
  VALUE(std::vector<GrabRecordItem>, entries, required("info"))

  bool parsejson(JsonValue& value) override;
};

class GrabItem : public ModelBase {
 public:
  FIELDS_OF(GrabItem)
  VALUE(std::string, id, key("id"))
  VALUE(int, numb, key("numb"))
  bool parsejson(JsonValue& value) override;
};

class GrabRankRsp : public ModelBase {
 public:
  FIELDS_OF(GrabRankRsp)
  VALUE(std::string, optid, key("optid"))
  VALUE(std::vector<GrabItem>, entries, required("data"))
  bool parsejson(JsonValue& value) override;

  void sort();  // most fruit first
};
