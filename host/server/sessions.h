#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

namespace host {

using PlayerId = int64_t;

// Who is logged in where. A key belongs to a device and holds for all players who last logged in there:
// the game logs in again while requests still wait in its queue, and in the middle of merging a guest with
// an account it sends the id of the one with the key of the other. Keys end with the server.
class Sessions {
 public:
  const std::string& open(PlayerId player, const std::string& device);  // gives the key
  bool isOpen(PlayerId player, const std::string& key) const;

 private:
  std::unordered_map<std::string, std::string> keysOfDevices_;
  std::unordered_map<PlayerId, std::string> keysOfPlayers_;
};

}  // namespace host
