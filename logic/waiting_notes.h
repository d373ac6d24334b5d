#pragma once

// The pages of a board are kept by their numbers, from 1. What the player writes there before the first page
// has come waits beside them, under this one.
constexpr int kWaitingNotes = 0;
