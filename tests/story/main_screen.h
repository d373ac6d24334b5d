#pragma once

#include "Classes/scene/hub/main_scene.h"
#include "framework/names/switches.h"
#include "tests/story/player.h"

// The real main screen in stories. Its buttons are named by their ButtonId:
//
//   main_screen::enter(player);
//   player.tap(ButtonId::shop);
//   main_screen::tapInSideMenu(player, ButtonId::mail);
namespace main_screen {

// From the meadow, or from anywhere: a new main screen that has got its first replies, with nothing over it.
MainScene& enter(Player& player);
// The same, but it returns as soon as the screen shows, and all its popups are still to come.
MainScene& arrive(Player& player);
// Takes away the dialogs that are open or queued, as if they had never come.
void clearPopups(Player& player);

void openSideMenu(Player& player);  // unless it is open
void tapInSideMenu(Player& player, const char* buttonId);
void openStarPanel(Player& player);
void jumpTo(Player& player, const char* place);  // "cloud", "top" or "trunk"; until the map rests

}  // namespace main_screen
