#pragma once

#include "engine/stage/node.h"

// Lays a panel over a dialog that invites the player to follow the game's official account in the social app.
void showOfficialAccountPanel(engine::Node& parent);
