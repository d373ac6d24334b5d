#pragma once

#include <map>
#include <string>

#include "net/model_base.h"

// The player's best result in one level. As text: the five fields as 32 bits each, lowest byte first.
class PassRec : public engine::Counted, public Serialization {
 public:
  static constexpr size_t kTextSize = 20;
  enum Upload : int { refused = -2, onItsWay = -1, toBeSent = 0, accepted = 1 };

  FIELDS_OF(PassRec)
  FIELD(int, lv, Lv, unmapped)
  FIELD(int, score, Score, unmapped)
  FIELD(int, star, Star, unmapped)
  FIELD(int, passNumb, PassNumb, unmapped)
  FIELD(int, isUp, isUp, unmapped)  // an Upload

  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;  // only a text of the right size
};

// All of them, by level. As local text: the records' texts one after the other. Both readers leave out what
// cannot be true.
class PassListRec : public ModelBase {
 public:
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;
  // The server's form, "lv#star#score,lv#star#score". An empty one is refused.
  bool parse2(const std::string& text);

  PassRec* findPassrec(int lv) const;  // null when the level was never passed

  std::map<int, engine::Held<PassRec>> records;
};
