#pragma once

#include "tests/ledger/deeds.h"

// What he does in the juice event, on the side line and in the server's activity. The server's records tell
// what that brings and costs (bookings.h).
std::vector<Deed> eventDeeds();
