/*
 * Lets the engine read through the SDK's file layer and its mounted packages. Most calls are
 * passed on to one of the two shared FileUtils objects. Opening a file takes more: it tries the
 * packages, then a loose file on disk, and last a temporary copy of an asset, and hands out a
 * read-only descriptor with the length to read.
 */
#include "source/pelora/core/engine_files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "source/pelora/core/file_utils.h"
#include "source/zp/file_utils.h"

namespace pelora {
namespace {

// A descriptor with a position of its own, which dup() would not give.
int reopen(int descriptor) {
  return ::open(("/proc/self/fd/" + std::to_string(descriptor)).c_str(), O_RDONLY | O_CLOEXEC);
}

std::optional<engine::FilePart> part(int descriptor, int64_t length) {
  // A failed open or reopen arrives here as a negative descriptor and becomes "no file".
  if (descriptor < 0) return std::nullopt;
  return engine::FilePart{descriptor, 0, length};
}

class EngineFiles final : public engine::FileSource {
 public:
  std::string fullPath(const std::string& name) const override { return files_.fullPathForFilename(name); }
  // An empty file counts as missing, as it does in read() and open().
  bool exists(const std::string& name) const override { return size(name) > 0; }

  // Names that lead nowhere end here, for the file layer logs what it can't read.
  int64_t size(const std::string& name) const override {
    return files_.isFileExist(name) ? files_.getFileSizeFromFile(name) : 0;
  }
  std::optional<std::string> read(const std::string& name) const override {
    std::string bytes = files_.isFileExist(name) ? files_.getStringFromFile(name) : std::string();
    return bytes.empty() ? std::nullopt : std::optional(std::move(bytes));
  }

  std::optional<engine::FilePart> open(const std::string& name) const override {
    if (const auto packed = packages_.extractFile(name); packed.fd >= 0) {
      // Opened anew, so that reading the part doesn't move the position of packed.fd.
      return part(reopen(packed.fd), packed.length);
    }
    const std::string path = fullPath(name);
    struct stat status = {};
    // Only a path from "/" can be opened directly; a relative or empty one goes on to read()
    // below.
    if (path.starts_with('/')) {
      const bool isFile = ::stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode) && status.st_size > 0;
      return isFile ? part(::open(path.c_str(), O_RDONLY | O_CLOEXEC), status.st_size) : std::nullopt;
    }
    // An asset lies within the app's own file.
    const auto bytes = read(name);
    std::FILE* copy = bytes ? packages_.copyToTempFile(name, *bytes) : nullptr;
    if (!copy) return std::nullopt;
    // This has to come before fclose, after which the old descriptor no longer leads to the file.
    const int descriptor = reopen(fileno(copy));
    std::fclose(copy);
    return part(descriptor, static_cast<int64_t>(bytes->size()));
  }

  void setSearchPaths(std::vector<std::string> folders) override { files_.setSearchPaths(folders); }
  std::vector<std::string> searchPaths() const override { return files_.getSearchPaths(); }
  int mount(const std::string& package) override { return packages_.addPackage(package); }
  std::string writableFolder() const override { return files_.getWritablePath(); }

 private:
  // As references these can be used from const methods, though the calls behind them aren't const.
  FileUtils& files_ = *FileUtils::getInstance();
  zp::FileUtils& packages_ = *zp::FileUtils::getInstance();
};

}  // namespace

std::shared_ptr<engine::FileSource> engineFiles() { return std::make_shared<EngineFiles>(); }

}  // namespace pelora
