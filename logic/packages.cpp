/*
 * Answers questions about the package name that the game runs under, reading it anew at each call.
 */
#include "logic/packages.h"

#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"

std::string packageName() { return pelora::SysConfig::getInstance()->getPackageName(); }

bool packageHas(std::string_view part) {
  // Searching for an empty text succeeds at position 0, so it would fit every name.
  return !part.empty() && packageName().find(part) != std::string::npos;
}

bool isPackageOf(std::string_view suffix) {
  return packageName() == pelora::sdkSettings().package + std::string(suffix);
}

std::optional<std::string> packageWithOwnRanking() {
  if (packageHas("nearme.gamecenter") || packageHas("vivo")) return packageName();
  return std::nullopt;
}
