/*
 * Turns the stage number into a two-digit variant, so stage 2 grows to "03"; a full comb stays at
 * "04" until reset.
 */
#include "Classes/game/pieces/comb.h"

#include "Classes/game/pieces/stages.h"

namespace {

constexpr int kFull = 4;

}  // namespace

void Comb::grow() {
  const int stage = getTileType().variantNumber();
  if (stage < kFull) showVariant(*this, "0" + std::to_string(stage + 1));
}

void Comb::reset() { showVariant(*this, "01"); }

bool Comb::isFull() const { return getTileType().variantNumber() == kFull; }
