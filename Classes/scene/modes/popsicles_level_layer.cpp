/*
 * Plays the layers of ice one after another, each with its own hidden popsicles and its own order
 * for the seal. An uncovered popsicle is first queued; checkOtherCrush() sends the queue off
 * together, and each one scores and takes effect a moment after it has started to fly. Removing
 * the last one sets changePending, and onUpdate() then waits for the flights to end before it
 * moves to the next layer or wins the level.
 */
#include "Classes/scene/modes/popsicles_level_layer.h"

#include <algorithm>
#include <map>

#include "Classes/game/game_manage.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/ice_sweep.h"
#include "Classes/scene/modes/popsicle_effects.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/log.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kRemovalTag = 303;
constexpr char kBadge[] = "LeftNumBG";
constexpr float kSecondsUntilPopsiclesShow = 1.4f;

// In the order of the type names.
struct Targets {
  // Counts the popsicles by type into two lists that share an index: types b, a, b give the types
  // {a, b} and the counts {1, 2}.
  explicit Targets(const std::vector<Held<IceCandy>>& popsicles) {
    std::map<std::string, int> byType;
    for (const Held<IceCandy>& popsicle : popsicles) ++byType[popsicle->getObjectType()];
    for (const auto& [type, count] : byType) {
      types.push_back(type);
      counts.push_back(count);
    }
  }
  std::vector<std::string> types;
  std::vector<int> counts;
};

}  // namespace

void PopsiclesLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  Skeleton* snow = createSkeleton("spine/bfxx_export/bjt", windowCentre());  // bao feng xue: a blizzard
  snow->play(102, "bfxx", true);
  addChild(snow, -14);

  for (const Held<TileLayer>& ice : board().getLayersByName("surface"))
    priorities.push_back(valueAt(ice->properties(), "priority").asInt());
  // Sorted so that the layer with the lowest priority is played first; layerIndex counts through
  // this order.
  std::ranges::sort(priorities);
  hidePopsicles();
  addLayerBadge();

  // Must come after hidePopsicles(), which lays out the popsicles that are counted here.
  const Targets targets(getCandies());
  customer = CustomerPopsicles::create(level, targets.types, this);
  customer->setCounts(targets.counts);
  customer->setPosition(windowSize().width / 2, fromTop(970));
  customer->setExitFlag(false);
  addChild(customer, Guest::kZ);
  customer->startMove();
  setTargetValue(customer->getTotalLeftCounts());
}

void PopsiclesLevelLayer::hidePopsicles() {
  const ObjectGroup* group =
      priorities.empty() ? nullptr : board().getObjectGroupByPriority("hide", priorities[layerIndex]);
  if (!group) log(LogLevel::error, "level", "the map has no popsicles for a layer of its ice");
  hideCandies(group, IceCandy::Kind::popsicle);
}

void PopsiclesLevelLayer::addLayerBadge() {
  addPicture(*this, "ui/fuxian/sjq.png", {582, fromTop(854)}, -49)
      ->setName(kBadge);  // shui jing qiu: a snow globe
  layerLabel =
      addDigits(*this, {"ui/fuxian/bfsz.png", {36, 44}, '0'}, layersToCome(), {580, fromTop(857)}, 18);
  layerLabel->setName("layers_to_come");
}

int PopsiclesLevelLayer::layersToCome() const {
  // Three layers give 2 on the first and 0 on the last. The casts keep the subtraction signed:
  // without any layer it gives -1, which becomes 0, where size_t would wrap round.
  return std::max(static_cast<int>(priorities.size()) - static_cast<int>(layerIndex) - 1, 0);
}

// --- Popsicles that are free

void PopsiclesLevelLayer::onUncovered(IceCandy& popsicle, Cell lastCell) {
  // The type is noted now, as the piece may have fallen or been crushed by the time the popsicle
  // takes effect.
  const GameObject* piece = board().getObjectOf(lastCell);
  pendingRemovals.push_back({&popsicle, piece ? piece->getType() : ""});
}

bool PopsiclesLevelLayer::checkOtherCrush() {
  if (HiddenItemsLayer::checkOtherCrush()) return true;
  if (pendingRemovals.empty()) return false;
  busy = true;
  holdBoardFor(0.95f);
  // A new batch restarts the 2.4 s, or the timer of an earlier one would clear busy while the new
  // popsicles still fly.
  stopActionByTag(kRemovalTag);
  run(sequence({wait(2.4f), call([this] { busy = false; })}), kRemovalTag);
  for (const Removal& removal : std::exchange(pendingRemovals, {})) sendToSeal(removal);
  return true;
}

void PopsiclesLevelLayer::sendToSeal(const Removal& removal) {
  IceCandy& popsicle = *removal.popsicle;
  customer->removeOneIce(popsicle.getImageFile(), board().worldPoint(popsicle.position()),
                         popsicle.rotation());
  popsicle.setVisible(false);
  // The removal is captured by value and so holds the popsicle. The effect comes before
  // removeCandy(), and its delayed strikes at 0.15 + 0.5 = 0.65 s still fall within the 0.95 s for
  // which the board is held.
  run(sequence({wait(0.15f), call([this, removal] {
                  removeOnePopsicle(*this, *removal.popsicle, removal.pieceAbove);
                  removeCandy(*removal.popsicle);
                  if (getCandies().empty()) changePending = true;
                })}));
}

// The moves must not count as used up while the last popsicles fly, or between two layers.
void PopsiclesLevelLayer::onUpdate() {
  // Called here as well, so that a cascade is praised even when the rest of the update is held
  // back.
  updateEliminate();
  if (!changePending) {
    // With no moves left and popsicles in flight the update is skipped, so the level can't pass to
    // outOfMoves handling before it is known whether the layer is done.
    if (getSteps() > 0 || !busy) HiddenItemsLayer::onUpdate();
  } else if (!busy && pendingRemovals.empty()) {
    changePending = false;
    changeMapOfPriority();
  }
}

// --- The next layer

void PopsiclesLevelLayer::changeMapOfPriority() {
  // With two layers the first call moves to index 1, and the second reaches 2 and wins.
  if (++layerIndex >= priorities.size()) {
    winAfter(0.5f, [this] {
      customer->playWin();
      showPassAnimation();
    });
    return;
  }
  customer->blowPopsicles();
  // Covers the whole change: changeLayer() runs after 0.8 s, the new popsicles start to show 1.4 s
  // later, and their fade of 0.2 s ends at 2.4 s.
  holdBoardFor(2.4f);
  const auto blow = [this] { playEffect(*this, 17, "spine/pfcj_Export/pfcj", "loop", {}); };
  const auto shakeGlobe = [this] {
    Node& badge = *childByName(kBadge);
    playEffect(badge, 99, "spine/bfxx_export/qiu", "stand", middleOf(badge));
  };
  run(sequence(
      {wait(0.4f), call(blow), wait(0.1f), call(shakeGlobe), wait(0.3f), call([this] { changeLayer(); })}));
}

void PopsiclesLevelLayer::changeLayer() {
  layerLabel->setText(std::to_string(layersToCome()));
  sweepInIce(*this, priorities[layerIndex]);
  hidePopsicles();
  for (const Held<IceCandy>& popsicle : getCandies()) {
    popsicle->setOpacity(0);
    popsicle->run(sequence({wait(kSecondsUntilPopsiclesShow), fadeIn(0.2f)}));
  }
  run(sequence({wait(kSecondsUntilPopsiclesShow), call([this] { refreshIceCandy(); })}));
}

void PopsiclesLevelLayer::refreshIceCandy() {
  const Targets targets(getCandies());
  customer->freshTargets(targets.types, targets.counts);
}
