#pragma once

#include <vector>

#include "engine/draw/texture.h"
#include "engine/stage/action.h"

namespace engine {

// Shows the frames on a sprite, one after the other and each for so many seconds, round and round.
// When it is stopped, the sprite has its earlier picture again. Other kinds of nodes stay as they are.
Action* pictureRow(std::vector<Frame> frames, float secondsEach);

}  // namespace engine
