#pragma once

#include <string>
#include <utility>
#include <vector>

#include "framework/fields.h"

// What a level is about. Every other number is a classic level: points within a number of moves.
enum class LevelModeType {
  classic = 0,
  order = 1,  // animals order fruits and other elements
  mud,
  iceCandy,  // candies under the ice
  chestnut,  // chestnuts fall to the baskets below the board
  boss,
  juice,      // drinks made of fruits that effects hit
  popsicles,  // as ice candies, on several layers of ice
  ladybug,
  path,        // a koala walks from map to map
  bossForward  // an advancing boss
};

// What a level asks for, to be shown and counted.
class TaskTarget {
 public:
  FIELDS_OF(TaskTarget)
  FIELD(int, counts, Counts, unmapped)                                 // the hit points of a boss
  FIELD(std::vector<std::string>, targetTypes, TargetTypes, unmapped)  // element names, or a picture
  FIELD(std::vector<int>, targetCounts, TargetCounts, unmapped)        // one for each type
  FIELD(LevelModeType, levelMode, LevelMode, unmapped)
};
