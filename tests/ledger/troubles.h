#pragma once

#include "tests/ledger/deeds.h"

// What goes wrong in a life: with the server, the network, the store and the phone.
namespace troubles {

std::vector<Deed> deeds();
void end(Player& player, Ledger& ledger);  // of all that; what was late comes now

}  // namespace troubles
