/*
 * Fills its tables in the constructor and afterwards only answers look-ups from them. Nothing
 * changes them later, so a pointer from getChargeInfoById stays good as long as its GameConfig
 * does.
 */
#include "Classes/game_config.h"

#include <algorithm>

#include "engine/app/device.h"
#include "engine/files/property_list.h"
#include "framework/csv_parser.h"
#include "framework/numbers.h"

GameConfig* GameConfig::sharedConfig() {
  static GameConfig instance;
  return &instance;
}

GameConfig::GameConfig()
    : localConfig_(engine::readPropertyList("config/config.xml")),
      texts_(engine::readPropertyList("config/" + engine::languageCode() + ".xml")) {
  loadChargeInfos();
}

void GameConfig::loadChargeInfos() {
  const CSVParser table("config/ChargeInfo.csv");
  const CSVParser::Row* headings = table[0];
  // Row 0 holds the headings, so the data starts at 1 and ends at the first index for which the
  // table gives null.
  for (int i = 1; const CSVParser::Row* row = table[i]; ++i) {
    ChargeInfo info{leadingInt(CSVParser::cell(*row, 0)), {}};
    // Cells without a heading are dropped, and missing cells leave no field: 5 headings and 3
    // cells give 3 fields.
    const size_t cells = std::min(headings->size(), row->size());
    for (size_t j = 0; j < cells; ++j) info.fields[(*headings)[j]] = leadingInt((*row)[j]);
    chargeInfos_.push_back(std::move(info));
  }
}

std::string GameConfig::getString(const std::string& key) const { return valueAt(texts_, key).asText(); }

const ChargeInfo* GameConfig::getChargeInfoById(int id) const {
  const auto found = std::find_if(chargeInfos_.begin(), chargeInfos_.end(),
                                  [id](const ChargeInfo& info) { return info.id == id; });
  return found == chargeInfos_.end() ? nullptr : &*found;
}
