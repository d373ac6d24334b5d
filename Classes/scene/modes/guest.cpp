#include "Classes/scene/modes/guest.h"

#include "Classes/config/level_info.h"
#include "Classes/game/skeletons.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

void Guest::initGuest(const BaseLevelInfo& level, std::string key) {
  modeKey = std::move(key);
  isForTeam = level.getClassify() == LevelClassify::teamTask;
  setVisible(false);
}

void Guest::addSkeleton(const std::string& files, int z) {
  skeleton = createSkeleton(files, {0, -130});
  skeleton->setCompleteListener([this](int track, int passes) { onAnimationEnd(track, passes); });
  addChild(skeleton, z);
}

void Guest::vanish(std::function<void()> then) {
  skeleton->clearTracks();
  setVisible(false);
  run(sequence({wait(0.05f), call(std::move(then))}));
}

void Guest::callRemove() {
  if (!std::exchange(removeArmed, true) || stage == Stage::waiting) return;
  const Held<Guest> alive = this;
  if (removeAllFunc) removeAllFunc(homePos);
  removeFromParent();
}

void Guest::notePieceSent() {
  constexpr int kFidgeting = 3;  // in both families of customers; 30 to 39 are its parts
  lastSteps = steps;
  if (animState == kFidgeting || animState / 10 == kFidgeting) hitFlag = true;
}

void Guest::reportOrderFilled() const { Logic::getInstance()->dailyTaskCout(1, 2, modeKey); }

std::string Guest::countText(int left, int ordered) const {
  return isForTeam ? fillText("%d/%d", {ordered - left, ordered}) : std::to_string(left);
}
