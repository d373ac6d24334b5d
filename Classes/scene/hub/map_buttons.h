#pragma once

// What the main screen's buttons share, besides the guard against double taps (common/tap_guard.h).

// False while the tutorial waits for the harvest or for the rain: the main screen's buttons rest then.
bool isBtnCanTouch();
// Tells the statistics of a tap on one of them.
void reportMapTap(const char* label);
bool isInTutorial();  // at any of its steps
// The player has done what the running step of the tutorial asks, if one runs.
void finishTutorialStep();
