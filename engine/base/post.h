#pragma once

#include <functional>

namespace engine {

// Runs a function on the engine thread, in the next frame: never inside this call, also when
// the engine thread itself posts. One queue, first in, first out. Any thread. After the engine
// has ended, posts are dropped.
void post(std::function<void()> function);

// Step 1 of each frame: runs what was posted before it began.
void runPosted();

// Drops everything that waits; with accepting false, also everything posted from now on.
void dropPosted(bool accepting = true);

}  // namespace engine
