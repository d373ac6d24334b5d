#pragma once

// How long things take on the board, in seconds. All boards share them.
inline float DURATION_CRASH = 0.2f;
inline float DURATION_TRANSFORM = 0.58f;            // a piece spins into a special one
inline float DURATION_DELAY_RAINBOW = 0.3f;         // from the swap of a rainbow piece to its hits
inline float DURATION_CHANGE_COLOR = 0.5f;          // the turn of the colour changers
inline float DURATION_CONVEY = 0.15f;               // one step of a belt
inline float DURATION_CONVEY_DELAY = 0.1f;          // the rest after it
inline float DURATION_TREE = 0.5f;                  // the flight of what a tree drops
inline float DURATION_ACTION_GUOZHIHU = 0.2f;       // the splash of a juice pot (guozhihu)
inline float DURATION_FALL_UNIT = 0.1f;             // a fall by one cell
inline float ACCELERATION_FALL = 0;                 // cells a second, gained in each second of a fall
inline constexpr float DURATION_UNIT_MOVE = 0.18f;  // one cell on the path of a moving grid

// Takes over what config/GameChess.cfg says, under the names above. What it leaves out stays as it is, but
// for the fall unit, which is 0.1 then.
void readBoardTimings();
