/*
 * Finds, reads and writes files by name. Reads that take packed or loose files ask the mounted
 * packages first and then the disk, where fullPathForFilename turns a name into a path by trying
 * each search path with each resolution directory. Paths that were found are cached. One mutex
 * guards the lists and the cache, and searches work on a copy of the lists so that it isn't held
 * during file access. A purge counter keeps a search that began before a purge from storing its
 * outdated result. init() has to run before the first lookup.
 */
#include "source/pelora/core/file_utils.h"

#include <dirent.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <limits>
#include <memory>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "source/pelora/core/log.h"
#include "source/zp/file_utils.h"

namespace pelora {
namespace {

// A unique_ptr doesn't call its deleter for a null pointer, so a failed fopen never reaches
// fclose.
struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
using FilePointer = std::unique_ptr<std::FILE, CloseFile>;

// Reports what a caller did wrong; the operation goes on.
void expect(bool holds, const char* function, int line, const char* message) {
  if (holds) return;
  engine::log(engine::LogLevel::error, "pelora assert",
              engine::fillText("file:%s function:%s line:%d, %s",
                               {"source/pelora/core/FileUtils", function, line, message}));
}

// An empty path stays empty: as a resolution directory it means the search path itself, and "/"
// would change that.
std::string withSlash(std::string path) {
  if (!path.empty() && path.back() != '/') path += '/';
  return path;
}

// stat follows links, so a link to a folder counts as a folder here, unlike in removeTree.
bool isDirectory(const std::string& path) {
  struct stat status = {};
  return ::stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

// Deletes all that can be deleted. A link is removed, not followed.
void removeTree(const std::string& folder) {
  std::error_code error;
  std::filesystem::directory_iterator entry(folder, error);
  // An error ends the walk without an exception; the rmdir below is still tried and fails if
  // anything is left.
  for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error)) {
    const std::string path = entry->path().string();
    std::error_code unknown;
    if (entry->symlink_status(unknown).type() == std::filesystem::file_type::directory) {
      removeTree(path);
    } else {
      ::unlink(path.c_str());
    }
  }
  ::rmdir(folder.c_str());
}

}  // namespace

// Clearing and counting happen under one lock, so remember() can tell that a search began before
// the purge.
void FileUtils::purgeCachedEntries() {
  std::lock_guard lock(mutex_);
  fullPathCache_.clear();
  ++purges_;
}

// Reading

std::string FileUtils::getStringFromFile(const std::string& name) {
  std::string packed = getStringFromPackage(name);
  // Empty text from the packages is taken as "not packed", so the disk is asked next.
  return packed.empty() ? getStringFromDisk(name) : packed;
}

std::string FileUtils::getStringFromPackage(const std::string& name) {
  return zp::FileUtils::getInstance()->getFileData(name);
}

std::string FileUtils::getStringFromDisk(const std::string& name) {
  const int64_t size = getFileSize(name);
  log("size_t size %d %s", static_cast<int>(size), name.c_str());
  // A missing file (0 or -1), an empty one and one above 2147483647 bytes all end as empty text.
  if (size < 1 || size > std::numeric_limits<int32_t>::max()) return {};
  const auto capacity = static_cast<size_t>(size);
  std::string text(capacity, '\0');
  // The file is measured again when it is read. If it has shrunk the read falls short, and if it
  // has grown it no longer fits and gives 0, so the caller gets a whole text or none.
  if (getDataFromDisk(name, text.data(), &capacity) < capacity) text.clear();
  return text;
}

size_t FileUtils::getDataFromFile(const std::string& name, void* buffer, const size_t* capacity) {
  // A packed file hides a loose one also when it does not fit.
  if (static_cast<uint64_t>(getFileSizeFromPackage(name)) > *capacity) return 0;
  const size_t packed = getDataFromPackage(name, buffer, capacity);
  return packed ? packed : getDataFromDisk(name, buffer, capacity);
}

size_t FileUtils::getDataFromPackage(const std::string& name, void* buffer, const size_t* capacity) {
  return zp::FileUtils::getInstance()->readFile(name, buffer, *capacity);
}

size_t FileUtils::getDataFromDisk(const std::string& name, void* buffer, const size_t* capacity) {
  const std::string path = fullPathForFilename(name);
  if (path.empty()) return 0;
  const FilePointer file(std::fopen(getSuitableFOpen(path).c_str(), "rb"));
  if (!file || std::fseek(file.get(), 0, SEEK_END) != 0) return 0;
  const long length = std::ftell(file.get());
  // ftell gives -1 on failure, which has to be ruled out before the cast would turn it into a huge
  // size.
  if (length < 0 || static_cast<size_t>(length) > *capacity) return 0;
  // The measuring left the position at the end, where fread would get nothing.
  std::rewind(file.get());
  return std::fread(buffer, 1, static_cast<size_t>(length), file.get());
}

size_t FileUtils::copyFromDisk(const std::string& name, std::FILE* to) {
  // A name that isn't found gives an empty path, which fopen refuses, so the result is 0.
  const FilePointer file(std::fopen(getSuitableFOpen(fullPathForFilename(name)).c_str(), "rb"));
  if (!file) return 0;
  return copyInPieces([&file](char* piece, size_t size) { return std::fread(piece, 1, size, file.get()); },
                      to);
}

size_t FileUtils::copyInPieces(const std::function<size_t(char*, size_t)>& read, std::FILE* to) {
  std::vector<char> piece(64 * 1024);
  size_t copied = 0;
  while (const size_t count = read(piece.data(), piece.size())) {
    // A piece that is written only in part isn't counted. If the third piece of a 150000-byte file
    // fails, the result is 131072, and comparing it with the file's size shows the failure.
    if (std::fwrite(piece.data(), 1, count, to) != count) break;
    copied += count;
  }
  return copied;
}

int64_t FileUtils::getFileSizeFromFile(const std::string& name) {
  const int64_t packed = getFileSizeFromPackage(name);
  return packed ? packed : getFileSize(name);
}

int64_t FileUtils::getFileSizeFromPackage(const std::string& name) {
  return zp::FileUtils::getInstance()->getFileSize(name);
}

int64_t FileUtils::getFileSize(const std::string& name) {
  log("size_t FileUtils::getFileSizeNormal1 %s", name.c_str());
  // An absolute path skips the search, so a missing file gives -1 from stat, while a relative name
  // that no search path has gives 0.
  const std::string path = isAbsolutePath(name) ? name : fullPathForFilename(name);
  if (path.empty()) return 0;
  log("size_t FileUtils::getFileSizeNormal2 %s", name.c_str());
  struct stat status = {};
  const int result = ::stat(path.c_str(), &status);
  log("size_t FileUtils::getFileSizeNormal3 %s", name.c_str());
  if (result != 0) {
    log("result %d", result);
    log("size_t FileUtils::getFileSizeNormal4 %s", name.c_str());
    return -1;
  }
  log("size_t FileUtils::getFileSizeNormal5 %s", name.c_str());
  return status.st_size;
}

// Finding

std::string FileUtils::fullPathForFilename(const std::string& name) {
  if (name.empty()) return {};
  // Packages are asked before the cache, so a package mounted later takes over names that were
  // already found on disk. An absolute path is returned without a check that it exists.
  if (zp::FileUtils::getInstance()->hasFile(name) || isAbsolutePath(name)) return name;
  // A cached path isn't checked again, which is why moved files call for purgeCachedEntries.
  if (std::string path = cachedPath(name); !path.empty()) return path;
  const std::string newName = getNewFilename(name);
  // Copied before the first file is touched, so that its purge count dates from the start of the
  // search.
  const Places searched = places();
  for (const auto& [searchPath, resolutionDirectory] : searched.inOrder) {
    const std::string path = getPathForFilename(newName, resolutionDirectory, searchPath);
    if (path.empty()) continue;
    remember(name, path, searched);
    return path;
  }
  // A failed search isn't remembered, so a file created later is found by the next call.
  return {};
}

std::string FileUtils::getPathForFilename(const std::string& name, const std::string& resolutionDirectory,
                                          const std::string& searchPath) {
  const size_t cut = name.find_last_of('/') + 1;  // 0 without a "/"
  // The resolution directory goes between the name's folder and its last part: "ui/button.png"
  // with "/res/" and "hd/" becomes "/res/ui/hd/button.png". The search path is joined as it is and
  // so has to end with "/".
  return getFullPathForDirectoryAndFilename(searchPath + name.substr(0, cut) + resolutionDirectory,
                                            name.substr(cut));
}

std::string FileUtils::getFullPathForDirectoryAndFilename(const std::string& directory,
                                                          const std::string& fileName) {
  std::string path = withSlash(directory) + fileName;
  return isFileExistInternal(path) ? path : std::string();
}

std::string FileUtils::fullPathForDirectory(const std::string& directory) {
  if (directory.empty() || isAbsolutePath(directory)) return directory;
  for (const auto& [searchPath, resolutionDirectory] : places().inOrder) {
    // For a folder the resolution directory comes last: "maps" with "/res/" and "hd/" becomes
    // "/res/maps/hd/".
    std::string path = searchPath + withSlash(directory) + resolutionDirectory;
    if (isDirectoryExistInternal(path)) return path;
  }
  return {};
}

std::string FileUtils::fullPathFromRelativeFile(const std::string& name, const std::string& relativeFile) {
  // Takes the folder of relativeFile, "/" included: "b.png" beside "ui/a.plist" gives "ui/b.png".
  // Nothing checks that the file exists.
  return relativeFile.substr(0, relativeFile.find_last_of('/') + 1) + getNewFilename(name);
}

bool FileUtils::isFileExist(const std::string& name) {
  if (zp::FileUtils::getInstance()->hasFile(name)) return true;
  // fullPathForFilename returns absolute paths unchecked, so these need a look at the disk, while
  // for other names a path that isn't empty is proof enough.
  return isAbsolutePath(name) ? isFileExistInternal(name) : !fullPathForFilename(name).empty();
}

bool FileUtils::isDirectoryExist(const std::string& directory) {
  expect(!directory.empty(), "isDirectoryExist", __LINE__, "Invalid path");
  if (isAbsolutePath(directory)) return isDirectoryExistInternal(directory);
  // Folders share the cache with files. A cached folder is checked on disk again, and that answer
  // is final, without a new search.
  if (const std::string path = cachedPath(directory); !path.empty()) return isDirectoryExistInternal(path);
  const Places searched = places();
  for (const auto& [searchPath, resolutionDirectory] : searched.inOrder) {
    const std::string path = fullPathForFilename(searchPath + directory + resolutionDirectory);
    if (!isDirectoryExistInternal(path)) continue;
    remember(directory, path, searched);
    return true;
  }
  return false;
}

bool FileUtils::isDirectoryExistInternal(const std::string& path) { return isDirectory(path); }
bool FileUtils::isAbsolutePath(const std::string& path) { return path.starts_with('/'); }
// This hook and the next return their argument. Searches pass names through the first and the
// fopen calls here pass paths through the second, so an override reaches all of these.
std::string FileUtils::getNewFilename(const std::string& name) { return name; }
std::string FileUtils::getSuitableFOpen(const std::string& path) { return path; }

std::string FileUtils::getFileExtension(const std::string& path) {
  const size_t dot = path.find_last_of('.');
  if (dot == std::string::npos) return {};
  std::string extension = path.substr(dot);
  // Only the letters A to Z change, whatever the locale: "PIC.PNG" gives ".png".
  std::ranges::transform(extension, extension.begin(),
                         [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
  return extension;
}

std::vector<std::string> FileUtils::listFiles(const std::string& directory) {
  std::vector<std::string> files;
  std::string full = fullPathForDirectory(directory);
  // fullPathForDirectory returns an absolute path unchecked, so the folder still has to be
  // confirmed.
  if (full.empty() || full.size() > 4095 || !isDirectoryExist(full)) return files;
  const std::unique_ptr<DIR, int (*)(DIR*)> entries(::opendir(full.c_str()), ::closedir);
  if (!entries) return files;
  // Removes closing slashes so that the join below puts in exactly one. For "/" this leaves an
  // empty text, and the entries still begin with "/".
  full.erase(full.find_last_not_of("/\\") + 1);
  while (const dirent* entry = ::readdir(entries.get())) {
    std::string path = full + "/" + entry->d_name;
    struct stat status = {};
    if (path.size() > 4095 || ::stat(path.c_str(), &status) != 0) break;
    if (S_ISDIR(status.st_mode)) path += '/';
    files.push_back(std::move(path));
  }
  return files;
}

// Where to look

bool FileUtils::init() {
  // Takes the resource root as it is now, so the root has to be set earlier. The empty resolution
  // directory is needed as well: if either list were empty, places() would give nothing to search.
  std::lock_guard lock(mutex_);
  searchPaths_.push_back(defaultResRootPath_);
  searchResolutionsOrder_.emplace_back();
  return true;
}

FileUtils::Places FileUtils::places() {
  std::lock_guard lock(mutex_);
  Places places{{}, purges_};
  // The search path is the outer loop, so it outranks the resolution: paths A and B with "hd/" and
  // "" are tried as A with "hd/", A alone, B with "hd/", B alone.
  for (const std::string& searchPath : searchPaths_) {
    for (const std::string& resolution : searchResolutionsOrder_) {
      places.inOrder.push_back({searchPath, resolution});
    }
  }
  return places;
}

void FileUtils::remember(const std::string& name, const std::string& path, const Places& searched) {
  std::lock_guard lock(mutex_);
  // A different count means that the cache was emptied during the search, perhaps because the
  // lists changed, so the path may no longer be the right one.
  if (searched.purges == purges_) fullPathCache_[name] = path;
}

std::string FileUtils::cachedPath(const std::string& name) {
  std::lock_guard lock(mutex_);
  const auto found = fullPathCache_.find(name);
  // Empty text means "not cached"; callers then start a search.
  return found == fullPathCache_.end() ? std::string() : found->second;
}

void FileUtils::setSearchResolutionsOrder(const std::vector<std::string>& order) {
  std::lock_guard lock(mutex_);
  searchResolutionsOrder_.clear();
  for (const std::string& directory : order) searchResolutionsOrder_.push_back(withSlash(directory));
  // Without an empty entry, files lying directly in a search path would no longer be found. It
  // goes last, after the directories that were asked for.
  if (std::ranges::find(order, std::string()) == order.end()) searchResolutionsOrder_.emplace_back();
  fullPathCache_.clear();
  ++purges_;
}

void FileUtils::addSearchResolutionsOrder(const std::string& directory, bool front) {
  std::lock_guard lock(mutex_);
  searchResolutionsOrder_.insert(front ? searchResolutionsOrder_.begin() : searchResolutionsOrder_.end(),
                                 withSlash(directory));
}

std::vector<std::string> FileUtils::getSearchResolutionsOrder() {
  std::lock_guard lock(mutex_);
  return searchResolutionsOrder_;
}

std::string FileUtils::searchPathFor(const std::string& path) {
  return withSlash(isAbsolutePath(path) ? path : defaultResourceRootPath() + path);
}

void FileUtils::setSearchPaths(const std::vector<std::string>& paths) {
  std::vector<std::string> searchPaths;
  // This and the reading of the root below lock the mutex themselves, so both have to be done
  // before the lock is taken here; std::mutex can't be locked twice by one thread.
  for (const std::string& path : paths) searchPaths.push_back(searchPathFor(path));
  const std::string root = defaultResourceRootPath();
  // With the root "assets/", the list {"dlc"} becomes "assets/dlc/" and then "assets/". A root
  // that is already listed keeps its place.
  if (std::ranges::find(searchPaths, root) == searchPaths.end()) searchPaths.push_back(root);
  std::lock_guard lock(mutex_);
  searchPaths_ = std::move(searchPaths);
  fullPathCache_.clear();
  ++purges_;
}

void FileUtils::addSearchPath(const std::string& path, bool front) {
  // Worked out before the lock, since searchPathFor locks the same mutex.
  const std::string searchPath = searchPathFor(path);
  std::lock_guard lock(mutex_);
  searchPaths_.insert(front ? searchPaths_.begin() : searchPaths_.end(), searchPath);
}

std::vector<std::string> FileUtils::getSearchPaths() {
  std::lock_guard lock(mutex_);
  return searchPaths_;
}

void FileUtils::setDefaultResourceRootPath(const std::string& path) {
  std::lock_guard lock(mutex_);
  // Search paths built from an earlier root stay as they are; only later calls use the new one.
  defaultResRootPath_ = path;
}

std::string FileUtils::defaultResourceRootPath() {
  std::lock_guard lock(mutex_);
  return defaultResRootPath_;
}

std::string FileUtils::getExternalPath() { return getWritablePath(); }

void FileUtils::setWritablePath(const std::string& path) {
  std::lock_guard lock(mutex_);
  writablePath_ = path;
}

// Writing

bool FileUtils::writeStringToFile(const std::string& text, const std::string& path) {
  return writeDataToFile(text.c_str(), path);
}

bool FileUtils::writeDataToFile(const std::string& data, const std::string& path) {
  expect(!data.empty() && !path.empty(), "writeDataToFile", __LINE__, "Invalid parameters.");
  // "wb" empties an existing file at once, so a write that fails afterwards doesn't leave the old
  // content.
  FilePointer file(std::fopen(getSuitableFOpen(path).c_str(), "wb"));
  if (!file) return false;
  const bool written = std::fwrite(data.data(), 1, data.size(), file.get()) == data.size();
  // fclose writes out what is still buffered and can fail at that, so its result counts too. It
  // comes first in the condition to close the file in any case, and release() prevents a second
  // close.
  return std::fclose(file.release()) == 0 && written;
}

bool FileUtils::createDirectory(const std::string& path) {
  expect(!path.empty(), "createDirectory", __LINE__, "Invalid path");
  if (isDirectoryExist(path)) return true;
  for (size_t end = 0; end < path.size();) {
    // Each round takes the path up to the next separator or, without one, to its end: "/a/b" gives
    // "/", "/a/" and "/a/b". Parents are therefore made before their children.
    end = std::min(path.find_first_of("/\\", end), path.size() - 1) + 1;
    const std::string folder = path.substr(0, end);
    if (isDirectory(folder)) continue;
    // Another thread may make it at the same time.
    if (::mkdir(folder.c_str(), 0777) != 0 && !(errno == EEXIST && isDirectory(folder))) return false;
  }
  return true;
}

bool FileUtils::removeDirectory(const std::string& path) {
  if (!path.empty() && path.back() != '/') {
    log("Fail to remove directory, path must terminate with '/': %s", path.c_str());
    return false;
  }
  // Without the "/" a link is the link itself, not the folder to which it leads.
  const std::string folder = path.substr(0, path.find_last_not_of('/') + 1);
  // A path of nothing but slashes ends up empty here, so the root folder is never walked.
  if (folder.empty()) return false;
  std::error_code error;
  if (std::filesystem::is_symlink(folder, error)) return ::unlink(folder.c_str()) == 0;
  removeTree(folder);
  // What counts is that the folder is gone, so one that never existed also gives true.
  return std::filesystem::status(folder, error).type() == std::filesystem::file_type::not_found;
}

// std::remove deletes an empty folder as well as a file.
bool FileUtils::removeFile(const std::string& path) { return std::remove(path.c_str()) == 0; }

bool FileUtils::renameFile(const std::string& directory, const std::string& oldName,
                           const std::string& newName) {
  expect(!directory.empty(), "renameFile", __LINE__, "Invalid path");
  // The parts are joined without a separator, so directory has to end with "/".
  return renameFile(directory + oldName, directory + newName);
}

bool FileUtils::renameFile(const std::string& oldPath, const std::string& newPath) {
  expect(!oldPath.empty(), "renameFile", __LINE__, "Invalid path");
  expect(!newPath.empty(), "renameFile", __LINE__, "Invalid path");
  // An existing file at newPath is replaced, and a move to another file system fails.
  const int result = std::rename(oldPath.c_str(), newPath.c_str());
  if (result == 0) return true;
  log("Fail to rename file %s to %s !Error code is %d", oldPath.c_str(), newPath.c_str(), result);
  return false;
}

}  // namespace pelora
