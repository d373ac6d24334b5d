#pragma once

#include "host/server/call.h"

// Players' records and level results. All of it is about the player who calls, unless another is named.
namespace host::players {

// With a tree that begins to grow. A neighbour has no device.
PlayerId add(const Call& call, const std::optional<std::string>& device);
// Back to a new player of the same id and device, whom no ranking lists until he logs in.
void wipe(const Call& call);

PlayerId ofSocialAccount(const Call& call, const std::string& wxid);  // 0 when there is none
bool hasSocialAccount(const Call& call);
const Rules::Tree& treeLevel(const Call& call, PlayerId player);

// What the game reads as PlayerInfo. Others don't get to see a player's goods, nor the social account, with
// which they could log in as him.
json ownRecord(const Call& call);
json publicRecord(const Call& call, PlayerId player);

// The more stars and the higher score stay. After the last one, countProgress().
void keepLevelResult(const Call& call, int level, int stars, int score);
void countProgress(const Call& call);
void keepSideLineResult(const Call& call, int map, int score);

}  // namespace host::players
