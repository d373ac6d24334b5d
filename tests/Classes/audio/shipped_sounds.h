#pragma once

#include <filesystem>
#include <set>
#include <string>

// The names by which the engine knows them: "music/game/Hint.ogg".
inline std::set<std::string> shippedSounds() {
  std::set<std::string> names;
  for (const auto& file : std::filesystem::recursive_directory_iterator("assets/music"))
    if (file.path().extension() == ".ogg") names.insert(file.path().lexically_relative("assets"));
  return names;
}
