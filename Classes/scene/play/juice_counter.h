#pragma once

#include "engine/stage/node.h"

// In the juice event: a glass flies from that place to the counter, which slides in at the left edge of the
// play layer. Logic's count of the juice rises at once, the counter's when the glass arrives.
void doCollectJuiceAction(engine::Node& level, engine::Vec2 position);
