#include "engine/base/random.h"

#include <cstdlib>
#include <random>

namespace engine {
namespace {

std::mt19937& generator() {
  static std::mt19937 instance{std::random_device{}()};
  return instance;
}

}  // namespace

double randShare() { return std::rand() / 2147483648.0; }

void seedRandom(uint32_t seed) { generator().seed(seed); }

int randomInt(int low, int high) {
  if (high < low) std::swap(low, high);
  return std::uniform_int_distribution<int>(low, high)(generator());
}

// 24 bits fit a float exactly, so the result never rounds up to 1.
float randomReal() { return static_cast<float>(generator()() >> 8) / 16777216.0f; }
float randomSigned() { return randomReal() * 2 - 1; }

}  // namespace engine
