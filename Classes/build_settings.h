#pragma once

#include <array>
#include <string>

// Fills pelora::sdkSettings() and netSettings(): the hosts, keys and ids of this build, which no code
// holds. Each comes from the environment variable of its name, else from the property list
// "settings.cfg" that lies with the app's files (build_settings.cpp has the names). What neither
// tells stays empty, and the game plays without that server.
void readBuildSettings();

// How the winners of a prize reach the support: the players' group, a phone number and an account. Each may
// be empty.
std::array<std::string, 3> supportContacts();

// One that is seldom needed, from the same places.
std::string buildSetting(const char* name);
