#pragma once

#include <vector>

// Draws an entry by its share of the sum of all weights, with one rand(). -1 when none has a weight.
int weightedDraw(const std::vector<int>& weights);
