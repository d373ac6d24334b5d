#pragma once

#include <string_view>

namespace engine {

// Whether a name that a server gave can be joined to a folder and names something in it: a relative one
// without a step "..".
bool staysInFolder(std::string_view name);

}  // namespace engine
