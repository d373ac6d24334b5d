#pragma once

class BaseGameLayer;

// Puts the map's surface layer of that priority on the board, which shows from right to left. No cell loses
// by it: an old surface stays where the layer has none, or a thinner one of its kind.
void sweepInIce(BaseGameLayer& level, int priority);
