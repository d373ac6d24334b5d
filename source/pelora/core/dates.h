#pragma once

#include <string>

namespace pelora {

// The device's clock and calendar, in its own time zone.
std::string getTodayString();      // "20240229"
std::string getTimeOfDayString();  // "235959"
int getDayOfYear();                // 0 on 1 January
int getSecondsOfDay();             // since midnight
int getSecondsToMidnight();        // 1 to 86400

}  // namespace pelora
