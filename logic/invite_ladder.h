#pragma once

#include <string>
#include <vector>

class Logic;
class ShareRewardState;

// The ladder of rewards for each player who came by the own link.

ShareRewardState* invitedPlayer(const Logic& logic, const std::string& id);  // null for anybody else
// The diamonds of each tier that is claimed there (1) and was not before.
std::vector<int> rewardsOfTiers(const ShareRewardState& invited, const std::vector<int>& claimed);
