/*
 * Picks an index by adding up weights until the sum passes a random number.
 */
#include "framework/weighted_draw.h"

#include <cstdint>
#include <cstdlib>
#include <numeric>

int weightedDraw(const std::vector<int>& weights) {
  const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
  int64_t draw = std::rand();
  if (sum != 0) draw %= sum;
  int64_t reached = 0;
  for (size_t i = 0; i < weights.size(); ++i) {
    reached += weights[i];
    // Weights 2, 0, 3 give draws 0 to 4: 0 and 1 pick index 0, the rest index 2. With >= a zero
    // weight could win.
    if (reached > draw) return static_cast<int>(i);
  }
  return -1;
}
