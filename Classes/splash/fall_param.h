#pragma once

#include <string>

#include "Classes/splash/cell.h"
#include "engine/base/value.h"

// What a map says about the pieces that come in at one cell: the properties of its object in "ground".
struct FallParam {
  FallParam(Cell spawnCell, const engine::ValueMap& properties)
      : cell(spawnCell),
        fallType(engine::valueAt(properties, "fallType").asText()),
        fallCube(engine::valueAt(properties, "fallCube").asText()),
        fallProb(engine::valueAt(properties, "fallProb").asText()),
        fallNum(engine::valueAt(properties, "fallNum").asInt()),
        chestnutArray(engine::valueAt(properties, "chestnutArray").asInt()) {}

  Cell cell;
  std::string fallType;  // how the list is gone through
  std::string fallCube;  // element names, with commas between them
  std::string fallProb;  // their chances
  int fallNum;
  int chestnutArray;  // the number of the chestnuts that come in here
};
