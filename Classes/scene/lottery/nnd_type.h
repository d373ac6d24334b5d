#pragma once

// The two sides of the capsule machine, by the numbers that Logic and the statistics know.
enum class NndType { left = 1, right = 2 };

constexpr const char* statisticsLabel(NndType kind) {
  return kind == NndType::left ? "twistmachine1" : "twistmachine2";
}
