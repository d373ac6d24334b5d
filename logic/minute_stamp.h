#pragma once

#include <cstdint>

#include "engine/base/clock.h"

// For what the server is asked at most every two minutes, by the minutes of the device's clock.
inline uint64_t minuteStamp() { return static_cast<uint64_t>(engine::wallSeconds() / 60); }
inline bool isStale(uint64_t stamp) { return minuteStamp() >= stamp + 2; }
