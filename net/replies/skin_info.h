#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/model_base.h"

// A decoration of the tree. Its type is where it goes; ids count within a type.
class SkinItem : public ModelBase {
 public:
  enum Status : int { locked = 0, owned = 1, worn = 2 };

  FIELDS_OF(SkinItem)
  VALUE(int, id, key("id"))
  VALUE(int, type, key("type"))
  VALUE(int, status, key("status"))
  VALUE(int, condition, key("condition"))  // a CfgSkinInfo::Condition
  VALUE(int, value, key("value"))          // the level that unlocks it, or its price
  VALUE(int, showidx, unmapped, 1)         // its place among those of its type
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  bool isActive() const { return status == worn; }
  bool isLock() const { return status == locked; }
  void setStatus(int value) { status = value; }
};

// A player's skins, one of each type worn. The own record begins as the skin table has it (init),
// learns what was saved (parselocal) and then what the server knows (combine).
class SkinInfo : public ModelBase {
 public:
  // Of a record that holds skins already, only those change. The save text is the same JSON.
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text);

  void init();
  // Makes the statuses and activeIds agree, and lets every type have a skin on if one is owned.
  void check();

  SkinItem* getSkinItem(int type, int id);  // null when there is none, like the next one
  SkinItem* getSkinItemByIdx(int type, int showidx);
  void unlockByLevel(int level);
  int getActive(int type) const;  // the id of the skin that is worn; 1 when none is
  void setActive(int type, int id);

  // Takes over what a newer record has more of. With the flag 0 a locked skin only becomes owned,
  // and Event::skinsMerged follows. What is worn is as the other one says.
  void combine(const SkinInfo& other, int flag);

  std::string optid;  // the player
  std::vector<SkinItem> items;
  std::map<int, int> activeIds;  // by type, the skin that is worn
};

class HySkinInfo : public SkinInfo {};  // of the friend (hao you) who is visited

// Buying and wearing a skin are answered with the whole record.
class SkinBuyRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  SkinInfo info;
};
class SkinUseRsp : public SkinBuyRsp {};
