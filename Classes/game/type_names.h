#pragma once

#include "Classes/splash/tile_type.h"

// The types that the rules know by name.
inline constexpr char kRainbow[] = "fruit_11_01";
inline constexpr char kNoPicture[] = "obstacle_00_00";  // for pieces that only their paint node shows
inline constexpr char kCoconutJuice[] = "obstacle_06_02";
inline constexpr char kCornCob[] = "obstacle_13_02";
inline constexpr char kChestnut[] = "obstacle_14_01";
inline constexpr char kOpenDragonFruit[] = "obstacle_19_02";
inline constexpr char kWaterMark[] = "surfacecollect_01_01";

// The variants of fruits, by what they clear when they are crushed.
namespace fruit {

inline constexpr char kPlain[] = "01";
inline constexpr char kRow[] = "02";
inline constexpr char kColumn[] = "03";
inline constexpr char kDiamond[] = "04";  // everything within two steps
inline constexpr char kDiagonals[] = "05";
inline constexpr char kBlock[] = "06";           // 3 x 3: what a rainbow piece makes of a diamond
inline constexpr char kShortDiagonals[] = "07";  // two cells each way: what it makes of diagonals
inline constexpr char kLadybug[] = "08";

inline constexpr char kRainbowKind[] = "11";

inline bool isRainbow(const TileType& type) { return type.isFruit() && type.kind() == kRainbowKind; }
inline bool isPlain(const TileType& type) {
  return type.isFruit() && type.kind() != kRainbowKind && type.variant() == kPlain;
}

// Whether an order for special fruit takes this variant.
inline bool isOrderedAsSpecial(const TileType& type) {
  return type.variant() == kRow || type.variant() == kColumn || type.variant() == kDiagonals;
}

}  // namespace fruit

// What a group of matched pieces looks like, and the special piece that fruits make in that shape.
enum class Shape {
  plain = 0,
  line = 1,    // four in a line: a row or column piece
  square = 2,  // 2 x 2: a row or column piece somewhere else
  corner = 3,  // an L: a diamond
  tee = 4,     // a T: diagonals
  five = 5,    // five in a line: the rainbow piece
};

// What a piece brings into a swap with another special one.
enum class EffectType { none = 0, line = 1, diamond = 3, diagonals = 4, rainbow = 5 };
