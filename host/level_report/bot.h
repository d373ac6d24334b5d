#pragma once

#include <optional>

#include "host/level/autoplay.h"

namespace host {

// The swap whose first crush does most for the level's targets. It is a fair but plain player: it likes
// special pieces, and thinks neither of cascades nor of the next move. Nothing when the board has no move.
std::optional<Swap> bestSwap(BaseGameLayer& level);

}  // namespace host
