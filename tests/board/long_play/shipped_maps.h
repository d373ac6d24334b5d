#pragma once

#include <ostream>
#include <string>
#include <vector>

#include "Classes/game/game_manage.h"

// A map of the game, with what falls in the first level that uses it.
struct ShippedMap {
  std::string file;
  std::vector<std::string> fallCube;  // element names
  std::vector<float> fallProb;

  std::string name() const;         // "main_01"
  GameManage* createBoard() const;  // with its generators; null when the map can't be loaded
};

const std::vector<ShippedMap>& shippedMaps();

inline void PrintTo(const ShippedMap& map, std::ostream* out) { *out << map.file; }
