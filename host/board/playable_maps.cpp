/*
 * Gathers the maps from the tables of levels and activities, each with its falls and chances.
 */
#include "host/board/playable_maps.h"

#include <filesystem>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"

namespace host {

std::map<std::string, PlayableMap> playableMaps() {
  std::map<std::string, PlayableMap> maps;
  // emplace() leaves an existing entry alone, so the levels' own maps win over those of
  // activities.
  for (const auto* levels :
       {&AllLevelInfo::getInstance()->levels(), &AllActivityInfo::getInstance()->levels()})
    for (const auto& level : *levels)
      for (const std::string& file : level->mapPathVec)
        maps.emplace(std::filesystem::path(file).stem(), PlayableMap{file, level->fallCube, level->fallProb});
  return maps;
}

}  // namespace host
