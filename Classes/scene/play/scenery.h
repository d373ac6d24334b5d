#pragma once

#include "Classes/config/task_target.h"
#include "engine/stage/node.h"

// The place at which a mode plays. For those of the main line that is a counter: the landscape behind the
// animals, the counter itself, the ground on which the board lies, what stands at its foot, and the shelf of
// the boosters. The others have one picture that fills the window.
void addScenery(engine::Node& level, LevelModeType mode);
