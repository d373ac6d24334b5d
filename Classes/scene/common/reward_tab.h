#pragma once

#include <string>

#include "engine/stage/node.h"
#include "logic/grants.h"

// A bubble that lists what a chest or a cell holds, perhaps under a caption. Its height is the node's.
engine::Node* makeRewardTab(const ItemList& items, const std::string& caption = "");
// It pops up over that place, and is gone after two seconds or when the next one comes on the same parent.
void showRewardTab(engine::Node& parent, engine::Vec2 place, engine::Node* tab);
void hideRewardTab(engine::Node& parent);
