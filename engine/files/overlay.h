#pragma once

#include <map>
#include <string>

namespace engine {

using PathsByName = std::map<std::string, std::string>;

// From now on files() gives these files on disk for these names, before all packages and folders. They take
// the place of what was laid over under the same key; of two keys that have a name, the later one counts. All
// of it ends with the next setFileSource(). Engine thread only, while any thread may read.
void layOverFiles(const std::string& key, PathsByName paths);

}  // namespace engine
