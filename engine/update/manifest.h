#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What one version of the assets consists of; README.md has the format.
struct Manifest {
  struct Asset {
    std::string name;    // as the server gave it: it may lead anywhere
    std::string sha256;  // 64 digits in lower case
    int64_t size = 0;    // 0: not told
    bool packed = false;
  };

  std::string version;
  std::string versionUrl;
  std::string manifestUrl;
  std::string assetsUrl;
  std::vector<Asset> assets;

  static std::optional<Manifest> parse(std::string_view json);  // a version file too

  bool isNewerThan(const Manifest& other) const;
  std::vector<Asset> changesSince(const Manifest& other) const;
  std::string urlOf(const Asset& asset) const;
};

}  // namespace engine
