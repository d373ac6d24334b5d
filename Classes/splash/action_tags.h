#pragma once

// Tags of the actions on the sprites of tiles. What a tile is doing is told by the tags that run on it.
inline constexpr int kSwapTag = 111;         // the slide of a swap, the bump of a refused one
inline constexpr int kFallTag = 1111;        // a fall, or the slide of a new piece into its cell
inline constexpr int kIdleTag = 12345;       // an endless shake or bob; it ends when the piece is carried off
inline constexpr int kHintTag = 33333;       // the pulse of a hint
inline constexpr int kGatherTag = 44444;     // the flight into a special piece or a merged obstacle
inline constexpr int kCrushTag = 55555;      // a crush: the tile takes no other hit and the board waits
inline constexpr int kTransformTag = 66666;  // the spin of a piece that has got another type
