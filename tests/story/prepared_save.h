#pragma once

#include "tests/story/story.h"

// Sky and grass, and nothing to tap: the ground for stories of single screens.
engine::Scene* createMeadow();

// What the title would do for a guest; then the save gets what the story asks for.
void logInAndPrepare(Player& player, const Start& start);
