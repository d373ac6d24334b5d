#pragma once

#include <string>
#include <vector>

#include "engine/base/geometry.h"

struct ButtonPlace;
class ButtonStateRsp;
class SlideLeftMenu;
namespace engine {
class Node;
}

// Where the main screen's buttons stand: in two columns, the bottom row and the side menu. The server may
// move each to another of these, by its name (ButtonId); those that show close up.
//
// A button's companion is its sibling NAME_1, an animation. It goes wherever the button goes.
struct ButtonLayout {
  struct Group {
    engine::Node* panel = nullptr;
    std::vector<engine::Vec2> slots;
    std::vector<engine::Node*> buttons;

    void add(engine::Node* button, const char* name);  // names it, and makes its place the next slot
  };

  Group left, right, bottom;
  SlideLeftMenu* sideMenu = nullptr;
  std::vector<engine::Node*> sideButtons;

  engine::Node* find(const std::string& name) const;  // null when there is none
  // The last of the left column may be null. Shows nothing that is hidden.
  void arrange(const ButtonStateRsp& states, engine::Node* lastOfLeft);

 private:
  void assign(const ButtonPlace& place);
};

bool isSeen(const engine::Node& button);  // itself, or through its companion
void placeWithCompanion(engine::Node& button, engine::Vec2 place);
// With all that it is doing.
void moveToParent(engine::Node& node, engine::Node& parent);
