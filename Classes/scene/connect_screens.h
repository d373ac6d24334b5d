#pragma once

// Tells the central logic and the router, which include no screen, how to reach the screens. Called at the
// launch, before Logic::init().
void connectScreens();
