/*
 * Holds the steps that the modes share on top of BaseGameLayer: setting up the scenery, keeping
 * animals at their own speed, ending the level and locking the board for a while. A derived layer
 * names its animals through animals() and calls the other steps when its own rules ask for them.
 * What has to come later runs as a scheduled call or as an action of the layer.
 */
#include "Classes/scene/modes/mode_layer.h"

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/customer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/scenery.h"
#include "engine/base/clock.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

float scaleUnderNotch(float factor) { return Logic::getInstance()->getBangHeight2() > 0 ? factor : 1; }

void ModeLayer::initLevelMode(const BaseLevelInfo* level) { addScenery(*this, level->getLevelModeType()); }

void ModeLayer::settimescale(float scale) {
  BaseGameLayer::settimescale(scale);
  // At scale 2 an animal gets speed 0.5, so the two cancel out.
  for (Skeleton* animal : animals())
    if (animal) animal->setSpeed(1 / scale);
}

bool ModeLayer::winAfter(float seconds, std::function<void()> show) {
  // Just the first call gets past setWillWin(), so a goal reported twice schedules one banner.
  if (!setWillWin()) return false;
  scheduleOnce(
      "showPassAnimation", seconds, show ? std::move(show) : [this] { showPassAnimation(); });
  return true;
}

void ModeLayer::holdBoardFor(float seconds) {
  holdBoard();
  run(sequence({wait(seconds), call([this] {
                  board().touchChess();
                  // Ends the lock that holdBoard() took above.
                  board().unlock();
                })}));
}

void ModeLayer::addLivingScenery(const char* skeleton, Vec2 place) {
  Skeleton* scenery = createSkeleton(skeleton, place);
  scenery->play(101, "loop", true);
  addChild(scenery, -50);
}

void ModeLayer::showDoubled(const GameTile& tile) {
  playEffect(effectLayer(), 16, "spine/tx_jctx/bzcd", "bzcd", convertTileToLayerPos(tile.getPos()), 0.1f);
}

float ModeLayer::counterPlace(int index) {
  // Index 1 is the middle of the window; 0 and 2 stand 160 to its left and right.
  return windowSize().width / 2 + 160 * static_cast<float>(index - 1);
}

void ModeLayer::addCheeringAnimals() {
  mPassTime = wallMillis();
  std::vector<int> kinds;
  for (int place = 0; place < 3; ++place) {
    Customer* animal = Customer::create(mLevelInfo, "pear", this);
    // The list holds the kinds already taken: none for the first animal, two for the third.
    animal->initAnimation(kinds);
    kinds.push_back(animal->getSkeletonType());
    animal->setAnimation(Customer::arrive);
    animal->setPosition(counterPlace(place), fromTop(915));
    animal->setScale(scaleUnderNotch(0.9f));
    animal->setVisible(true);
    addChild(animal, Guest::kZ);
    animal->run(sequence({wait(0.2f), call([animal] { animal->setWinFlag(true); })}));
  }
}
