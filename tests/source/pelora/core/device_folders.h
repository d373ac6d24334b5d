/*
 * Gives a test its own folders below the temporary directory and points the shared file utilities
 * at them, then undoes both at the end. The folder is named by process id, so two of these must
 * not live in one process at once.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "source/pelora/core/file_utils_android.h"
#include "source/zp/file_utils.h"

// An empty device for the file layer, for as long as it lives: assets/ and data/, nothing mounted.
class DeviceFolders {
 public:
  DeviceFolders() {
    // A process with the same id may have left files behind.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder / "assets");
    std::filesystem::create_directories(folder / "data");
    pelora::FileUtilsAndroid::useFolders({{data, "", folder / "assets/"}});
    pelora::FileUtils::getInstance()->setSearchPaths({});
    pelora::FileUtils::getInstance()->setSearchResolutionsOrder({});
    zp::FileUtils::getInstance()->clear();
  }
  ~DeviceFolders() {
    // Packages are registered in a shared instance and would otherwise be found by the next test.
    zp::FileUtils::getInstance()->clear();
    pelora::FileUtilsAndroid::useFolders({});
    std::filesystem::remove_all(folder);
  }

  void asset(const std::string& name, const std::string& bytes) const {
    put(folder / "assets" / name, bytes);
  }
  static void put(const std::filesystem::path& path, const std::string& bytes) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << bytes;
  }
  static std::string get(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  // Must stand before data, which is built from it.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("device_" + std::to_string(getpid()));
  const std::string data = folder / "data/";
};
