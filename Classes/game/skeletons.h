#pragma once

#include <functional>
#include <string>

#include "Classes/splash/game_tile.h"
#include "engine/skeleton/skeleton.h"

// The skeletal animations of the board. "spine/tsys/ji" names ji.json and ji.atlas in that folder. Without
// its files a skeleton shows nothing and its animations are over in the next frame, so the game goes on.

engine::Skeleton* createSkeleton(const std::string& files, engine::Vec2 position);

// The skin in the colour of a kind of fruit; null for other kinds than 1 to 6.
const char* skinOfFruit(int kind);

engine::Skeleton* skeletonOf(const GameTile& tile);  // its paint node, when that is one

// Plays one animation; at its end the skeleton calls back and removes itself. Gives the duration.
float playOnce(engine::Skeleton* skeleton, const std::string& animation, std::function<void()> ended = {});

// Creatures idle in a loop, and do something else after 3 to 6 passes. The skeleton keeps that number as its
// user object, so that its listener need hold nothing.
void drawIdleLoops(engine::Skeleton& skeleton);
bool hasIdledEnough(const engine::Skeleton& skeleton, int passes);
