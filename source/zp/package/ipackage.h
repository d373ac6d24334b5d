#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

#include "source/zp/package/format.h"  // FileFlags

// Resource packages: one file that holds many named files, each plain or in compressed chunks.
// Failures are told by the result only: null, false or 0.
namespace zp {

// Reads one packed file, from any position. Not for two threads at once; different handles are.
class IReadFile {
 public:
  virtual uint32_t getSize() const = 0;
  virtual uint32_t getAvailableSize() const = 0;  // while the file is still being written
  virtual uint32_t getFlags() const = 0;
  virtual void seek(uint32_t position) = 0;
  virtual uint32_t tell() const = 0;
  virtual uint32_t read(void* buffer, uint32_t length) = 0;
  virtual ~IReadFile() = default;
};

// Fills the space of one packed file with its stored form; nothing is compressed on the way.
class IWriteFile {
 public:
  virtual uint32_t getSize() const = 0;
  virtual uint32_t getFlags() const = 0;
  virtual void seek(uint32_t position) = 0;
  virtual uint32_t tell() const = 0;
  virtual uint32_t write(const void* data, uint32_t length) = 0;
  virtual ~IWriteFile() = default;
};

// Asked before each file that defragment() moves; false cancels it. It must not call the package.
using DefragmentCallback = bool (*)(const std::string& name, uint32_t fileSize, void* parameter);

// Any thread. Every handle must be closed before its package goes. Out arguments may be null.
class IPackage {
 public:
  virtual bool isReadOnly() const = 0;
  virtual const std::string& getPackageFileName() const = 0;  // "" when opened from a stream

  virtual bool hasFile(const std::string& name) = 0;
  virtual IReadFile* openFile(const std::string& name) = 0;
  virtual void closeFile(IReadFile* file) = 0;

  virtual uint32_t getFileCount() const = 0;  // deleted files included
  virtual bool getFileInfoAt(uint32_t index, char* nameBuffer, uint32_t bufferSize, uint32_t* fileSize,
                             uint32_t* packSize, uint32_t* flags, uint32_t* availableSize,
                             uint64_t* contentHash) = 0;
  virtual bool getFileInfo(const std::string& name, uint32_t* fileSize, uint32_t* packSize, uint32_t* flags,
                           uint32_t* availableSize, uint64_t* contentHash) = 0;

  // From here on, unless said otherwise, only for a package that was opened for update. A file of
  // the same name is replaced, and stays when the new one fails.

  // Adds a file from the disk, whose length must be fileSize. chunkSize 0 means the package's.
  virtual bool addFile(const std::string& name, const std::string& sourcePath, uint32_t fileSize,
                       uint32_t flags, uint32_t* packSize, uint32_t* storedFlags, uint32_t chunkSize) = 0;
  // Makes room for a file that is then written through the handle.
  virtual IWriteFile* createFile(const std::string& name, uint32_t fileSize, uint32_t packSize,
                                 uint32_t chunkSize, uint32_t flags, uint64_t contentHash) = 0;
  virtual IWriteFile* openFileToWrite(const std::string& name) = 0;
  virtual void closeFile(IWriteFile* file) = 0;
  virtual bool removeFile(const std::string& name) = 0;

  // Changes are in the package file for good after flush(). It stays dirty when that failed.
  virtual bool isDirty() const = 0;
  virtual void flush() = 0;
  // Closes the gaps that removed files left, in a new file that then takes the package's place.
  // For a package without changes and open handles.
  virtual bool defragment(DefragmentCallback callback, void* parameter) = 0;

  // Bytes that the application keeps with each file. In a read-only package a change is not kept.
  virtual uint32_t getUserDataSize() const = 0;
  virtual bool writeUserData(const std::string& name, const void* data, uint32_t length) = 0;
  virtual bool readUserData(const std::string& name, void* buffer, uint32_t length) = 0;

  virtual ~IPackage() = default;
};

enum OpenFlags : uint32_t {
  OPEN_READ_ONLY = 1,
  OPEN_SKIP_NAMES = 2,  // files are still found by name; only with OPEN_READ_ONLY
};

// Null when the file is no sound package.
std::shared_ptr<IPackage> openPackage(const std::string& path, uint32_t openFlags);
// Takes the stream over, and closes it when it is no sound package. Only when the flags contradict
// each other it stays with the caller.
std::shared_ptr<IPackage> openPackageStream(std::FILE* stream, uint32_t openFlags);
// Makes an empty package, in place of a file of that name, and opens it for update.
std::shared_ptr<IPackage> createPackage(const std::string& path, uint32_t chunkSize, uint32_t userDataSize);

}  // namespace zp
