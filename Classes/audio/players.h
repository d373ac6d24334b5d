#pragma once

#include <string>

// The engine's music and effects behind the player's two switches, which audio.h sets.
void QM_PLAY_BGMUSIC(const std::string& path, bool loop);
int QM_PLAY_EFFECT(const std::string& path, bool loop);  // the engine's id; 0 while effects are off
