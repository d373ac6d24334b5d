#pragma once

#include "tests/ledger/deeds.h"

// What he does in the juice event and on the side line. The server's records tell what that brings and costs
// (bookings.h).
std::vector<Deed> eventDeeds();
