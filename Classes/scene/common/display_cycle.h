#pragma once

#include <cstdint>

class UseWindowItem;

// A gift window with a time shows for that long, is away for a while, shows again, and so on. "now" is the
// device's clock in seconds.

// How much longer it shows; 0 or less while it is away.
int secondsLeftToShow(const UseWindowItem& use, int64_t now);

// A window without a time, and one whose cycle has not started, always shows.
bool isInVisiblePhase(const UseWindowItem& use, int64_t now);
