#pragma once

#include <functional>
#include <string>
#include <vector>

class BaseGameLayer;
namespace engine {
class Node;
}

namespace speed {

// A way to make one face of a dialog.
struct Dialog {
  std::string name;  // begins with that of its class
  std::function<engine::Node*()> make;
};

std::vector<Dialog> dialogsOfMainScreen();
std::vector<Dialog> dialogsOfMainLevel(BaseGameLayer* level);
std::vector<Dialog> dialogsOfSideLevel(BaseGameLayer* level);

}  // namespace speed
