#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <vector>

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"
#include "source/zp/package/name_index.h"
#include "source/zp/package/package_stream.h"

namespace zp {

class Package final : public IPackage {
 public:
  // Null when the stream holds no sound package.
  static std::shared_ptr<Package> open(FilePointer file, std::string fileName, uint32_t openFlags);
  ~Package() override;

  bool isReadOnly() const override { return readOnly_; }
  const std::string& getPackageFileName() const override { return fileName_; }
  bool hasFile(const std::string& name) override;
  IReadFile* openFile(const std::string& name) override;
  void closeFile(IReadFile* file) override;
  uint32_t getFileCount() const override { return static_cast<uint32_t>(records_.size()); }
  bool getFileInfoAt(uint32_t index, char* nameBuffer, uint32_t bufferSize, uint32_t* fileSize,
                     uint32_t* packSize, uint32_t* flags, uint32_t* availableSize,
                     uint64_t* contentHash) override;
  bool getFileInfo(const std::string& name, uint32_t* fileSize, uint32_t* packSize, uint32_t* flags,
                   uint32_t* availableSize, uint64_t* contentHash) override;

  bool addFile(const std::string& name, const std::string& sourcePath, uint32_t fileSize, uint32_t flags,
               uint32_t* packSize, uint32_t* storedFlags, uint32_t chunkSize) override;
  IWriteFile* createFile(const std::string& name, uint32_t fileSize, uint32_t packSize, uint32_t chunkSize,
                         uint32_t flags, uint64_t contentHash) override;
  IWriteFile* openFileToWrite(const std::string& name) override;
  void closeFile(IWriteFile* file) override;
  bool removeFile(const std::string& name) override;
  bool isDirty() const override { return dirty_; }
  void flush() override;
  bool defragment(DefragmentCallback callback, void* parameter) override;
  uint32_t getUserDataSize() const override { return header_.entrySize - sizeof(FileEntry); }
  bool writeUserData(const std::string& name, const void* data, uint32_t length) override;
  bool readUserData(const std::string& name, void* buffer, uint32_t length) override;

  // For the handles, which take the lock themselves.
  std::mutex& mutex() { return mutex_; }
  PackageStream& stream() { return stream_; }
  // The live entry with this hash, or null.
  FileEntry* findEntry(uint64_t nameHash);
  uint32_t availableSize(uint64_t nameHash);
  // Reads these stored bytes and inflates them to exactly this length.
  bool unpack(uint64_t offset, uint32_t storedSize, void* target, uint64_t unpackedSize);
  void setDirty() { dirty_ = true; }

 private:
  // An entry that was just put into the table, and the one that it replaces (-1: none).
  struct NewEntry {
    int32_t place;
    int32_t replaced;
  };
  // The entry table and the name list as they will lie in the file, and the header that names them.
  struct StoredTables {
    std::string bytes;
    PackageHeader header;
    void moveTo(uint64_t offset);
  };

  Package(FilePointer file, std::string fileName, bool readOnly);
  bool load(bool wantNames);
  bool loadTable();
  bool loadNames();
  std::optional<std::string> readTable(uint64_t offset, uint32_t storedSize, uint64_t size);
  Record* findRecord(const std::string& name);

  uint64_t tablesEnd() const { return header_.nameListOffset + header_.nameListStoredSize; }
  uint64_t dataEnd() const;
  std::optional<NewEntry> enter(const std::string& name, const FileEntry& entry);
  void takeBack(const NewEntry& entry);
  int32_t place(const std::string& name, FileEntry entry);
  bool copyPlain(const FileEntry& entry, std::FILE* source);
  bool copyCompressed(FileEntry& entry, std::FILE* source);
  std::optional<StoredTables> storeTables(const std::vector<Record>& records) const;
  bool writeChanges(uint64_t dataEnd);

  const std::string fileName_;
  const bool readOnly_;
  std::atomic<bool> dirty_ = false;

  std::mutex mutex_;  // guards all that follows
  PackageStream stream_;
  PackageHeader header_;  // as it lies in the file
  std::vector<Record> records_;
  bool hasNames_ = false;
  bool isSound_ = false;  // loading went well
  NameIndex index_;
  uint64_t packageEnd_ = 0;            // where the free rest of the file begins
  std::vector<unsigned char> packed_;  // stored bytes on their way to or from the file
};

}  // namespace zp
