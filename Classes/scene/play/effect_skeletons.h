#pragma once

#include <string>

#include "Classes/game/skeletons.h"

// Plays an animation once on a new skeleton, which goes when it is over and has lingered so long. Null, and
// nothing shows, when the skeleton lacks the animation.
engine::Skeleton* playEffect(engine::Node& parent, int z, const std::string& files,
                             const std::string& animation, engine::Vec2 position, float linger = 0);

// Skeletons that several parts of a level show.
inline constexpr char kBoosterSkeleton[] = "spine/daoju_export/daoju";  // dao ju: boosters
inline constexpr char kWandSparkle[] = "mofabang1";                     // mo fa bang: the magic wand
