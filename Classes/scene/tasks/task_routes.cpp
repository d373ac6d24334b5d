/*
 * Finds the number of a level that suits a task. The player's progress gives the next level, and
 * the kind of task decides whether that one is taken or the levels around it are searched. Numbers
 * start at 1, which is also the answer when nothing fits.
 */
#include "Classes/scene/tasks/task_routes.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/config/all_level_info.h"
#include "engine/files/file_source.h"

namespace {

const BaseLevelInfo* levelNumber(int number) {
  return AllLevelInfo::getInstance()->getBaseLevelInfoByIndex(number - 1);
}

bool fits(const BaseLevelInfo* level, int kind, const std::string& target) {
  if (!level) return false;
  if (kind == TaskKind::collectElement) return std::ranges::count(level->getElements(), target) > 0;
  // The target is text here; one that isn't a number is read as 0 by strtol.
  return static_cast<long>(level->getLevelModeType()) == std::strtol(target.c_str(), nullptr, 10);
}

int search(int kind, const std::string& target, int next) {
  // The search goes back from the next level first. With next at 10 and fitting levels 7 and 12, a
  // playable 7 wins; without it 12 is found, provided that 11 and 12 are playable.
  for (int number = next; number >= 1; --number)
    if (fits(levelNumber(number), kind, target) && isPlayable(levelNumber(number))) return number;
  for (int number = next; number == next || isPlayable(levelNumber(number)); ++number)
    if (fits(levelNumber(number), kind, target)) return number;
  return 1;
}

}  // namespace

bool isPlayable(const BaseLevelInfo* level) {
  return level && !level->getMapPathVec().empty() && engine::files().exists(level->getMapPathVec().front());
}

int levelForTask(int kind, const std::string& target, int topLevel) {
  // Progress beyond the table is cut: with 20 levels and a top level of 25, next is 21.
  const int passed = std::min(topLevel, static_cast<int>(AllLevelInfo::getInstance()->levels().size()));
  const int next = passed + 1;
  switch (kind) {
    case TaskKind::collectElement:
    case TaskKind::winLevelsOfMode:
      return search(kind, target, next);
    case TaskKind::passNewLevels:
      return isPlayable(levelNumber(next)) ? next : 1;
    case TaskKind::earnStars:
      // With no next level, stars lead back to the last one passed, while new levels fall back to
      // 1.
      return isPlayable(levelNumber(next)) ? next : std::max(passed, 1);
    default:
      return 1;
  }
}
