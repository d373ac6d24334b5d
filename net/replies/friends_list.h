#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/records/player_info.h"

// The player's friends, or players who are proposed as friends. Server and save file have them as
// an array of players.
class FriendsList : public ModelBase {
 public:
  // Adds to the list. The first record of an id stays, and one without an id is left out.
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text);  // false also for "{}", which an empty list writes

  PlayerInfo* get(const std::string& id) const;  // null when there is none
  PlayerInfo* getPlayerInfo(const std::string& id) const { return get(id); }
  bool has(const std::string& id) const { return playerMap.contains(id); }
  void setNewFriend(const std::string& id, int flag);

  // Takes over the players of a newer list and marks those who were not here before. The first list
  // after a start has nothing to compare with and marks nobody. sort() afterwards.
  void setData(const FriendsList& newer);
  void sort();

  std::map<std::string, engine::Held<PlayerInfo>> playerMap;
  // The ids in the orders that screens show, as the last sort() left them.
  std::vector<std::string> starOrder;   // most stars first, then by the highest level
  std::vector<std::string> loginOrder;  // by login time
};

// The friends of another player.
class FriendsListOther : public FriendsList {
 public:
  bool parsejson(JsonValue& value) override;

  std::string optid;  // the player whose friends they are
};
