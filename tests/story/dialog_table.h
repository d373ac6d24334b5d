#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/story/story.h"

class BaseGameLayer;

// All dialogs of the game. A new one gets a row in the .cpp file; a story fails while a class below
// BaseDialog has none.
namespace dialog_table {

// A way to make one face of a dialog.
struct Dialog {
  std::string name;  // begins with that of its class
  std::function<engine::Node*()> make;
};

std::vector<Dialog> ofMainScreen();
std::vector<Dialog> ofMainLevel(BaseGameLayer* level);
std::vector<Dialog> ofSideLevel(BaseGameLayer* level);

// A player for whom all of them have something to show. The run begins with kStart and then fills the world.
extern const Start kStart;
void fillWorld(Player& player);

void show(Player& player, const Dialog& dialog);
// Takes away what has come onto the scene since these were its children.
void closeAllBut(Player& player, const std::vector<engine::Held<engine::Node>>& before);

}  // namespace dialog_table
