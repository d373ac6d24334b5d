#pragma once

#include "engine/stage/node.h"

// How a bubble with an order appears: first itself, then its icons, then their counts. Each ends at the scale
// that it has at the call.
struct PopTimes {
  float grow;
  float settle;
  float iconDelay;
  float iconSettle;
};
inline constexpr PopTimes kCustomerPop{0.12f, 0.05f, 0.15f, 0.05f};
inline constexpr PopTimes kBossPop{0.25f, 0.1f, 0.35f, 0.15f};

// Both show it.
void popIn(engine::Node& bubble, const PopTimes& times = kCustomerPop);            // about its anchor
void popInFromCorner(engine::Node& bubble, const PopTimes& times = kCustomerPop);  // the lower left one

void popInIcon(engine::Node& icon, const PopTimes& times = kCustomerPop);
void popInCount(engine::Node& count);

engine::Action* swell();  // to 1.3 and back to 1: a piece has arrived
