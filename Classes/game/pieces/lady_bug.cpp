/*
 * Shows the bug as a skeleton in the skin of its colour, and blanks the cell's own picture on
 * entering and again after being conveyed.
 */
#include "Classes/game/pieces/lady_bug.h"

#include <iterator>

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"

engine::Node* LadyBug::createPaintNode() {
  engine::Skeleton* skeleton = createSkeleton("spine/pcfx_Export/pcfx", getSprite()->box().center());
  if (const char* skin = skinOfFruit(getTileType().kindNumber())) skeleton->setSkin(skin);
  return skeleton;
}

void LadyBug::onEnter() { board->setSpriteOf(getPos(), kNoPicture); }

void LadyBug::onConvey() {
  FragileObject::onConvey();
  board->setSpriteOf(getPos(), kNoPicture);
}
