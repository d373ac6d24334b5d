#pragma once

#include <optional>

// The steps of a new player's first run, in their order, for Logic::eventTest().
namespace FunnelStep {
enum : int {
  notNew = 0,  // the player has results already
  launch = 1,
  updateStart = 2,
  updateEnd = 3,
  titleLoadStart = 4,
  titleLoadEnd = 5,
  login = 6,
  loginSuccess = 7,
  loadingStart = 8,
  loadingEnd = 9,
  home = 10,
  // Each popup opens, and is answered.
  weekPopup = 16,
  weekAnswer = 17,
  signPopup = 28,
  signAnswer = 29,
  chestPopup = 35,
  chestAnswer = 36,
};

// The first five levels have five steps each.
enum class InLevel { start, enter, complete, end, endSelect };
constexpr std::optional<int> ofLevel(int level, InLevel moment) {
  constexpr int kStarts[] = {11, 18, 23, 30, 37};
  if (level < 1 || level > 5) return std::nullopt;
  return kStarts[level - 1] + static_cast<int>(moment);
}
}  // namespace FunnelStep

// What the player chose at a step.
namespace FunnelValue {
enum : int { none = 0, guest = 1, social = 2, next = 3, close = 4, receive = 5 };
}
