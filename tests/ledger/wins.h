#pragma once

#include "tests/ledger/ledger.h"

// What he got for this level of the main line and for those after it, as far as he has won them.
void noteWins(Ledger& ledger, int first);
