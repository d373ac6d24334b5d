#pragma once

#include <cstdint>

// So many seconds, as a countdown shows them.
struct TimeLeft {
  explicit constexpr TimeLeft(int64_t total)
      : days(static_cast<int>(total / 86400)),
        hours(static_cast<int>(total / 3600 % 24)),
        minutes(static_cast<int>(total / 60 % 60)),
        seconds(static_cast<int>(total % 60)) {}

  int days, hours, minutes, seconds;
};
