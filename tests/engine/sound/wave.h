#pragma once

#include <cstdint>
#include <string>

namespace engine {

constexpr int kRate = 44100;
constexpr int16_t kLevel = 8000;

// A sound of one constant level, so that what comes out can be counted and measured.
inline std::string wave(int frames) {
  const auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
    return text;
  };
  std::string samples;
  for (int i = 0; i < frames * 2; ++i) samples += number(kLevel, 2);
  const auto size = static_cast<uint32_t>(samples.size());
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(2, 2) +
         number(kRate, 4) + number(kRate * 4, 4) + number(4, 2) + number(16, 2) + "data" + number(size, 4) +
         samples;
}

}  // namespace engine
