/*
 * Keeps reminder ids in numbered preference entries, where -1 marks a free place. Registering
 * hashes time and text to an id and puts it into the first free place; unregistering puts -1 over
 * the first match. Both use the same search and replace, and each change ends in a save.
 */
#include "source/pelora/core/notification_ids.h"

#include <cstdint>
#include <string_view>

#include "source/pelora/core/preferences.h"
#include "source/pelora/core/text.h"

namespace pelora {

namespace {

constexpr int places = 30;
constexpr int none = -1;

std::string keyOf(int place) { return "NotificationId_" + std::to_string(place); }

// MurmurHash2 of 64 bits. Written out, since ids are kept from one version of the app to the next.
uint64_t hashOf(std::string_view text) {
  constexpr uint64_t seed = 0xC70F6907, factor = 0xC6A4A7935BD1E995;
  const auto mix = [](uint64_t value) { return value ^ (value >> 47); };
  // Built from the last byte to the first, so "ab" gives 0x6261 on a machine of either byte order.
  const auto littleEndian = [](std::string_view bytes) {
    uint64_t word = 0;
    for (size_t i = bytes.size(); i-- > 0;) word = word << 8 | static_cast<uint8_t>(bytes[i]);
    return word;
  };
  uint64_t hash = seed ^ (text.size() * factor);
  for (; text.size() >= 8; text.remove_prefix(8))
    hash = (hash ^ (mix(littleEndian(text.substr(0, 8)) * factor) * factor)) * factor;
  if (!text.empty()) hash = (hash ^ littleEndian(text)) * factor;
  return mix(mix(hash) * factor);
}

// Puts the id into the first place that holds the old one.
void replaceFirst(int old, int id) {
  Preferences* preferences = Preferences::getInstance();
  for (int place = 0; place < places; ++place) {
    // An entry that was never written reads as -1 and so counts as free.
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
  // Keeps the low 32 bits of the hash, so an id can be negative.
  const int id = static_cast<int32_t>(hashOf(hashed));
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
