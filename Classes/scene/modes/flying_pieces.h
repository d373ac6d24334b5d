#pragma once

#include <string>

#include "engine/skeleton/skeleton.h"

// What flies between the board and the animals, where that is not simply the picture of a piece.

inline constexpr char kEggPicture[] = "images/egg.png";  // what a hen gives

void addTrail(engine::Node& flyer);  // of sparks

engine::Skeleton* createWaterBalloon();  // what a puddle becomes; it plays by itself

// In the colour of a kind of fruit; null for other kinds than 1 to 6. It spreads its wings and grows by a
// tenth of the scale given. Then it calls back, and beats them for good.
engine::Skeleton* createFlyingLadybug(int kind, float scale,
                                      std::function<void(engine::Node& ladybug)> airborne = {});
