#pragma once

// Stories of Logic with the servers and the phone, where no screen shows what happens.

#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

using Trouble = host::TestServer::Trouble;

inline size_t arrivals(Player& player, int command) { return player.server().arrivals(command).size(); }

// Requests go out one after the other.
inline void awaitReplies(Player& player) { player.frame(30); }
