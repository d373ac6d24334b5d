#include "source/pelora/core/notification_ids.h"

#include <cstdint>
#include <functional>

#include "source/pelora/core/preferences.h"
#include "source/pelora/core/text.h"

namespace pelora {

namespace {

constexpr int places = 30;
constexpr int none = -1;

std::string keyOf(int place) { return "NotificationId_" + std::to_string(place); }

// Puts the id into the first place that holds the old one.
void replaceFirst(int old, int id) {
  Preferences* preferences = Preferences::getInstance();
  for (int place = 0; place < places; ++place) {
    if (preferences->getValue<int>(keyOf(place), none) != old) continue;
    preferences->setValue<int>(keyOf(place), id);
    break;
  }
  preferences->save();
}

}  // namespace

int registerNotificationId(const std::string& text, long fireTime, int,
                           std::unordered_map<std::string, std::string>) {
  std::string hashed;
  valueToString(fireTime, hashed);
  hashed += text;
  const int id = static_cast<int32_t>(std::hash<std::string>()(hashed));
  replaceFirst(none, id);
  return id;
}

void unregisterNotificationId(int id) { replaceFirst(id, none); }

void clearNotificationIds() {
  Preferences* preferences = Preferences::getInstance();
  for (int place = 0; place < places; ++place) {
    if (preferences->getValue<int>(keyOf(place), none) != none)
      preferences->setValue<int>(keyOf(place), none);
  }
  preferences->save();
}

}  // namespace pelora
