#pragma once

#include <cstdint>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace host {

using nlohmann::json;

// Members of JSON that a game sent: missing ones, and those of another kind, are "" and 0.
std::string textIn(const json& object, const char* key);
int numberIn(const json& object, const char* key);
// The parts of "a#b#c", without empty ones.
std::vector<std::string> split(const std::string& text, char between);

// Days in the time zone of the game's resets, UTC+8.
int64_t dayOf(int64_t seconds);
int64_t startOfDay(int64_t day);

// All players by id. A player is a JSON object: "info" is the record that the game and other players
// see (PlayerInfo), and each theme of commands keeps a member of its own beside it.
class Players {
 public:
  explicit Players(std::string file);

  json* find(const std::string& id);
  // The player of a social account, or else the one of this device without such an account.
  json* findOwner(const std::string& wxid, const std::string& lsn);
  json& add(const std::string& lsn, int64_t now);
  static json newPlayer(const std::string& id, const std::string& lsn, int64_t now);

  // Writes the file when anything changed.
  void save();

  std::map<std::string, json> all;
  std::map<std::string, std::string> sessions;  // keys by player; they end with the server

 private:
  std::string file_;
  std::string saved_;
};

}  // namespace host
