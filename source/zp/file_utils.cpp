/*
 * Finds resource files by name in mounted packages and gives out their size, their bytes or a real
 * descriptor. Look-ups take the current Mounts from mounts() and walk its searchOrder, or go
 * straight to a named package; the snapshot keeps its packages alive even when change() puts a new
 * one in place meanwhile. addPackage() mounts a private copy of the package file, made by
 * makeTempFile(), which also serves extractFile(). Where both locks are needed, extractedMutex_ is
 * taken before mountsMutex_; with mixed orders clear() and extractFile() could block each other.
 */
#include "source/zp/file_utils.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>

#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/log.h"

namespace zp {
namespace {

constexpr const char* tag = "zpFileLog";

// Null unless `write` gives the length that is due.
std::FILE* makeTempFile(const std::string& name, size_t length,
                        const std::function<size_t(std::FILE*)>& write, std::string* path) {
  const std::string folder = pelora::FileUtils::getInstance()->getWritablePath();
  if (folder.empty()) return nullptr;
  std::string fileName = name;
  // No folders are made here, so "ui/a.png" becomes "ui_a.png" directly in the writable folder.
  std::ranges::replace(fileName, '/', '_');
  // The ending makes the name new: another file of the package's name is not touched.
  std::string temporary = folder + fileName + ".XXXXXX";
  // Replaces the X letters in place, so `temporary` then holds the real name. O_CLOEXEC keeps the
  // descriptor out of programs started with exec.
  const int descriptor = ::mkostemp(temporary.data(), O_CLOEXEC);
  if (descriptor < 0) return nullptr;
  ::unlink(temporary.c_str());
  std::FILE* file = ::fdopen(descriptor, "w+b");
  if (!file) {
    ::close(descriptor);
    return nullptr;
  }
  const size_t written = write(file);
  pelora::logWithTag(tag, "writesize=%ld", static_cast<long>(written));
  // A full disk may show only at the flush, and whoever reads through the descriptor would miss
  // bytes still in the buffer.
  if (written != length || std::fflush(file) != 0) {
    std::fclose(file);
    return nullptr;
  }
  std::rewind(file);
  struct stat status = {};
  ::fstat(descriptor, &status);
  pelora::logWithTag(tag, "filePath = %s, size = %lu, writesize = %lu, link = %d", temporary.c_str(),
                     static_cast<unsigned long>(length), static_cast<unsigned long>(written),
                     static_cast<int>(status.st_nlink));
  if (path) *path = std::move(temporary);
  return file;
}

}  // namespace

// A packed file, open for reading: none when the package lacks it, when it is empty, or when it
// claims more bytes than its package has.
class FileUtils::PackedFile {
 public:
  PackedFile(const Mount& mount, const std::string& name) : package_(*mount.package), name_(name) {
    uint32_t packSize = 0;
    if (!package_.getFileInfo(name, nullptr, &packSize, nullptr, nullptr, nullptr) || packSize == 0) return;
    // An entry that claims 5 MB in a package of 1 MB is refused here, before its size is used for
    // a buffer.
    file_ = packSize <= mount.length ? package_.openFile(name) : nullptr;
    if (!file_) reportDamage();
  }
  // The file may be null, which Package::closeFile() deletes without effect. Callers declare their
  // snapshot before this object, so the package is still there.
  ~PackedFile() { package_.closeFile(file_); }
  PackedFile(const PackedFile&) = delete;
  PackedFile& operator=(const PackedFile&) = delete;

  uint32_t size() const { return file_ ? file_->getSize() : 0; }
  uint32_t read(void* buffer) {
    const uint32_t count = file_->read(buffer, size());
    if (count < size()) reportDamage();
    return count;
  }

 private:
  void reportDamage() const { pelora::logWithTag(tag, "damaged in its package: %s", name_.c_str()); }

  IPackage& package_;
  // Borrowed: the caller's string must outlive this object.
  const std::string& name_;
  IReadFile* file_ = nullptr;
};

FileUtils* FileUtils::getInstance() {
  // Threads may still look for files while the process ends, so only the contents go.
  static FileUtils* const instance = new FileUtils;
  static const struct AtExit {
    ~AtExit() { instance->clear(); }
  } atExit;
  return instance;
}

// Closes the files that extractFile() handed out, so their descriptors must not be used
// afterwards. A reader that still holds a snapshot keeps its packages open until it is done.
void FileUtils::clear() {
  std::lock_guard lock(extractedMutex_);
  for (const auto& [name, copy] : extracted_) {
    pelora::logWithTag(tag, "fileInfo = %s", copy.path.c_str());
    std::fclose(copy.file);
  }
  extracted_.clear();
  change([](Mounts& mounts) { mounts = {}; });
}

std::shared_ptr<const FileUtils::Mounts> FileUtils::mounts() {
  std::shared_lock lock(mountsMutex_);
  return mounts_;
}

// Edits a copy, rebuilds its searchOrder and swaps the pointer, so readers never see a half-made
// change. `edit` runs under the exclusive lock and must not call mounts() or change(). With the
// list {b, x, a} and the packages a, b and c mounted, the order becomes b, a, c; x stays listed
// and counts once it is mounted.
void FileUtils::change(const std::function<void(Mounts&)>& edit) {
  std::unique_lock lock(mountsMutex_);
  auto next = std::make_shared<Mounts>(*mounts_);
  edit(*next);
  next->searchOrder.clear();
  for (const std::string& name : next->zpkPaths) {
    if (const auto found = next->packages.find(name); found != next->packages.end()) {
      next->searchOrder.push_back(found->second);
    }
  }
  // Unlisted packages follow in the hash map's order, which nothing may rely on.
  for (const auto& [name, mount] : next->packages) {
    if (std::ranges::find(next->zpkPaths, name) == next->zpkPaths.end()) next->searchOrder.push_back(mount);
  }
  mounts_ = std::move(next);
}

// The first check only saves a needless copy; try_emplace under the lock decides when two threads
// mount the same name.
int FileUtils::addPackage(const std::string& packageName) {
  if (mounts()->packages.contains(packageName)) return -2;
  pelora::FileUtils& loose = *pelora::FileUtils::getInstance();
  const int64_t size = loose.getFileSize(packageName);
  if (size < 1) return -1;
  const auto length = static_cast<size_t>(size);
  // If the file changes its length after it was measured, the count differs and the result is -1.
  std::FILE* copy = makeTempFile(
      packageName, length, [&](std::FILE* to) { return loose.copyFromDisk(packageName, to); }, nullptr);
  if (!copy) return -1;
  const auto package = openPackageStream(copy, OPEN_READ_ONLY);
  if (!package) {
    pelora::logWithTag(tag, "damaged package, not mounted: %s", packageName.c_str());
    return 0;
  }
  bool added = false;
  change([&](Mounts& mounts) {
    added = mounts.packages.try_emplace(packageName, Mount{package, length}).second;
    if (added) mounts.zpkPaths.push_back(packageName);
  });
  return added ? 0 : -2;  // another thread may have been first
}

std::vector<std::string> FileUtils::getZpkPaths() { return mounts()->zpkPaths; }

void FileUtils::setZpkPaths(std::vector<std::string> packageNames) {
  change([&](Mounts& mounts) { mounts.zpkPaths = std::move(packageNames); });
}

bool FileUtils::hasFile(const std::string& name) {
  const auto now = mounts();
  return std::ranges::any_of(now->searchOrder,
                             [&](const Mount& mount) { return mount.package->hasFile(name); });
}

// Gives nothing rather than part of a file: a short read clears the data, and getFileData() goes
// on to the next package.
std::string FileUtils::readWhole(const Mount& mount, const std::string& name) {
  PackedFile file(mount, name);
  std::string data(file.size(), '\0');
  if (!data.empty() && file.read(data.data()) < data.size()) data.clear();
  return data;
}

std::string FileUtils::getFileData(const std::string& name) {
  const auto now = mounts();
  for (const Mount& mount : now->searchOrder) {
    if (std::string data = readWhole(mount, name); !data.empty()) return data;
  }
  return {};
}

uint32_t FileUtils::getFileSize(const std::string& name) {
  const auto now = mounts();
  for (const Mount& mount : now->searchOrder) {
    if (const uint32_t size = PackedFile(mount, name).size()) return size;
  }
  return 0;
}

// The first package where the file opens with a size decides: 12 bytes for a buffer of 10 give 0,
// and no later package is tried.
uint32_t FileUtils::readFile(const std::string& name, void* buffer, size_t capacity) {
  const auto now = mounts();
  for (const Mount& mount : now->searchOrder) {
    PackedFile file(mount, name);
    if (file.size() > 0) return file.size() <= capacity ? file.read(buffer) : 0;
  }
  return 0;
}

bool FileUtils::hasFileInPackage(const std::string& packageName, const std::string& name) {
  const auto now = mounts();
  const auto found = now->packages.find(packageName);
  return found != now->packages.end() && found->second.package->hasFile(name);
}

std::string FileUtils::getFileDataInPackage(const std::string& packageName, const std::string& name) {
  const auto now = mounts();
  const auto found = now->packages.find(packageName);
  return found == now->packages.end() ? std::string() : readWhole(found->second, name);
}

// A copy is kept under its name, so later calls return it even after the mounts change. Its
// callers share one FILE and one descriptor, hence one read position, and must leave closing to
// clear().
ExtractedFile FileUtils::extractFile(const std::string& name) {
  // One at a time, so that nothing is copied twice.
  std::lock_guard lock(extractedMutex_);
  if (const auto found = extracted_.find(name); found != extracted_.end()) return found->second;
  ExtractedFile copy;
  const std::string data = getFileData(name);
  // Failures are not kept, so a later call can succeed once a package with the file is mounted.
  if (data.empty()) return copy;
  copy.file = copyToTempFile(name, data, &copy.path);
  if (!copy.file) return {};
  copy.fd = fileno(copy.file);
  copy.length = static_cast<int64_t>(data.size());
  return extracted_[name] = copy;
}

std::FILE* FileUtils::copyToTempFile(const std::string& name, const std::string& bytes, std::string* path) {
  // With an element size of 1, the result of fwrite is a count of bytes, as makeTempFile()
  // expects.
  const auto write = [&bytes](std::FILE* file) { return std::fwrite(bytes.data(), 1, bytes.size(), file); };
  return makeTempFile(name, bytes.size(), write, path);
}

}  // namespace zp
