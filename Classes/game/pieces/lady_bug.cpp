#include "Classes/game/pieces/lady_bug.h"

#include <iterator>

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"

namespace {

// For the kinds 1 to 6: red, green, blue, yellow, purple and orange.
constexpr const char* kSkins[] = {"hong", "lv", "lan", "huang", "zi", "cheng"};

}  // namespace

engine::Node* LadyBug::createPaintNode() {
  engine::Skeleton* skeleton = createSkeleton("spine/pcfx_Export/pcfx", getSprite()->box().center());
  const int kind = getTileType().kindNumber();
  if (kind >= 1 && kind <= std::ssize(kSkins)) skeleton->setSkin(kSkins[kind - 1]);
  return skeleton;
}

void LadyBug::onEnter() { board->setSpriteOf(getPos(), kNoPicture); }

void LadyBug::onConvey() {
  FragileObject::onConvey();
  board->setSpriteOf(getPos(), kNoPicture);
}
