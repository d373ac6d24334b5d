#pragma once

#include <functional>

namespace engine {
class Node;
}

// As Logic::activityProcess, for any condition: the busy page leaves and "then" is called once it holds. When
// the page leaves before, "then" is destroyed without a call.
void waitBehind(engine::Node* page, std::function<bool()> isThere, std::function<void()> then);
