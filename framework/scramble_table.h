#pragma once

#include <array>
#include <cstdint>

// What the settings are scrambled with. Never change it: every player's saved settings would
// become unreadable, and the next save would replace them.
inline constexpr std::array<int32_t, 8> kScrambleTable = {0x5a, 0x17, 0xc3, 0x2e, 0x91, 0x64, 0xbd, 0x38};
