#pragma once

#include <string>

#include "engine/stage/node.h"
#include "logic/grants.h"

// A bubble over a chest or a cell that lists what it holds, perhaps under a caption. It pops up, and is gone
// after two seconds or when the next one comes on the same parent.
void showRewardTab(engine::Node& parent, engine::Vec2 place, const ItemList& items,
                   const std::string& caption = "");
void hideRewardTab(engine::Node& parent);
