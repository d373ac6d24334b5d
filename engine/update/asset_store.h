#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/files/overlay.h"
#include "engine/update/manifest.h"

namespace engine {

std::string sha256OfFile(const std::string& path);  // "" when it can't be read

// The folder in which downloaded assets are kept. Each lies below its sum, so a new version of a file never
// touches the one that the game reads, and what an abandoned update has fetched serves the next one.
class AssetStore {
 public:
  using Asset = Manifest::Asset;

  explicit AssetStore(std::string folder) : folder_(std::move(folder) + '/') {}
  const std::string& folder() const { return folder_; }

  static bool isAllowed(const Asset& asset);  // its name stays in a folder
  bool holds(const Asset& asset) const;

  // Where a download is to go, and its way from there into the store. That gives "" or what is wrong.
  std::string incomingPath() { return folder_ + "incoming/" + std::to_string(++lastIncoming_); }
  std::string takeIn(const Asset& asset, const std::string& download) const;

  // The files that these assets stand for, a later one's over an earlier one's. Nothing when one is missing.
  std::optional<PathsByName> filesOf(const std::vector<Asset>& assets) const;

  // The manifest of the last whole update. Writing it is what makes an update count.
  std::optional<Manifest> manifest() const;
  bool commit(const std::string& manifestText) const;
  void keepOnly(const std::vector<Asset>& assets) const;
  void clear() const;

 private:
  std::string pathOf(const Asset& asset) const;

  const std::string folder_;
  int lastIncoming_ = 0;
};

}  // namespace engine
