#pragma once

#include <map>
#include <string>
#include <vector>

namespace host {

// A map, with what falls in on it.
struct PlayableMap {
  std::string file;
  std::vector<std::string> falls;  // element names
  std::vector<float> chances;      // one for each
};

// The maps of all levels and activities by their names, each as the first level that uses it has it.
std::map<std::string, PlayableMap> playableMaps();

}  // namespace host
