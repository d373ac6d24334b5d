#pragma once

#include "tests/ledger/deeds.h"

// Rewards that a player gets for what his friends and his team do.
std::vector<Deed> socialDeeds();
