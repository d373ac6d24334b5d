#pragma once

#include "Classes/splash/tile_type.h"

// The kinds of CrushEffects::addCreashEffect(). Up to shortDiagonals they are the variants of the fruits.
enum class EffectKind {
  none = 0,
  plain = 1,
  row = 2,
  column = 3,
  diamond = 4,
  diagonals = 5,
  block = 6,
  shortDiagonals = 7,
  threeRows = 8,
  threeColumns = 9,
  rainbowDiagonals = 10,
  rainbowBlock = 11,
  wideDiagonals = 12,
  star = 13,
  cross = 14,
  greatBlast = 15,
};

// What the swap of two fruits is worth, and how it sounds and looks.
struct Combination {
  Combination(const TileType& moved, const TileType& partner);

  int score = 0;
  int sound = 0;  // for audio_eliminate_effect(); 0 is none
  // Two specials and no rainbow piece: this one effect stands for both of theirs.
  bool merges = false;
  EffectKind effect = EffectKind::none;
};
