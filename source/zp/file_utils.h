#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <functional>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "source/zp/package/ipackage.h"

namespace zp {

// A copy of a packed file for those who need a real descriptor. It stays open until the process
// ends, and its name is gone from the disk.
struct ExtractedFile {
  std::string path;  // the name that it had
  std::FILE* file = nullptr;
  int fd = -1;  // -1: there is no copy
  int64_t start = 0;
  int64_t length = 0;
};

// The mounted resource packages. A name is looked for first in the packages of the search list, in
// their order, then in all others; empty and damaged files count as missing. Any thread.
class FileUtils {
 public:
  static FileUtils* getInstance();

  // Mounts a package file, which is found like any loose file. 0 also when it turns out to be no
  // sound package, which mounts nothing; -1 when it can't be read or copied, -2 when a package of
  // that name is mounted.
  int addPackage(const std::string& packageName);
  std::vector<std::string> getZpkPaths();
  void setZpkPaths(std::vector<std::string> packageNames);

  bool hasFile(const std::string& name);
  std::string getFileData(const std::string& name);
  uint32_t getFileSize(const std::string& name);
  // The bytes read; none when the buffer is too small for the whole file.
  uint32_t readFile(const std::string& name, void* buffer, size_t capacity);
  ExtractedFile extractFile(const std::string& name);

  bool hasFileInPackage(const std::string& packageName, const std::string& name);
  std::string getFileDataInPackage(const std::string& packageName, const std::string& name);

  // An open file with these bytes that no folder lists any more; the caller closes it. Null when
  // there is no writable folder or no room. `path` takes the name that it had.
  std::FILE* copyToTempFile(const std::string& name, const std::string& bytes, std::string* path = nullptr);

  // Closes the copies and forgets the packages. Runs when the process ends; tests begin with it.
  void clear();

 private:
  struct Mount {
    std::shared_ptr<IPackage> package;
    uint64_t length;  // of the package file
  };
  // What is mounted at one moment. Readers take the whole; a change makes a new one.
  struct Mounts {
    std::unordered_map<std::string, Mount> packages;
    std::vector<std::string> zpkPaths;
    std::vector<Mount> searchOrder;
  };
  class PackedFile;

  FileUtils() = default;
  std::shared_ptr<const Mounts> mounts();
  void change(const std::function<void(Mounts&)>& edit);
  static std::string readWhole(const Mount& mount, const std::string& name);

  std::shared_mutex mountsMutex_;  // held only to take or replace the pointer
  std::shared_ptr<const Mounts> mounts_ = std::make_shared<Mounts>();
  std::mutex extractedMutex_;
  std::unordered_map<std::string, ExtractedFile> extracted_;
};

}  // namespace zp
