#include "Classes/scene/modes/hidden_items_layer.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/splash/board_timings.h"
#include "engine/stage/actions.h"

using namespace engine;

void HiddenItemsLayer::hideCandies(const ObjectGroup* group, IceCandy::Kind kind) {
  Node* underTheIce = board().getHideLayer();
  if (!group || !underTheIce) return;
  for (const ValueMap& object : group->objects) {
    IceCandy* candy = IceCandy::create(object, board(), kind);
    if (!candy) continue;
    candies.emplace_back(candy);
    underTheIce->addChild(candy);
  }
}

void HiddenItemsLayer::removeCandy(IceCandy& candy) {
  candy.removeFromParent();
  std::erase_if(candies, [&candy](const Held<IceCandy>& each) { return each.get() == &candy; });
}

void HiddenItemsLayer::onCollect(GameTile* tile, int amount) {
  for (int pass = 0; pass < amount; ++pass) {
    ModeLayer::onCollect(tile, amount);
    if (tile && tile->getType().starts_with("surface_01")) uncover(tile->getPos());
  }
}

// Where two lie under one cell, only the first is uncovered.
void HiddenItemsLayer::uncover(Cell cell) {
  for (const Held<IceCandy>& listed : candies) {
    const Held<IceCandy> candy = listed;  // the level may take it off the list
    if (isOnItsWay(*candy)) continue;
    const IceCandy::Uncovered result = candy->removeIceRect(cell);
    if (result == IceCandy::Uncovered::all) onUncovered(*candy, cell);
    if (result != IceCandy::Uncovered::nothing) return;
  }
}

IceCandy* HiddenItemsLayer::candyFrom(Cell origin) const {
  const auto found =
      std::ranges::find(candies, origin, [](const Held<IceCandy>& each) { return each->getOrigin(); });
  return found == candies.end() ? nullptr : found->get();
}

void HiddenItemsLayer::onConvey(GameConveyor* belt, Cell destination, bool throughPortal) {
  IceCandy* rider = candyFrom(belt->getPos());
  if (!rider || !rider->isSingleCell()) return;
  const GameConveyor* entry = throughPortal ? board().getConveyorOf(destination) : nullptr;
  Action* move = entry ? board().getConveyAction(rider, destination, belt->getOffsetOut(),
                                                 entry->getOffsetIn(), DURATION_CONVEY)
                       : moveTo(DURATION_CONVEY, board().spritePositionAt(destination, rider->anchor()));
  rider->onConvey(move, destination);
}

void HiddenItemsLayer::onConveyPath(GameConveyor* raft, Cell destination, const std::vector<Cell>& steps) {
  if (IceCandy* rider = candyFrom(raft->getPos()))
    rider->onConvey(board().getPathConveyAction(steps), destination);
}

// Only a piece that can match breaks the ice under it.
bool HiddenItemsLayer::isBestCrashDest(GameTile* tile) {
  if (!tile) return false;
  const GameObject* piece = board().getObjectOf(tile->getPos());
  return piece && piece->isCrashRuleEnable() && std::ranges::any_of(candies, [tile](const auto& candy) {
           return candy->containPos(tile->getPos());
         });
}

void HiddenItemsLayer::free3SecondCall() {
  for (const Held<IceCandy>& candy : candies) candy->doBlinkAction();
}
