#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/config/task_target.h"

// What a won level of the main line has to boast of.
struct WinFacts {
  struct Rival {
    std::string id;
    int score;
  };

  int level = 0;
  LevelModeType mode = LevelModeType::classic;
  int score = 0;
  bool onLastMove = false;
  bool isLastLevel = false;  // of those that the tree can hold
  bool opensMode = false;    // it is passed for the first time, and the game's settings list it
  int newPassesInARow = 0;
  std::string playerId;
  std::vector<Rival> friends;  // the level's ranking as it is stored, the player among them
};

// The reason that ShareLayer is given for it; nothing for a win like any other.
std::optional<int> shareCodeOf(const WinFacts& win);
