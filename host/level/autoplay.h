#pragma once

#include <optional>

#include "Classes/splash/cell.h"

class BaseGameLayer;
namespace engine {
class Node;
}

namespace host {

struct Swap {
  Cell from;
  Cell to;
};

// The swap that the board's best hint means; while the tutorial allows only some pieces, one of theirs.
// Nothing while the level does not wait for a move.
std::optional<Swap> hintedSwap(BaseGameLayer& level);

void swipe(const BaseGameLayer& level, Swap swap);  // with a finger of its own

// Makes the hinted move whenever the level of this scene waits for one. It skips the tutorial.
void addAutoplay(engine::Node& scene);

}  // namespace host
