/*
 * Opens a package, checks its header and tables, and finds its files by the hash of their names.
 * load() reads the header, the entry table and the names, then builds the index; if a step fails,
 * no package is returned. Later calls lock mutex_, look up a record and answer from it or make a
 * handle, which holds a copy of the entry and comes back for the shared stream. findEntry(),
 * findRecord(), availableSize() and unpack() do not lock, so whoever calls them on an open package
 * must hold the mutex.
 */
#include "source/zp/package/package.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>

#include "source/zp/package/compressed_file.h"
#include "source/zp/package/file.h"

namespace zp {
namespace {

template <class T>
void tell(T* target, T value) {
  if (target) *target = value;
}

}  // namespace

std::shared_ptr<IPackage> openPackage(const std::string& path, uint32_t openFlags) {
  const bool readOnly = openFlags & OPEN_READ_ONLY;
  if (!readOnly && (openFlags & OPEN_SKIP_NAMES)) return nullptr;
  // Unlike "w+b", "r+b" leaves the contents alone and fails when there is no such file.
  FilePointer file(std::fopen(path.c_str(), readOnly ? "rb" : "r+b"));
  return file ? Package::open(std::move(file), path, openFlags) : nullptr;
}

std::shared_ptr<IPackage> openPackageStream(std::FILE* stream, uint32_t openFlags) {
  // These checks come before FilePointer takes the stream, so a refusal here leaves it open.
  if (!stream || (!(openFlags & OPEN_READ_ONLY) && (openFlags & OPEN_SKIP_NAMES))) return nullptr;
  return Package::open(FilePointer(stream), {}, openFlags);
}

std::shared_ptr<Package> Package::open(FilePointer file, std::string fileName, uint32_t openFlags) {
  std::shared_ptr<Package> package(
      new Package(std::move(file), std::move(fileName), openFlags & OPEN_READ_ONLY));
  return package->load(!(openFlags & OPEN_SKIP_NAMES)) ? package : nullptr;
}

Package::Package(FilePointer file, std::string fileName, bool readOnly)
    : fileName_(std::move(fileName)), readOnly_(readOnly), stream_(std::move(file)) {}

// The order matters: each check makes the arithmetic of the next ones sound, and the index comes
// last because it stores places in records_, which sorting changes.
bool Package::load(bool wantNames) {
  const uint64_t length = stream_.length();
  if (length < sizeof header_ || !stream_.read(0, &header_, sizeof header_)) return false;
  const PackageHeader own;
  if (std::memcmp(header_.signature, own.signature, sizeof own.signature) != 0) return false;
  if (header_.headerSize != own.headerSize) return false;

  // Every difference is taken from something that was found to be at least as large.
  const auto ends = [&](uint64_t offset, uint64_t size) {
    // Adding offset and size could wrap around. With a length of 1000, offset 900 and size 200
    // fail because only 100 bytes are left.
    return offset <= length && size <= length - offset;
  };
  if (header_.tableOffset < header_.headerSize || !ends(header_.tableOffset, header_.tableStoredSize)) {
    return false;
  }
  // This sum can't overflow, as the table was just found to end within the file.
  if (header_.nameListOffset < header_.tableOffset + header_.tableStoredSize ||
      !ends(header_.nameListOffset, header_.nameListStoredSize)) {
    return false;
  }
  if (header_.chunkSize < smallestChunk) return false;
  // A package of another version may still be read, but not updated.
  if (!readOnly_ && std::memcmp(header_.version, own.version, sizeof own.version) != 0) return false;
  // Set before loadTable(), which computes the table's size and the step between lines from it.
  if (header_.entrySize == 0) header_.entrySize = sizeof(FileEntry);
  if (header_.entrySize < sizeof(FileEntry)) return false;
  packageEnd_ = tablesEnd();

  // Names belong to entries by their order in the table, so they are loaded before any sorting.
  if (!loadTable() || (wantNames && !loadNames())) return false;
  // Room for new files is found by this order; readers need none.
  if (!readOnly_) std::ranges::stable_sort(records_, {}, [](const Record& r) { return r.entry.dataOffset; });
  return isSound_ = index_.build(records_);
}

bool Package::loadTable() {
  if (header_.fileCount == 0) return true;
  // Limits the memory for the records before anything is allocated.
  if (header_.fileCount > mostEntries) return false;
  // With 3 files and an entrySize of 64 the table must unpack to 192 bytes, 16 of each line being
  // user data.
  const auto table = readTable(header_.tableOffset, header_.tableStoredSize,
                               uint64_t{header_.fileCount} * header_.entrySize);
  if (!table) return false;
  records_.resize(header_.fileCount);
  const char* line = table->data();
  for (Record& record : records_) {
    // Copied because a line in the buffer need not be aligned for a FileEntry.
    std::memcpy(&record.entry, line, sizeof record.entry);
    record.userData.assign(line + sizeof record.entry, getUserDataSize());
    line += header_.entrySize;
  }
  return true;
}

// Line i of the list names entry i, deleted ones included. When the list ends early, the remaining
// names stay empty, and look-ups still work because they use the hashes.
bool Package::loadNames() {
  hasNames_ = true;
  if (records_.empty()) return true;
  if (header_.nameListStoredSize == 0) return false;
  const auto list = readTable(header_.nameListOffset, header_.nameListStoredSize, header_.nameListSize);
  if (!list) return false;
  std::string_view rest = *list;
  for (Record& record : records_) {
    // The last line may lack its newline: find() then gives npos, and the rest counts as the name.
    const size_t length = std::min(rest.find('\n'), rest.size());
    record.name = rest.substr(0, std::min(length, longestName));
    if (length > longestName) break;  // nothing behind it can be told apart any more
    rest.remove_prefix(std::min(length + 1, rest.size()));
  }
  return true;
}

// Equal sizes mean that the table is stored plain; otherwise it is unpacked with zlib.
std::optional<std::string> Package::readTable(uint64_t offset, uint32_t storedSize, uint64_t size) {
  const bool plain = storedSize == size;
  // 100 stored bytes can unpack to 103200 at most, so a larger claim is refused before the string
  // is allocated.
  if (!plain && size > storedSize * highestRatio) return std::nullopt;
  std::string table(size, '\0');
  const bool read =
      plain ? stream_.read(offset, table.data(), size) : unpack(offset, storedSize, table.data(), size);
  return read ? std::optional(std::move(table)) : std::nullopt;
}

// Succeeds only when the result has exactly the expected length. packed_ is shared by all handles
// and keeps its largest size, which is why the caller must hold the lock once the package is open.
bool Package::unpack(uint64_t offset, uint32_t storedSize, void* target, uint64_t unpackedSize) {
  // Asked before the buffer grows, so a false size can't demand more memory than the file has
  // bytes.
  if (!stream_.holds(offset, storedSize)) return false;
  if (packed_.size() < storedSize) packed_.resize(storedSize);
  if (!stream_.read(offset, packed_.data(), storedSize)) return false;
  // Goes in as the room in the target and comes back as the bytes written.
  uLongf size = unpackedSize;
  return uncompress(static_cast<Bytef*>(target), &size, packed_.data(), storedSize) == Z_OK &&
         size == unpackedSize;
}

// The pointer leads into records_, so it holds only while the lock is held and the table is
// unchanged.
FileEntry* Package::findEntry(uint64_t nameHash) {
  const int32_t place = index_.find(records_, nameHash);
  return place < 0 ? nullptr : &records_[place].entry;
}

Record* Package::findRecord(const std::string& name) {
  const int32_t place = index_.find(records_, nameHash(name));
  return place < 0 ? nullptr : &records_[place];
}

// Handles ask by hash each time, because places in the table can shift. A file that is gone has 0
// bytes available.
uint32_t Package::availableSize(uint64_t nameHash) {
  const FileEntry* entry = findEntry(nameHash);
  return entry ? entry->availableSize : 0;
}

bool Package::hasFile(const std::string& name) {
  std::lock_guard lock(mutex_);
  return findRecord(name) != nullptr;
}

IReadFile* Package::openFile(const std::string& name) {
  std::lock_guard lock(mutex_);
  const Record* record = findRecord(name);
  // end() wraps for an offset near the top of 64 bits: 10 below 2^64 with a packSize of 20 gives
  // 10, which is less than the offset.
  if (!record || record->entry.end() < record->entry.dataOffset) return nullptr;
  if (!record->entry.isCompressed()) return new File(*this, record->entry);
  return CompressedFile::open(*this, record->entry, header_.chunkSize).release();
}

void Package::closeFile(IReadFile* file) {
  // Destroying a CompressedFile needs the lock too.
  std::lock_guard lock(mutex_);
  delete file;
}

// Needs the names, so it fails for a package opened with OPEN_SKIP_NAMES. The index counts places
// in records_, which in a package opened for update were sorted by data offset.
bool Package::getFileInfoAt(uint32_t index, char* nameBuffer, uint32_t bufferSize, uint32_t* fileSize,
                            uint32_t* packSize, uint32_t* flags, uint32_t* availableSize,
                            uint64_t* contentHash) {
  std::lock_guard lock(mutex_);
  if (!hasNames_ || index >= records_.size()) return false;
  const auto& [entry, userData, name] = records_[index];
  // A longer name is cut to leave room for the zero: a buffer of 8 takes 7 bytes of it.
  if (nameBuffer && bufferSize > 0) nameBuffer[name.copy(nameBuffer, bufferSize - 1)] = '\0';
  tell(fileSize, entry.fileSize);
  tell(packSize, entry.packSize);
  tell(flags, entry.flags);
  tell(availableSize, entry.availableSize);
  tell(contentHash, entry.contentHash);
  return true;
}

bool Package::getFileInfo(const std::string& name, uint32_t* fileSize, uint32_t* packSize, uint32_t* flags,
                          uint32_t* availableSize, uint64_t* contentHash) {
  std::lock_guard lock(mutex_);
  const Record* record = findRecord(name);
  if (!record) return false;
  tell(fileSize, record->entry.fileSize);
  tell(packSize, record->entry.packSize);
  tell(flags, record->entry.flags);
  tell(availableSize, record->entry.availableSize);
  tell(contentHash, record->entry.contentHash);
  return true;
}

bool Package::readUserData(const std::string& name, void* buffer, uint32_t length) {
  std::lock_guard lock(mutex_);
  const Record* record = findRecord(name);
  // A shorter length is fine and gives the first bytes; more than the package keeps per file is
  // refused, leaving the buffer untouched.
  if (!record || length > getUserDataSize()) return false;
  record->userData.copy(static_cast<char*>(buffer), length);
  return true;
}

}  // namespace zp
