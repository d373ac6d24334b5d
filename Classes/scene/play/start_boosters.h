#pragma once

#include <vector>

class BaseGameLayer;

// The boosters that can be chosen before a level, as GameScene and the play layer take them.
namespace StartBooster {
enum : int { twoMoves = 1, specialFruit = 2, rainbowFruit = 3 };
}

// They show over the board for a moment, then fly to the moves or onto a fruit, each onto another one.
void flyInStartBoosters(BaseGameLayer& level, const std::vector<int>& kinds);
