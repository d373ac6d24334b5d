#pragma once

#include "tests/story/player.h"

// The ways of a player that several measurements take.
namespace speed {

inline constexpr int kVeteran = 48;  // levels passed: all features are open, and all modes of the main line

void openStartDialog(Player& player, int level);  // over the main screen; he has a life for it
void tapStart(Player& player);                    // until the level's first frame is drawn

}  // namespace speed
