#pragma once

#include "Classes/game/game_manage.h"
#include "logic/logic.h"
#include "tests/story/levels.h"
#include "tests/story/story.h"

inline std::string typeAt(Player& player, Cell cell) {
  const GameObject* piece = levels::current(player).board().getObjectOf(cell);
  return piece ? piece->getType() : "";
}

inline int piecesThat(Player& player, const std::function<bool(const TileType&)>& fit) {
  int count = 0;
  for (const GameObject* piece : levels::current(player).board().getAllObjects())
    count += fit(piece->getTileType());
  return count;
}

// A board of 8 x 8 with nothing but fruits, in a level that only levels::win() wins.
inline BaseGameLayer& enterPlainLevel(Player& player, const levels::Options& options = {}) {
  levels::useStandInMode();
  return levels::enter(player, levels::mainLine(7), options);
}
