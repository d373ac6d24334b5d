/*
 * Reads an offer from table cells or JSON and writes it as cells.
 */
#include "net/replies/cfg_revive_rsp.h"

void CfgReviveItem::init(const std::vector<std::string>& cells) { fields::readRow(*this, cells); }

bool CfgReviveItem::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  // Without a feeId of at least 1 the price stands in: price 6 gives feeId 6.
  if (feeId < 1) feeId = price;
  return true;
}

bool CfgReviveItem::encode(std::string& text) {
  text = joinCells(fields::writeRow(*this));
  return true;
}
