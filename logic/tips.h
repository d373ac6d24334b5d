#pragma once

#include <string>

class Logic;

// The text under a key, with a player's name in the place of its "%s".
std::string textWithName(const std::string& key, const std::string& name);

// Shows a tip, a text or its key, as soon as the player is past the title. A newer one takes its place.
void showTipInGame(Logic& logic, const std::string& tip);
