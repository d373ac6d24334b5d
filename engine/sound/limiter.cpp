#include "engine/sound/limiter.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace engine::sound {
namespace {

constexpr float kCeiling = 30'000;
// Of the way back to the full gain, for each sample: most of it is gone in a fifth of a second. Faster, the
// gain would follow single waves and distort them.
constexpr float kRecovery = 1e-4f;

}  // namespace

void Limiter::apply(std::span<int16_t> samples) {
  for (int16_t& sample : samples) {
    gain_ += (kHeadroom - gain_) * kRecovery;
    const auto level = static_cast<float>(std::abs(sample));
    if (level * gain_ > kCeiling) gain_ = kCeiling / level;
    sample = static_cast<int16_t>(std::lround(sample * gain_));
  }
}

}  // namespace engine::sound
