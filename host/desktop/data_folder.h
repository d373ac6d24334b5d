#pragma once

#include <string>

namespace host {

std::string usualDataFolder();  // below the user's own; ends with "/"

// Makes the folder and keeps every other game out of it until the process ends. Gives "" or what is wrong.
std::string claimDataFolder(const std::string& folder);

}  // namespace host
