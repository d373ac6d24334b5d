#pragma once

#include <string>

class BaseLevelInfo;

namespace host {

struct GameResult {
  static constexpr int kNever = 999;

  int moves = kNever;  // to the goal, also where the level gives fewer
  int score = 0;       // with the bonus
  int stars = 0;
};

// The game without window, Java side, server or tutorial, on clocks that move only with the frames. Once in a
// process, and it starts threads. The folder takes the saves. Both functions throw std::runtime_error.
void launchHeadless(const std::string& dataFolder, int framesPerSecond);

// Lets the bot play a level without boosters. When the moves run out it is lent more, up to five times the
// level's. Throws when the level stalls.
GameResult playGame(const BaseLevelInfo& level, unsigned seed);

}  // namespace host
