/*
 * Works out what a swap of two fruits scores, how it sounds and which joint effect it shows. The
 * constructor reduces both tiles to codes with codeOf(); the score treats rows and columns alike,
 * while effectOf() keeps them apart.
 */
#include "Classes/scene/play/combination.h"

#include <algorithm>

#include "Classes/config/element_catalogue.h"
#include "Classes/game/type_names.h"

namespace {

// What a fruit brings into a swap. Unlike the board's EffectType, these tell rows from columns.
enum Code : int {
  kPlain = 0,
  kRow = 1,
  kColumn = 2,
  kDiamond = 3,
  kDiagonals = 4,
  kAnyColour = 5,
  kRainbowPiece = 11
};

int codeOf(const TileType& type) {
  if (fruit::isRainbow(type)) return kRainbowPiece;
  const bool hasColour = type.kindNumber() < 7;
  if (type.variant() == fruit::kBlock && hasColour) return kDiamond;
  if (type.variant() == fruit::kShortDiagonals && hasColour) return kDiagonals;
  if (type.variant() == fruit::kLadybug) return kPlain;
  // The codes run one below the variant numbers: a row is variant 2 and gives 1. Blocks and short
  // diagonals, 6 and 7, would give 5 and 6, so the coloured ones are mapped above to the codes of
  // the diamond and the diagonals.
  return type.variantNumber() - 1;
}

bool isLine(int code) { return code == kRow || code == kColumn; }
int withRainbowAsFive(int code) { return code == kRainbowPiece ? kAnyColour : code; }
int scoringCode(int code) { return isLine(code) ? kRow : withRainbowAsFive(code); }

int soundOf(int one, int other) {
  if (one == kPlain || other == kPlain)
    return one == kRainbowPiece || other == kRainbowPiece ? kAnyColour : 0;
  // The sound is a two-digit number with the lower code first, so the order of the swap does not
  // matter. A column with a diamond gives 13, but with a rainbow piece 25, because lines then
  // count as 2.
  const int low = std::min(withRainbowAsFive(one), withRainbowAsFive(other));
  const int high = std::max(withRainbowAsFive(one), withRainbowAsFive(other));
  if (high == kAnyColour) return 10 * (isLine(low) ? kColumn : low) + high;
  return 10 * (isLine(low) ? kRow : low) + high;
}

EffectKind effectOf(int first, int second) {
  const auto are = [=](int a, int b) { return (first == a && second == b) || (first == b && second == a); };
  if (isLine(first) && isLine(second)) return EffectKind::cross;
  if (are(kRow, kDiamond)) return EffectKind::threeRows;
  if (are(kColumn, kDiamond)) return EffectKind::threeColumns;
  if (are(kRow, kDiagonals) || are(kColumn, kDiagonals) || are(kDiagonals, kDiagonals))
    return EffectKind::star;
  if (are(kDiamond, kDiamond)) return EffectKind::greatBlast;
  if (are(kDiamond, kDiagonals) || first == kDiagonals || second == kDiamond)
    return EffectKind::wideDiagonals;
  return EffectKind::none;
}

}  // namespace

Combination::Combination(const TileType& moved, const TileType& partner) {
  const int first = codeOf(moved), second = codeOf(partner);
  score = getScoreByEffect(scoringCode(first), scoringCode(second));
  sound = soundOf(first, second);
  merges = first != kPlain && second != kPlain && first != kRainbowPiece && second != kRainbowPiece;
  if (merges) effect = effectOf(first, second);
}
