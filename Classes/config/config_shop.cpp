/*
 * Loads the three shop tables and completes their rows: items get their link and price from
 * ConfigTool, gift packs their item links and texts. The lookups then search the loaded rows by
 * id, item, fee id or price.
 */
#include "Classes/config/config_shop.h"

#include "framework/launch_switches.h"

void CfgShopinfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  tool = CSingleton<ConfigTool>::getInstance()->getToolInfoById(toolId);
  price = tool ? tool->diamondInt : 0;
}

void CfgShopDiamond::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // Modes 1 and 10 to 13 are kept, so 12 stays 12, while 2 becomes 0. The mode field itself keeps
  // the value from the file.
  payMode = mode == 1 || (mode >= 10 && mode <= 13) ? mode : 0;
}

void CfgShopGift::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  tools = CSingleton<ConfigTool>::getInstance()->getToolInfos(ids);
  // Such a row has no cell for enMess in column 9, so both en texts are taken from the cn ones.
  // This must come before the choice of language below.
  if (cells.size() < 10) {
    enName = cnName;
    enMess = cnMess;
  }
  name = LaunchSwitches::isEn() ? enName : cnName;
  mess = LaunchSwitches::isEn() ? enMess : cnMess;
}

bool ConfigShop::loadData() {
  items.load("config/ConfigShop.csv", &CfgShopinfo::id);
  gifts.load("config/ConfigShop1.csv", &CfgShopGift::id);
  for (CfgShopDiamond& pack : table::readList<CfgShopDiamond>("config/ConfigShop2_ios.csv")) {
    // With IsSDK() only the packs of mode 2 are taken, otherwise all of them.
    if (!LaunchSwitches::IsSDK() || pack.mode == 2) diamonds.add(pack.id, std::move(pack));
  }
  return true;
}

const CfgShopinfo* ConfigShop::getShopinfo(int id, bool byItem) const {
  if (!byItem) return items.find(id);
  for (const auto& [key, item] : items.records()) {
    if (item.toolId == id) return &item;
  }
  return nullptr;
}

std::map<int, CfgShopDiamond> ConfigShop::getDiamondCfgByFeeid(int feeId) const {
  // Several packs may share a fee id, so the result holds copies of all that match, by their own
  // id.
  std::map<int, CfgShopDiamond> found;
  for (const auto& [id, pack] : diamonds.records()) {
    if (pack.feeId == feeId) found.emplace(id, pack);
  }
  return found;
}

int ConfigShop::getDiamondByPrice(int price) const {
  for (const auto& [id, pack] : diamonds.records()) {
    // Only whole prices can match: a pack at 4.99 equals no int and is passed over.
    if (pack.price == static_cast<float>(price)) return pack.diamonds;
  }
  return 0;
}
