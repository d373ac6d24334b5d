/*
 * Keeps players in a map by id, reads and writes them as a JSON array, and derives the display
 * orders from the map. The orders hold ids only, so after the map changes they are out of date
 * until sort() runs, and an id in them may no longer be found.
 */
#include "net/replies/friends_list.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <tuple>

#include "logic/logic.h"

bool FriendsList::parsejson(JsonValue& value) {
  std::vector<engine::Held<PlayerInfo>> players;
  if (!fields::readArray(players, value)) return false;
  for (const auto& player : players)
    if (!player->getId().empty()) playerMap.emplace(player->getId(), player);
  return true;
}

bool FriendsList::encodejson(JsonAllocator& allocator, JsonValue& object) {
  // With no players the object stays as it came and does not become an array.
  if (playerMap.empty()) return true;
  object.SetArray();
  for (const auto& [id, player] : playerMap) fields::writeElement(*player, allocator, object);
  return true;
}

bool FriendsList::parselocal(const std::string& text) {
  if (text == "{}") return false;
  rapidjson::Document document;
  return parseRoot("FriendsList::parselocal", text, rapidjson::kArrayType, document) && parsejson(document);
}

PlayerInfo* FriendsList::get(const std::string& id) const {
  const auto found = playerMap.find(id);
  return found == playerMap.end() ? nullptr : found->second.get();
}

void FriendsList::setNewFriend(const std::string& id, int flag) {
  if (PlayerInfo* player = get(id)) player->setIsNewFriend(flag);
}

void FriendsList::setData(const FriendsList& newer) {
  constexpr int kFriendsTask = 9;
  // Must run before the swap, while both sizes can be compared. Growing from 5 to 7 players
  // reports 2; one friend exchanged for another reports nothing.
  if (newer.playerMap.size() > playerMap.size())
    Logic::getInstance()->dailyTaskCout(static_cast<int>(newer.playerMap.size() - playerMap.size()),
                                        kFriendsTask, "");
  auto before = newer.playerMap;
  // From here on playerMap holds the newer players and before the old ones. The swap works on a
  // copy of the map, so the one in newer keeps its entries.
  before.swap(playerMap);
  if (before.empty()) return;
  for (const auto& [id, player] : playerMap) {
    const auto known = before.find(id);
    // A known player takes the mark from the old record, so a mark of 1 survives later updates.
    player->setIsNewFriend(known == before.end() ? 1 : known->second->getIsNewFriend());
  }
}

void FriendsList::sort() {
  starOrder.clear();
  for (const auto& [id, player] : playerMap) starOrder.push_back(id);
  loginOrder = starOrder;
  std::ranges::sort(starOrder, std::greater(), [this](const std::string& id) {
    return std::tuple(get(id)->getStar(), get(id)->getToplv());
  });
  std::ranges::sort(loginOrder, std::less(),
                    [this](const std::string& id) { return get(id)->getloginTime(); });
}

bool FriendsListOther::parsejson(JsonValue& value) {
  // Read before the list is looked for, so optid may be set even when this returns false.
  getJsonValue(value, "optid", optid);
  JsonValue* players = findMember(value, "player");
  return players && FriendsList::parsejson(*players);
}
