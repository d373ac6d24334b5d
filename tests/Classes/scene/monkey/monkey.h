#pragma once

#include <map>
#include <optional>
#include <set>
#include <typeindex>

#include "tests/Classes/scene/monkey/luck.h"
#include "tests/Classes/scene/monkey/surroundings.h"
#include "tests/story/player.h"

class BaseGameLayer;

// A player without a plan: taps, drags, types, presses back and leaves the app at random, while servers and
// phone now and then fail, answer late or not at all. He is curious, and prefers the buttons that he has
// seldom tapped. The same seed gives the same play.
class Monkey {
 public:
  Monkey(Player& player, unsigned seed) : player_(player), luck_(seed), surroundings_(player, luck_) {}

  void gesture();
  // Mends servers and phone, and leaves whatever is open by the means that a player has. Fails when that does
  // not lead to a main screen whose buttons take taps.
  void findMainScreen();

  std::string report() const;  // how many gestures he has made, and the screens that he has met

 private:
  void useFinger();
  BaseGameLayer* lookAround();  // gives the level, if one shows
  engine::Vec2 anyPoint();
  bool tapAnyButton(bool (*fits)(const engine::Node&));
  bool reaches(engine::Node& button);
  bool isMainScreenFree();
  void tapAnywhere();
  void dragAnywhere();
  void toggleSecondFinger();
  void typeAnything();
  void playLevel(BaseGameLayer& level);
  void letTimePass();

  Player& player_;
  Luck luck_;
  Surroundings surroundings_;
  std::optional<engine::Vec2> secondFinger_;  // while it is down
  std::map<std::string, int> taps_;           // by screen and button
  std::set<std::type_index> screens_;
  int gestures_ = 0;
};
