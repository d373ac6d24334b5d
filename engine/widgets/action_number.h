#pragma once

#include <string>

#include "engine/stage/node.h"

namespace engine {

// The number by which the tracks of a timeline find a node. Nodes from a UI file have theirs from
// the file; code may lend one to any node, which then plays the tracks written for that number.
struct ActionNumber : Counted {
  int number = 0;
  std::string custom;
  Vec2 shift;  // how far the node was moved to fit the window; positions in tracks follow it

  // Gives the node this number in place of the one it has.
  static ActionNumber& lend(Node& node, int number, std::string custom = {}) {
    node.removeComponent(node.component<ActionNumber>());
    auto component = Held<ActionNumber>::adopt(new ActionNumber);
    component->number = number;
    component->custom = std::move(custom);
    node.addComponent(component.get());
    return *component;
  }
};

}  // namespace engine
