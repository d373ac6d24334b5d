#pragma once

#include <cstdint>

namespace engine {

// The C library's rand() (0 to 2^31 - 1) is the game's main source: many rules are written in
// terms of its draws, and tests seed it with srand(). This is one draw as a share in [0, 1),
// in double, since single precision can give 1.
double randShare();

// A second generator, shared by all, which does not disturb the draws of rand().
void seedRandom(uint32_t seed);
int randomInt(int low, int high);  // both ends included
float randomReal();                // [0, 1)
float randomSigned();              // [-1, 1)

}  // namespace engine
