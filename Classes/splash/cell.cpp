#include "Classes/splash/cell.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/numbers.h"
#include "framework/common_util.h"

std::optional<Cell> readCell(std::string_view text) {
  std::vector<std::string> parts;
  CommonUtil::split(text, ",", parts);
  if (parts.size() < 2) return std::nullopt;
  // Far off every board, and still safe to add up and to turn into a tag.
  constexpr int64_t kFar = 10'000;
  const auto number = [&](const std::string& part) {
    return static_cast<int>(std::clamp(engine::leadingNumber<int64_t>(part), -kFar, kFar));
  };
  return Cell{number(parts[0]), number(parts[1])};
}
