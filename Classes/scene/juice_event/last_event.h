#pragma once

#include <functional>

namespace engine {
class Node;
}

// What the last juice event still owes, which its screens and the mail box both offer. Once the server has
// agreed, a claim marks the reward as taken in all those places, and lets the caller hand it out. The player
// waits on the screen, or without one on the running scene.
namespace last_event {

inline constexpr int kForRank = 1, kForJuice = 2;  // the kinds of Logic::getActivityRewardByLevel()

bool owesRankReward();
void claimRankReward(const std::function<void()>& handOut, engine::Node* screen = nullptr);
void claimJuiceReward(const std::function<void()>& handOut, engine::Node* screen = nullptr);

}  // namespace last_event
