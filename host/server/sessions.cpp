/*
 * Gives each device one random key and notes for a player the key of the device he last logged in
 * with. A later request passes only with exactly that key.
 */
#include "host/server/sessions.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace host {

namespace {

std::string newKey() {
  unsigned char bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("there are no random numbers");
  constexpr const char* kDigits = "0123456789abcdef";
  std::string key;
  for (const unsigned char byte : bytes) key += {kDigits[byte / 16], kDigits[byte % 16]};
  return key;
}

}  // namespace

const std::string& Sessions::open(PlayerId player, const std::string& device) {
  std::string& key = keysOfDevices_[device];
  // Logging in again on a known device keeps its key; an unknown one has just got an empty entry.
  if (key.empty()) key = newKey();
  return keysOfPlayers_[player] = key;
}

bool Sessions::isOpen(PlayerId player, const std::string& key) const {
  const auto found = keysOfPlayers_.find(player);
  return found != keysOfPlayers_.end() && found->second.size() == key.size() &&
         CRYPTO_memcmp(found->second.data(), key.data(), key.size()) == 0;
}

}  // namespace host
