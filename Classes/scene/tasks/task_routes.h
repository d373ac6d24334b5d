#pragma once

#include <string>

// What a daily or timed task asks for, as the tables and the server number it.
namespace TaskKind {
enum : int {
  collectElement = 1,   // the target is its name
  winLevelsOfMode = 2,  // the target is a LevelModeType
  passNewLevels = 5,
  earnStars = 6,
  harvest = 7,
  rain = 8,
  addFriends = 9,
  askForLives = 10,
  visitFriends = 11,
  useFruitShop = 12,
  share = 14,
};
}  // namespace TaskKind

// The level in which a player who has passed so many can work on a task: the latest that he may play, or else
// the first that is still to come. 1 when none fits.
int levelForTask(int kind, const std::string& target, int passed);

// Whether there is such a level, and its first map too.
class BaseLevelInfo;
bool isPlayable(const BaseLevelInfo* level);
