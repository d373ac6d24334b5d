#pragma once

#include <string_view>

#include "Classes/splash/game_tile.h"

// Gives a tile another variant, and its cell the picture for that.
void showVariant(GameTile& tile, std::string_view variant);

// One hit on a tile that has so many left: the last one removes it, the others show what is left as its
// variant. Gives what is left now. A tile with none ignores the hit.
int takeHit(GameTile& tile, int hitsLeft);
