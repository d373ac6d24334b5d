#pragma once

#include <cstdint>
#include <span>

namespace engine::sound {

// Keeps many sounds at once from clipping. The mixer cuts off a sum that leaves 16 bits, so all is mixed at a
// fraction of its volume. This raises the sum again as far as it fits: a quiet one fully, a loud one less.
class Limiter {
 public:
  static constexpr float kHeadroom = 4;  // all is mixed so many times too low

  // The next stretch of the sum, left and right in turn.
  void apply(std::span<int16_t> samples);

 private:
  float gain_ = kHeadroom;
};

}  // namespace engine::sound
