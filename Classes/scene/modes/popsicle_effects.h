#pragma once

#include <string>

class BaseGameLayer;
class IceCandy;

// Scores a popsicle that leaves the board, and sets a special one off: along its long side, all around it, or
// on all pieces like the one that stood above it. The caller keeps the board locked for the next 0.7 s.
void removeOnePopsicle(BaseGameLayer& level, const IceCandy& popsicle, const std::string& pieceAbove);
