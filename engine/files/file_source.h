#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An open descriptor on a part of a file, for readers that stream (sound). The caller closes it.
struct FilePart {
  int descriptor = -1;
  int64_t offset = 0;
  int64_t length = 0;
};

// Where all files of the engine and the game come from: mounted resource packages first, then
// loose files. A name inside a package resolves to itself, so a "full path" is only ever handed
// back to the source and never opened as a file on disk. Any thread.
class FileSource {
 public:
  virtual ~FileSource() = default;

  virtual std::string fullPath(const std::string& name) const = 0;  // "" when there is no such file
  virtual bool exists(const std::string& name) const = 0;
  virtual int64_t size(const std::string& name) const = 0;  // below 1 counts as missing
  // All bytes; nothing when the file is missing, unreadable or empty.
  virtual std::optional<std::string> read(const std::string& name) const = 0;
  virtual std::optional<FilePart> open(const std::string& name) const = 0;
  virtual void setSearchPaths(std::vector<std::string> folders) = 0;
  virtual std::vector<std::string> searchPaths() const = 0;
  // 0 or the error of the package reader.
  virtual int mount(const std::string& package) = 0;
  virtual std::string writableFolder() const = 0;  // ends with "/"
};

// The source in use. Until another one is set, it reads the project's assets/ folder, and its
// writable folder is one that does not exist: a program (or test) that saves sets its own source.
// A source that was in use stays alive, since another thread may still be reading from it.
FileSource& files();
void setFileSource(std::shared_ptr<FileSource> source);

// A source of loose files: looked up in the writable folder first, then in the search folders,
// each time anew, since files arrive while the game runs. It mounts no packages.
std::shared_ptr<FileSource> looseFiles(std::string writableFolder,
                                       std::vector<std::string> searchPaths = {"assets/"});

// Files on disk, always by full path. All give false on any failure, also a late one.
std::optional<std::string> readFile(const std::string& path);  // past every package; as FileSource::read
// Beside it, then renamed: all or nothing, whatever ends the program, and soon after also a power cut.
enum class Outlives { kill, powerCut };
bool writeFile(const std::string& path, std::string_view bytes, Outlives what = Outlives::powerCut);
bool createFolder(const std::string& path);  // with its parents
bool removeFile(const std::string& path);
bool removeFolder(const std::string& path);  // with all that is in it
bool renameFile(const std::string& from, const std::string& to);
// Whether a file holds anything. What readFile() can't give then may be whole, so it must not be
// written over.
bool holdsBytes(const std::string& path);
std::vector<std::string> listFolder(const std::string& path);  // names, sorted; none when there is no folder

// The folder part of a name with its "/", for names that stand inside other files.
std::string folderOf(std::string_view name);

}  // namespace engine
