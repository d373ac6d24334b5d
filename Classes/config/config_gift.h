#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/config/config_tool.h"

// A gift pack as one payment channel sells it.
class CfgGiftInfo {
 public:
  FIELDS_OF(CfgGiftInfo)
  FIELD(int, id, ID, column(0))
  FIELD(int, position, Postion, column(1))
  FIELD(int, channel, Channel, column(2))
  FIELD(std::string, name, Name, column(3))
  FIELD(std::vector<int>, toolIds, ToolIDs, column(4))
  FIELD(std::vector<int>, toolCounts, ToolCounts, column(5))
  FIELD(int, price, Price, column(6))
  FIELD(int, looperTime, ShowLooperTimes, column(7))  // seconds that the countdown of a limited pack runs
  FIELD(std::string, text, Text, unmapped)            // in the language of the edition
  FIELD(std::string, iconPath, IconPath, column(9))
  FIELD(std::string, reportKey, UmengKey, column(11))
  FIELD(int, diamond, Diamond, column(12))  // its value in reports
  FIELD(int, discount, Discount, column(13))
  FIELD(std::vector<const CfgToolInfo*>, tools, CfgTools, unmapped)  // of the ids; null for an unknown one

  void init(const table::Cells& cells);
};

// The gift packs with windows of their own, from config/ConfigGift.csv: 1 for new players, 3 for
// a limited time, 5 at a better price. The items must be loaded before.
class ConfigGift : public CSingleton<ConfigGift> {
 public:
  void loadDate();
  // As the channel sells it through which this build is paid. All give null for an unknown pack.
  const CfgGiftInfo* getGiftInfoAuto(int id);
  const CfgGiftInfo* getGiftInfo(int id, int channel);  // or as channel 1 does
  const CfgGiftInfo* getGiftInfoDefault(int id);        // as channel 1 does; an empty pack if it does not

 private:
  std::map<int, std::map<int, CfgGiftInfo>> packs_;  // by id, then by channel
};
