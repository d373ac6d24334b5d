#pragma once

#include <string>
#include <unordered_map>

namespace pelora {

// Reading the maps in which Java reports how a login, a share or a request came out. A missing
// key gives false and leaves `out` as it is. A number is what the text begins with, else 0.
using ResultMap = std::unordered_map<std::string, std::string>;

bool parseItem(const ResultMap& map, const std::string& key, std::string& out);
bool parseItem(const ResultMap& map, const std::string& key, int& out);

// What all of them say; 1 is the code of success.
struct JavaResult {
  int retCode = 0;
  std::string reason;

  bool parse(const ResultMap& map);  // true when it has both keys
};

}  // namespace pelora
