#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

namespace pelora {

// The SDK's file layer. Every read looks into the mounted resource packages first, then for loose
// files: names are tried in each search path, and there in each resolution directory. Failures are
// told by the result: an empty text, 0 bytes, a size below 1, false. Any thread.
//
// Buffers belong to the caller; their capacity is only read. A file that does not fit is not read.
class FileUtils {
 public:
  // The one instance; it lives until the process ends.
  static FileUtils* getInstance();

  FileUtils() = default;
  FileUtils(const FileUtils&) = delete;
  FileUtils& operator=(const FileUtils&) = delete;
  virtual ~FileUtils() = default;

  // Forgets where names were found, for instance after files were moved.
  virtual void purgeCachedEntries();

  // Whole files: packed or loose, only packed, only loose.
  virtual std::string getStringFromFile(const std::string& name);
  virtual std::string getStringFromPackage(const std::string& name);
  virtual std::string getStringFromDisk(const std::string& name);
  virtual size_t getDataFromFile(const std::string& name, void* buffer, const size_t* capacity);
  virtual size_t getDataFromPackage(const std::string& name, void* buffer, const size_t* capacity);
  virtual size_t getDataFromDisk(const std::string& name, void* buffer, const size_t* capacity);
  // Writes a loose file to the stream without holding it in memory. Gives the bytes that were written.
  virtual size_t copyFromDisk(const std::string& name, std::FILE* to);

  // A packed or absolute name is its own path; "" when there is no such file.
  virtual std::string fullPathForFilename(const std::string& name);
  virtual std::string fullPathFromRelativeFile(const std::string& name, const std::string& relativeFile);
  virtual void setSearchResolutionsOrder(const std::vector<std::string>& order);
  virtual void addSearchResolutionsOrder(const std::string& directory, bool front);
  virtual std::vector<std::string> getSearchResolutionsOrder();
  // Paths that are not absolute count from the default resource root, which is always searched.
  virtual void setSearchPaths(const std::vector<std::string>& paths);
  virtual std::vector<std::string> getSearchPaths();

  // Where saves, caches and preferences go; ends with "/", and is empty until the device tells.
  virtual std::string getExternalPath();
  virtual std::string getWritablePath() = 0;
  virtual void setWritablePath(const std::string& path);

  virtual bool writeStringToFile(const std::string& text, const std::string& path);  // up to a zero byte
  virtual bool writeDataToFile(const std::string& data, const std::string& path);
  virtual std::string getSuitableFOpen(const std::string& path);
  virtual bool isFileExist(const std::string& name);
  virtual std::string getFileExtension(const std::string& path);  // ".png", in lower case
  virtual bool isAbsolutePath(const std::string& path);
  virtual bool isDirectoryExist(const std::string& directory);
  virtual bool createDirectory(const std::string& path);  // with its parents
  virtual bool removeDirectory(const std::string& path);  // with all that is in it; must end with "/"
  virtual bool removeFile(const std::string& path);
  virtual bool renameFile(const std::string& directory, const std::string& oldName,
                          const std::string& newName);
  virtual bool renameFile(const std::string& oldPath, const std::string& newPath);

  // Every size below 1 means that there is no such file.
  virtual int64_t getFileSizeFromFile(const std::string& name);
  virtual int64_t getFileSizeFromPackage(const std::string& name);
  virtual int64_t getFileSize(const std::string& name);
  // Full paths, directories with a "/" at the end, "." and ".." among them.
  virtual std::vector<std::string> listFiles(const std::string& directory);

  virtual bool init();  // called once, before the first use
  virtual std::string getNewFilename(const std::string& name);
  virtual bool isFileExistInternal(const std::string& path) = 0;
  virtual bool isDirectoryExistInternal(const std::string& path);
  virtual std::string getPathForFilename(const std::string& name, const std::string& resolutionDirectory,
                                         const std::string& searchPath);
  virtual std::string getFullPathForDirectoryAndFilename(const std::string& directory,
                                                         const std::string& fileName);
  virtual std::string fullPathForDirectory(const std::string& directory);

  void addSearchPath(const std::string& path, bool front = false);
  void setDefaultResourceRootPath(const std::string& path);

 protected:
  // Until `read` gives 0 bytes or the stream takes no more.
  static size_t copyInPieces(const std::function<size_t(char* piece, size_t size)>& read, std::FILE* to);

  std::string defaultResourceRootPath();

 private:
  // Where to look for a loose file, one after the other, as the lists are now.
  struct Place {
    std::string searchPath;
    std::string resolutionDirectory;
  };
  struct Places {
    std::vector<Place> inOrder;
    int purges;
  };
  Places places();
  std::string cachedPath(const std::string& name);
  // Keeps where a name was found, unless the cache was emptied since the search began.
  void remember(const std::string& name, const std::string& path, const Places& searched);
  std::string searchPathFor(const std::string& path);

  std::mutex mutex_;  // guards the fields; never held while a file is touched
  std::vector<std::string> searchResolutionsOrder_;
  std::vector<std::string> searchPaths_;
  std::string defaultResRootPath_;
  std::unordered_map<std::string, std::string> fullPathCache_;
  int purges_ = 0;  // how often the cache was emptied
  std::string writablePath_;
};

}  // namespace pelora
