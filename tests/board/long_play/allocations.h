#pragma once

#include <cstdint>

// A program that links allocations.cpp has an operator new that counts.
int64_t allocationsMade();
int64_t allocationsAlive();
