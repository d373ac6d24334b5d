#pragma once

#include <string>
#include <unordered_map>

namespace pelora {

// Remembers in the preferences which reminders the game has planned: up to 30 of them. It neither
// plans nor cancels them with the system. Engine thread.

// The id depends only on text and time (seconds since 1970). With all places taken it is given
// but not kept. The last two arguments have no effect.
int registerNotificationId(const std::string& text, long fireTime, int kind,
                           std::unordered_map<std::string, std::string> values);
void unregisterNotificationId(int id);  // the first place that holds it
void clearNotificationIds();

}  // namespace pelora
