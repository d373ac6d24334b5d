#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/value.h"

// One thing to buy, as its row tells it.
struct ChargeInfo {
  int id = 0;
  std::map<std::string, int> fields;  // by column heading, the id too
};

// Three files of an older kind, read at once on first use: "config/config.xml", the texts for the
// device's language ("config/en.xml" and the like), and "config/ChargeInfo.csv". Engine thread only.
class GameConfig {
 public:
  static GameConfig* sharedConfig();
  GameConfig();

  const engine::ValueMap& localConfig() const { return localConfig_; }
  std::string getString(const std::string& key) const;  // "" when there is none
  const ChargeInfo* getChargeInfoById(int id) const;    // the first one, or null
  const std::vector<ChargeInfo>& chargeInfos() const { return chargeInfos_; }

 private:
  void loadChargeInfos();

  engine::ValueMap localConfig_;
  engine::ValueMap texts_;
  std::vector<ChargeInfo> chargeInfos_;
};
