#pragma once

#include <cstdint>

namespace pelora {

// The SDK's own random numbers. It leaves rand() alone: its threads would else change the boards
// that a seed gives. Any thread.
int randomNumber();          // 0 to 2^31 - 1, as rand()
int randomBelow(int count);  // 0 to count - 1; 0 when count is below 1

void seedRandom(uint32_t seed);  // for tests; else every run draws other numbers

}  // namespace pelora
