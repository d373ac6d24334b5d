/*
 * Manages the bubble of a fruit, which is its paint node: the map property only records the wish,
 * onEnter makes the sprite, and a hit removes that sprite first and the fruit only when there is
 * none.
 */
#include "Classes/game/pieces/fruit.h"

#include "Classes/game/game_manage.h"

namespace {

constexpr char kBubble[] = "obstacle_00_02";

}  // namespace

void Fruit::loadCustomProperty(const engine::ValueMap& properties) {
  const int gid = engine::valueAt(properties, "gid").asInt();
  if (gid >= 1 && board->getTypeByGid(gid) == kBubble) wantBubble = true;
}

void Fruit::onEnter() {
  if (wantBubble) addBubble();
}

void Fruit::addBubble() {
  if (hasBubble()) return;
  engine::Sprite* bubble = board->createSpriteByType(kBubble);
  if (!bubble) return;
  addPaintNode(bubble);
  bubble->setPosition(getSprite()->box().center());
}

void Fruit::onCrash(CrashKind, const std::string&) {
  if (hasBubble())
    paintNode()->removeFromParent();
  else
    board->markTileRemoved(this);
}
