#pragma once

#include <initializer_list>

#include "tests/ledger/ledger.h"
#include "tests/story/player.h"

// On the first of these that shows, whatever may lie over it; false when none does.
bool tapIfThere(Player& player, std::initializer_list<const char*> buttons);

// By the means that a player has, to a main screen with nothing over it. Fails when there is no way; but who
// has logged out and has no network waits at the title.
void comeHome(Player& player, Ledger& ledger);

// With the game in the background
void leave(Player& player, Ledger& ledger, int seconds);
