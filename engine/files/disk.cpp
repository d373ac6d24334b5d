#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>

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

bool writeFile(const std::string& path, std::string_view bytes) {
  // A name of its own for every write, so that two threads never share a half-written file.
  std::string beside = path + ".XXXXXX";
  const int descriptor = ::mkostemp(beside.data(), O_CLOEXEC);
  if (descriptor < 0) return false;
  bool good = writeAll(descriptor, bytes) && ::fchmod(descriptor, 0644) == 0;
  good = ::close(descriptor) == 0 && good;
  good = good && renameFile(beside, path);
  if (!good) removeFile(beside);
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
