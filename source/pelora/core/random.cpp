/*
 * Draws from one generator that all threads share, under its mutex; reseeding takes the same lock.
 */
#include "source/pelora/core/random.h"

#include <mutex>
#include <random>

namespace pelora {
namespace {

struct Generator {
  std::mutex mutex;
  std::mt19937 engine{std::random_device()()};
};

// Never destroyed: background threads draw while the process ends.
Generator& generator() {
  static auto& instance = *new Generator;
  return instance;
}

}  // namespace

int randomNumber() {
  const std::lock_guard lock(generator().mutex);
  // Dropping one of the 32 bits keeps the result from being negative: 0xFFFFFFFF becomes
  // 2147483647.
  return static_cast<int>(generator().engine() >> 1);
}

int randomBelow(int count) { return count < 1 ? 0 : randomNumber() % count; }

void seedRandom(uint32_t seed) {
  const std::lock_guard lock(generator().mutex);
  generator().engine.seed(seed);
}

}  // namespace pelora
