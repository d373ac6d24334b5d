#pragma once

#include <memory>
#include <ostream>
#include <string>
#include <vector>

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"

// A map of the game, with the first level that uses it.
struct ShippedMap {
  std::string file;
  std::shared_ptr<const BaseLevelInfo> level;

  std::string name() const;         // "main_01"
  GameManage* createBoard() const;  // with its generators; null when the map can't be loaded
};

const std::vector<ShippedMap>& shippedMaps();

inline void PrintTo(const ShippedMap& map, std::ostream* out) { *out << map.file; }
