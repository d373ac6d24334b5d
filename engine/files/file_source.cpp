/*
 * Looks names up among loose files on disk and holds the source that files() hands out. Each
 * lookup turns the name into a full path and asks the disk again for its size or bytes, so nothing
 * found earlier is remembered. setFileSource() switches sources by a plain pointer, while a list
 * that only grows owns them.
 */
#include "engine/files/file_source.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <mutex>

#include "engine/base/log.h"

namespace engine {
namespace {

std::string withSlash(std::string folder) {
  // An empty folder stays empty: with a slash added, relative names would turn into absolute ones.
  if (!folder.empty() && folder.back() != '/') folder += '/';
  return folder;
}

// The size of a regular file, else -1.
int64_t sizeOf(const std::string& path) {
  struct stat about {};
  return ::stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode) ? about.st_size : -1;
}

class LooseFiles : public FileSource {
 public:
  LooseFiles(std::string writableFolder, std::vector<std::string> searchPaths)
      : writable_(withSlash(std::move(writableFolder))) {
    setSearchPaths(std::move(searchPaths));
  }

  std::string fullPath(const std::string& name) const override {
    if (name.empty() || name.front() == '/') return name;
    // Size 0 counts as missing, so an empty file here does not hide a full one in a search folder.
    if (sizeOf(writable_ + name) > 0) return writable_ + name;
    // searchPaths() gives a copy, so the lock is not held while the disk is asked.
    for (const std::string& folder : searchPaths()) {
      if (sizeOf(folder + name) > 0) return folder + name;
    }
    return {};
  }
  bool exists(const std::string& name) const override { return size(name) > 0; }
  int64_t size(const std::string& name) const override { return sizeOf(fullPath(name)); }
  std::optional<std::string> read(const std::string& name) const override { return readFile(fullPath(name)); }

  std::optional<FilePart> open(const std::string& name) const override {
    const std::string path = fullPath(name);
    const int64_t length = sizeOf(path);
    if (length < 1) return std::nullopt;
    const int descriptor = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return std::nullopt;
    return FilePart{descriptor, 0, length};
  }

  void setSearchPaths(std::vector<std::string> folders) override {
    for (std::string& folder : folders) folder = withSlash(std::move(folder));
    std::lock_guard lock(mutex_);
    folders_ = std::move(folders);
  }
  std::vector<std::string> searchPaths() const override {
    std::lock_guard lock(mutex_);
    return folders_;
  }
  int mount(const std::string& package) override {
    log(LogLevel::warning, "files", "loose files only, not mounted: " + package);
    return -1;
  }
  std::string writableFolder() const override { return writable_; }

 private:
  const std::string writable_;
  mutable std::mutex mutex_;
  std::vector<std::string> folders_;
};

struct Sources {
  std::mutex mutex;
  std::vector<std::shared_ptr<FileSource>> all;
  // Atomic, because files() reads it without taking the mutex.
  std::atomic<FileSource*> current{nullptr};
};

// Never destroyed: threads may read while the process ends.
Sources& sources() {
  static auto& instance = *new Sources;
  return instance;
}

std::string folderThatDoesNotExist() {
  std::error_code error;
  return (std::filesystem::temp_directory_path(error) / ("game-unset-" + std::to_string(::getpid())))
      .string();
}

}  // namespace

FileSource& files() {
  if (FileSource* source = sources().current) return *source;
  static const std::shared_ptr<FileSource> assets = looseFiles(folderThatDoesNotExist());
  return *assets;
}

void setFileSource(std::shared_ptr<FileSource> source) {
  std::lock_guard lock(sources().mutex);
  // Taken before the move below, which leaves the parameter null. A null source brings back the
  // fallback in files().
  sources().current = source.get();
  // Nothing is ever taken out of this list, which keeps references from earlier files() calls
  // valid.
  if (source) sources().all.push_back(std::move(source));
}

std::shared_ptr<FileSource> looseFiles(std::string writableFolder, std::vector<std::string> searchPaths) {
  return std::make_shared<LooseFiles>(std::move(writableFolder), std::move(searchPaths));
}

}  // namespace engine
