#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/config/config_tool.h"

// An item that is sold for diamonds.
class CfgShopinfo {
 public:
  FIELDS_OF(CfgShopinfo)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, name, Name, column(1))
  FIELD(int, toolId, EnId, column(2))
  FIELD(int, price, Price, unmapped)  // whole diamonds, from the item; 0 without one
  FIELD(int, cut, Cut, column(4))
  FIELD(std::string, itemId, Itemid, column(5))                    // its name in reports
  FIELD(const CfgToolInfo*, tool, CfgToolInfo, unmapped, nullptr)  // null when there is no such item

  void init(const table::Cells& cells);
};

// Diamonds that are sold for money.
class CfgShopDiamond {
 public:
  FIELDS_OF(CfgShopDiamond)
  FIELD(int, id, Id, column(0))
  FIELD(int, diamonds, BCounts, column(2))
  FIELD(int, extra, GCounts, column(3))
  FIELD(float, price, Price, column(4))
  FIELD(int, mode, Mode, column(5))
  FIELD(std::string, icon, Icon, column(6))
  FIELD(std::string, itemId, Itemid, column(7))
  FIELD(int, feeId, FeeId, column(1))  // in the price list of the payment channel
  FIELD(int, payMode, PayMode, unmapped)

  void init(const table::Cells& cells);
};

// Several items for one price.
class CfgShopGift {
 public:
  FIELDS_OF(CfgShopGift)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, cnName, CnName, column(1))
  FIELD(std::vector<const CfgToolInfo*>, tools, CfgTools, unmapped)  // of the ids; null for an unknown one
  FIELD(std::vector<int>, ids, Ids, column(2))
  FIELD(std::vector<int>, counts, Counts, column(3))
  FIELD(float, oldPrice, OldPrice, column(4))
  FIELD(float, price, Price, column(5))
  FIELD(std::string, cnMess, CnMess, column(6))
  FIELD(std::string, itemId, Itemid, column(7))
  FIELD(std::string, enName, EnName, column(8))
  FIELD(std::string, enMess, EnMess, column(9))
  // In the language of the edition
  FIELD(std::string, name, Name, unmapped)
  FIELD(std::string, mess, Mess, unmapped)

  void init(const table::Cells& cells);
};

// What the shop sells: config/ConfigShop.csv, ConfigShop1.csv (gift packs) and ConfigShop2_ios.csv
// (diamonds). The items must be loaded before.
class ConfigShop : public CSingleton<ConfigShop> {
 public:
  bool loadData();
  // By its own id, or by that of its item.
  const CfgShopinfo* getShopinfo(int id, bool byItem) const;
  const CfgShopGift* getShopGiftinfo(int id) const { return gifts.find(id); }
  std::map<int, CfgShopDiamond> getDiamondCfgByFeeid(int feeId) const;
  int getDiamondByPrice(int price) const;  // diamonds; 0 when nothing has that price

  table::Keyed<CfgShopinfo> items;
  table::Keyed<CfgShopDiamond> diamonds;
  table::Keyed<CfgShopGift> gifts;
};
