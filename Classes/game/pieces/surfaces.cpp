/*
 * Gives the tiles under the pieces their behaviour. Layered surfaces and rocks store what takeHit
 * leaves them, while a water mark goes at its first hit. A ColorClear has the board check it by
 * timer, and a Road reads its open directions from the map's properties.
 */
#include "Classes/game/pieces/surfaces.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/stages.h"
#include "Classes/game/skeletons.h"

void LayeredSurface::onCrash(CrashKind, const std::string&) { setHp(takeHit(*this, getHp())); }

engine::Node* Huanseqi::createPaintNode() {
  static constexpr const char* kSkins[] = {"red", "green", "blue", "yellow", "purple", "orange"};
  engine::Skeleton* changer = createSkeleton("spine/tsys/hsq", getSprite()->box().center());
  const int colour = getTileType().variantNumber();
  // Variant 1 gives "red" and 6 "orange"; any other number keeps the skin as created.
  if (colour >= 1 && colour <= std::ssize(kSkins)) changer->setSkin(kSkins[colour - 1]);
  return changer;
}

// The timer is the board's, so it rests while the board is off stage and can't outlive it.
void ColorClear::onEnter() {
  const std::string key = "checkColorClear" + HashStr();
  board->schedule(key, engine::TimerPlan::every(0), [self = engine::Held(this), key](float) {
    // The callback holds the tile, so it can still ask about one that has left the board, and then
    // ends its own timer.
    if (self->board->isOnBoard(self.get()))
      self->board->checkColorClear(self.get());
    else
      self->board->unschedule(key);
  });
}

Road::Road(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties)
    : GameSurface(cell, sprite, properties) {
  for (const auto& [key, value] : properties) {
    if (key.find("direction") == std::string::npos) continue;
    if (const std::optional<Cell> direction = readCell(value.asText())) directions.push_back(*direction);
  }
}

// A walk that comes by step (1, 0) needs (-1, 0) among the directions: the road must be open
// towards where it came from.
bool Road::joins(Cell step) const {
  return std::find(directions.begin(), directions.end(), -step) != directions.end();
}

void WaterMark::onCrash(CrashKind, const std::string&) { board->removeTile(this, true); }

void RoadRock::onCrash(CrashKind, const std::string&) { hp = takeHit(*this, hp); }
