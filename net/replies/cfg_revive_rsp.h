#pragma once

#include <string>
#include <vector>

#include "net/replies/configured_items.h"

// What the game proposes when a level is about to be lost, or lives or fruit run out: something for
// money, for a video or for a share. ConfigRevive chooses among the offers by the conditions here;
// a range is open at its low end: {10, 20} is 11 to 20.
class CfgReviveItem : public ModelBase {
 public:
  static constexpr const char* kTable = "config/ConfigRevive.csv";
  static constexpr size_t kCellsNeeded = 20;  // the last one is there only in save files

  FIELDS_OF(CfgReviveItem)
  FIELD(int, id, Id, key("id") | column(0))  // its thousands are the window that it is for
  FIELD(int, on, Switch, key("switch1") | column(1))
  FIELD(std::vector<int>, toolIds, Item, key("item") | column(2))
  FIELD(std::vector<int>, counts, Num, key("num") | column(3))
  FIELD(int, price, Price, key("price") | column(4))
  FIELD(int, feeId, Fee_id, key("fee_id") | column(5))  // in the price list; 0 for free
  FIELD(std::string, text, Text, key("text") | column(6))
  FIELD(std::vector<int>, limit1, Limit1, key("limit1") | column(7))   // gold
  FIELD(std::vector<int>, limit2, Limit2, key("limit2") | column(8))   // days signed in
  FIELD(std::vector<int>, limit3, Limit3, key("limit3") | column(9))   // highest level passed
  FIELD(std::vector<int>, limit4, Limit4, key("limit4") | column(10))  // days away
  FIELD(std::vector<int>, limit5, Limit5, key("limit5") | column(11))  // days since the last purchase
  FIELD(int, priority, Priority, key("priority") | column(12))         // the lowest wins
  FIELD(int, add3step, Add3step, key("add3step") | column(13))         // free by 1: video, 2: share
  // In a level, what the paid way asks for: 1 diamonds, 2 money, 3 a pack for money
  FIELD(int, add5step, Add5step, key("add5step") | column(14))
  FIELD(int, addlives, Addlives, key("addlives") | column(15))  // outside, 1: video, 2: share, 3: money
  FIELD(int, shareLimit, Share_limit, key("share_limit") | column(16))  // shares a day
  FIELD(int, shareLimitUse, Share_limit_use, column(20))                // shares today
  FIELD(std::vector<int>, param1, Param1, key("param1") | column(17))   // levels, for offers in an event
  FIELD(std::string, param2, Param2, key("param2") | column(18))
  FIELD(std::string, param3, Param3, key("param3") | column(19))

  void init(const std::vector<std::string>& cells);
  bool parsejson(JsonValue& value) override;
  bool encode(std::string& text) override;
  void shareOneTimes() { ++shareLimitUse; }
};

class CfgReviveRsp : public ConfiguredItems<CfgReviveItem> {};
