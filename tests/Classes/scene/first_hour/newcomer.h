#pragma once

#include <set>

#include "tests/story/player.h"

class BaseGameLayer;
class FTLayer;
class GameStateLayer;

// Somebody who has just installed the game. He looks at the screen and uses his finger, and nothing else: he
// does as the tutorial says, makes the level bot's moves, buys no help, and tries a lost level again.
class Newcomer {
 public:
  explicit Newcomer(Player& player) : player_(player) {}

  // Until he has won that level and the main screen has nothing more to say.
  void playThrough(int level);
  // Answers whatever is open or about to open.
  void comeToRest() { playThrough(0); }

  const std::set<int>& lessons() const { return lessons_; }  // the tutorial's steps that he has followed

 private:
  void tap(const std::string& name);
  bool answerScreen();  // false when only the main screen shows, or the map of an event
  void follow(const FTLayer& lesson);
  void move(BaseGameLayer& level);
  void answer(const GameStateLayer& dialog);
  void dismiss(engine::Node& dialog);

  Player& player_;
  int goal_ = 0;
  std::set<int> lessons_;
};
