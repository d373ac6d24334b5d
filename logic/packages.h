#pragma once

#include <optional>
#include <string>
#include <string_view>

// Every sales channel gets the game under a package name of its own, and some rules go by that name.

std::string packageName();
bool packageHas(std::string_view part);     // never an empty one
bool isPackageOf(std::string_view suffix);  // the product's id with a channel's ending, or with none

inline constexpr std::string_view kGameCenter = ".nearme.gamecenter";

// The name, where the channel ranks its players among themselves too.
std::optional<std::string> packageWithOwnRanking();
