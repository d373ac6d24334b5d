#pragma once

class BaseGameLayer;
class GameTile;

// What boosters do once they are used. The board is locked when they begin; each unlocks it at its end.

// The hammer, the cross bomb or the magic wand flies from its button to the tile, and strikes.
void showBooster(BaseGameLayer& level, int tool, GameTile* target);
void showThreeMoves(BaseGameLayer& level);
