#pragma once

#include <random>

#include "tests/story/player.h"

// A player without a plan: taps, drags, types, presses back and leaves the app at random, while server and
// phone now and then fail, answer late or not at all. The same seed gives the same play.
class Monkey {
 public:
  Monkey(Player& player, unsigned seed);

  void gesture();
  // Mends server and phone, and leaves whatever is open by the means that a player has. Fails when that does
  // not lead to a main screen whose buttons take taps.
  void findMainScreen();

  bool makesTrouble = true;

 private:
  int below(int limit) { return static_cast<int>(random_() % static_cast<unsigned>(limit)); }
  engine::Vec2 anyPoint();
  bool tapAnyButton(bool (*fits)(const engine::Node&));
  bool reaches(engine::Node& button);
  bool isMainScreenFree();
  void dragAnywhere();
  void typeAnything();
  void playLevel();
  void changeTrouble();
  void endTrouble();

  Player& player_;
  std::mt19937 random_;
};
