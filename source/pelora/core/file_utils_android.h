#pragma once

#include <optional>
#include <string>

#include "source/pelora/core/file_utils.h"

namespace pelora {

// The file layer on the phone: loose files are the app's assets, under the root "assets/", and
// what lies on the disk, under "/". Both count as absolute paths.
class FileUtilsAndroid : public FileUtils {
 public:
  // The folders that otherwise the device names, each as it would give them. For programs without
  // Java, such as tests; nothing goes back to the device.
  struct Folders {
    std::string writable;
    std::string external;
    std::string assets;  // ends with "/"
  };
  static void useFolders(std::optional<Folders> folders);

  size_t getDataFromDisk(const std::string& name, void* buffer, const size_t* capacity) override;
  size_t copyFromDisk(const std::string& name, std::FILE* to) override;
  std::string getExternalPath() override;
  std::string getWritablePath() override;
  bool isAbsolutePath(const std::string& path) override;
  int64_t getFileSize(const std::string& name) override;
  // Of the assets, only bare names.
  std::vector<std::string> listFiles(const std::string& directory) override;
  bool init() override;
  std::string getNewFilename(const std::string& name) override;  // "a/b/../c" is "a/c"
  bool isFileExistInternal(const std::string& path) override;
  bool isDirectoryExistInternal(const std::string& path) override;
};

}  // namespace pelora
