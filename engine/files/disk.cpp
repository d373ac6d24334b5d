#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>

#include "engine/files/disk_sync.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

bool writeAll(int descriptor, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = ::write(descriptor, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  return true;
}

// Opens a file for one writer at a time: others, in this process or another, wait here until the
// descriptor is closed.
int openAlone(const std::string& path) {
  while (true) {
    const int descriptor = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
    if (descriptor < 0) return -1;
    while (::flock(descriptor, LOCK_EX) != 0 && errno == EINTR) {
    }
    // Whoever was here before may have renamed it.
    struct stat opened {
    }, there{};
    if (::fstat(descriptor, &opened) == 0 && ::stat(path.c_str(), &there) == 0 &&
        opened.st_ino == there.st_ino)
      return descriptor;
    ::close(descriptor);
  }
}

}  // namespace

std::optional<std::string> readFile(const std::string& path) {
  const int descriptor = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return std::nullopt;
  std::string bytes;
  struct stat about {};
  bool good = ::fstat(descriptor, &about) == 0 && S_ISREG(about.st_mode);
  // The file may grow or shrink meanwhile: what counts is where reading ends.
  for (size_t filled = 0; good;) {
    bytes.resize(std::max(filled + 4096, static_cast<size_t>(about.st_size) + 1));
    const ssize_t got = ::read(descriptor, bytes.data() + filled, bytes.size() - filled);
    if (got < 0 && errno == EINTR) continue;
    good = got >= 0;
    filled += static_cast<size_t>(std::max<ssize_t>(got, 0));
    if (got <= 0) {
      bytes.resize(filled);
      break;
    }
  }
  ::close(descriptor);
  if (!good || bytes.empty()) return std::nullopt;
  return bytes;
}

bool writeFile(const std::string& path, std::string_view bytes, Outlives what) {
  // Always the same name, so that what a kill leaves there goes with the next write.
  const std::string beside = path + ".new";
  const int descriptor = openAlone(beside);
  if (descriptor < 0) return false;
  // Some disks tell only a close() what went wrong; that of a copy keeps the file ours.
  const bool good = ::ftruncate(descriptor, 0) == 0 && writeAll(descriptor, bytes) &&
                    ::close(::dup(descriptor)) == 0 && renameFile(beside, path);
  if (!good) removeFile(beside);
  ::close(descriptor);
  if (good && what == Outlives::powerCut) syncSoon(path);
  return good;
}

bool createFolder(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  return std::filesystem::is_directory(path, error);
}

bool removeFile(const std::string& path) { return ::unlink(path.c_str()) == 0; }

bool removeFolder(const std::string& path) {
  std::error_code error;
  if (!std::filesystem::is_directory(path, error)) return false;
  std::filesystem::remove_all(path, error);
  return !error;
}

bool renameFile(const std::string& from, const std::string& to) {
  return std::rename(from.c_str(), to.c_str()) == 0;
}

bool holdsBytes(const std::string& path) {
  std::error_code error;
  return std::filesystem::file_size(path, error) > 0 && !error;
}

std::vector<std::string> listFolder(const std::string& path) {
  std::vector<std::string> names;
  std::error_code error;
  for (std::filesystem::directory_iterator at(path, error), end; !error && at != end; at.increment(error)) {
    names.push_back(at->path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

std::string folderOf(std::string_view name) {
  return std::string(name.substr(0, name.find_last_of('/') + 1));
}

}  // namespace engine
