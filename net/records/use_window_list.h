#pragma once

#include <string>
#include <vector>

#include "net/model_base.h"

// How often a gift window was used. As text its numbers, "7,0,0,0,3,1,2,1,0,5,0,3".
class UseWindowItem : public ModelBase {
 public:
  FIELDS_OF(UseWindowItem)
  FIELD(int, giftID, GiftID, column(0))
  // The window shows for dTime seconds from cTime on, then is away for jTime, and so on. cTime is
  // -1 or 0 until the first time.
  FIELD(int, cTime, CTime, column(1))
  FIELD(int, dTime, DTime, column(2))
  FIELD(int, jTime, JTime, column(3))
  FIELD(int, counts, Counts, column(4))             // uses left
  FIELD(int, dayCounts, DayCounts, column(10))      // uses that come back every day
  FIELD(int, limitCounts, LimitCounts, column(11))  // uses in all
  FIELD(int, flag, Flag, column(5))                 // 0: used up or switched off
  FIELD(int, priority, Priority, column(9))         // the lowest shows first
  FIELD(int, dCounts, DCounts, column(6))           // times it may show in a day
  FIELD(int, dUCounts, DUCounts, column(7))         // times it showed on the day
  FIELD(int, dDate, DDate, column(8))               // 20190305

  bool encode(std::string& text) override;
  // Older texts lack the last one or two numbers, which then stay as they are.
  bool parse(const std::string& text) override;
};

// All of them, each followed by "~" in the text.
class UseWindowList : public ModelBase {
 public:
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;

  // Takes a use: 0 when none is left, 1 when that was the last one for ever, else -1.
  int subOneTime(int id);
  engine::Held<UseWindowItem> getUseItemByGId(int id) const;  // null when there is none

  std::vector<engine::Held<UseWindowItem>> items;
};
