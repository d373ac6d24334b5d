#pragma once

#include <functional>

#include "logic/grants.h"

namespace engine {
class Node;
}

// Claims what the last juice event still owes: kOwedForRank or kOwedForJuice (logic/owed_rewards.h), which
// its screens and the mail box both offer. Once the server has agreed, the goods are granted, and "show" is
// called. The player waits on the screen, or without one on the running scene.
void claimLastEvent(int kind, const ItemList& goods, const std::function<void()>& show,
                    engine::Node* screen = nullptr);
