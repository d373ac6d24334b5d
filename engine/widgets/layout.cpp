#include "engine/widgets/layout.h"

#include <algorithm>
#include <vector>

#include "engine/stage/stage.h"

namespace engine {
namespace {

std::vector<LaidOut*>& onStage() {
  static auto* list = [] {
    Stage::addStep(Stage::Step::layout, [](float) {
      // A layout may bring other nodes on stage or take them off.
      for (LaidOut* node : std::vector(onStage())) {
        if (std::find(onStage().begin(), onStage().end(), node) != onStage().end()) node->layOut();
      }
    });
    return new std::vector<LaidOut*>;
  }();
  return *list;
}

}  // namespace

void LaidOut::startLayouts() {
  stopLayouts();
  onStage().push_back(this);
}

void LaidOut::stopLayouts() { std::erase(onStage(), this); }

}  // namespace engine
