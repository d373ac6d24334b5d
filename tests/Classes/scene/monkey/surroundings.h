#pragma once

#include <vector>

#include "tests/Classes/scene/monkey/luck.h"
#include "tests/host/server/rival.h"
#include "tests/story/player.h"

// All that happens to a monkey's game without a gesture of his.
class Surroundings {
 public:
  Surroundings(Player& player, Luck& luck) : player_(player), luck_(luck) {}

  // Servers, network or Java side begin to fail or to keep their answers back, or they recover.
  void changeTrouble();
  void endTrouble();  // what was kept back comes now

  void handSomethingIn();  // as the app does unasked: a push message, a restored purchase, an invitation
  void letARivalAct();     // another player writes, asks, grabs or invites

 private:
  void troubleServer();
  void troubleJava();
  void act(host::Rival& rival, const std::string& player);

  Player& player_;
  Luck& luck_;
  std::vector<host::Rival> rivals_;
};
