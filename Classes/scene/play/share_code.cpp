/*
 * Picks the one reason for which a won level is worth sharing. The checks run from the most to the
 * least important and the first that holds wins, so their order is the ranking.
 */
#include "Classes/scene/play/share_code.h"

#include <algorithm>

#include "Classes/config/level_groups.h"

namespace {

enum ShareCode : int {
  kLastMove = 1,
  kTwelfthLevel = 2,
  kFiveInARow = 3,
  kTenInARow = 4,
  kAmongTheBest = 5,
  kBestOfFriends = 6,
  kFirstOfMode = 19,  // plus the mode
  kLastLevel = 21,
};

constexpr size_t kBest = 5;

std::optional<int> codeOfPlay(const WinFacts& win) {
  const std::optional<int> lastMove = win.onLastMove ? std::optional<int>(kLastMove) : std::nullopt;
  // Five entries are needed for ranking.front() and ranking[kBest - 1] below to exist.
  if (win.friends.size() < kBest || win.friends[kBest - 1].score < 1) return lastMove;
  std::vector<WinFacts::Rival> ranking = win.friends;
  std::ranges::stable_sort(ranking, std::greater(), &WinFacts::Rival::score);
  // A tie counts as the top, but a player who led already gets no praise for it.
  if (win.score >= ranking.front().score)
    return ranking.front().id != win.playerId ? kBestOfFriends : lastMove;
  // With 700 as the fifth score, a win with 750 counts, unless it came on the last move.
  if (!lastMove && win.score >= ranking[kBest - 1].score) return kAmongTheBest;
  return lastMove;
}

}  // namespace

std::optional<int> shareCodeOf(const WinFacts& win) {
  if (win.newPassesInARow == 10) return kTenInARow;
  if (win.newPassesInARow == 5) return kFiveInARow;
  if (win.level % kStagesOfTreeLevel == 0) return kTwelfthLevel;
  if (const std::optional<int> code = codeOfPlay(win)) return code;
  if (win.isLastLevel) return kLastLevel;
  if (win.opensMode) return kFirstOfMode + static_cast<int>(win.mode);
  return std::nullopt;
}
