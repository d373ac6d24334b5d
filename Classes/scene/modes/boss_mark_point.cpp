/*
 * Shows a mark on a board cell, lets it pulse and moves it along with a conveyor belt.
 */
#include "Classes/scene/modes/boss_mark_point.h"

#include "Classes/scene/play/pictures.h"
#include "engine/stage/actions.h"

using namespace engine;

BossMarkPoint* BossMarkPoint::create(Cell cell, std::string type) {
  return createWith<BossMarkPoint>(cell, std::move(type));
}

bool BossMarkPoint::init(Cell cell, std::string type) {
  mCell = cell;
  mType = std::move(type);
  addPicture(*this, "images/bosszs.png", {});
  return true;
}

void BossMarkPoint::pulse() {
  // The sizes are fixed at the call, so the scale must be set before: from 0.5 it swings between
  // 0.475 and 0.525.
  const float rest = scale();
  run(repeatForEver(sequence({wait(1), scaleTo(0.2f, rest * 1.05f), scaleTo(0.35f, rest * 0.95f),
                              scaleTo(0.35f, rest * 1.05f), scaleTo(0.2f, rest)})));
}

void BossMarkPoint::onConvey(Action* ride, Cell destination) {
  run(sequence({ride, call([this, destination] { mCell = destination; })}));
}
