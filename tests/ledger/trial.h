#pragma once

#include "tests/ledger/life.h"

// Lives a life in a process of its own, and tells what was wrong in the end. "" for nothing.
std::string faultOf(const Life& life);

// The same life without what does not matter to its fault.
Life shortened(Life life);
