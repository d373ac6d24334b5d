#pragma once

#include "engine/base/geometry.h"

class GameManage;

// Where a board stands in the play layer: in the middle of the band between boosters and scenery. Its back
// layer is put at the layer's origin.
engine::Vec2 getChessPosition(GameManage& board);

// Draws the frame along the edge of a board's ground and the tray under it, as the board's children
// "chessBorder" and "chessTray", in place of earlier ones. For a board that does not stand at its place, the
// origin is the way there, in its own units.
void initBorder(GameManage& board, engine::Vec2 origin = {});
