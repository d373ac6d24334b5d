// The half of a package that changes it. New data goes only where neither live data nor the tables
// lie that the header in the file names, and the header is written last: whatever is interrupted,
// the package opens as it was after its last flush.

#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <limits>

#include "source/zp/package/package.h"
#include "source/zp/package/write_file.h"

namespace zp {
namespace {

constexpr uint64_t largest = std::numeric_limits<uint32_t>::max();

// storeTables() ends each name with a line break, so a name that contains one would read back as
// two.
bool isStorable(const std::string& name) {
  return name.size() <= longestName && name.find('\n') == std::string::npos;
}

// The compressed bytes, or the same ones when that does not make them fewer.
std::string shrunk(std::string bytes) {
  // The buffer is no longer than the input, so compress() fails when the result would grow. Equal
  // length also gives back the plain bytes, which copyCompressed() relies on.
  std::string packed(bytes.size(), '\0');
  uLongf size = packed.size();
  const int result = compress(reinterpret_cast<Bytef*>(packed.data()), &size,
                              reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
  if (result != Z_OK || size >= bytes.size()) return bytes;
  packed.resize(size);
  return packed;
}

bool copyBytes(PackageStream& from, uint64_t offset, uint64_t length, PackageStream& to, uint64_t target) {
  std::vector<char> piece(std::min<uint64_t>(length, 1 << 20));
  while (length > 0) {
    const size_t count = std::min<uint64_t>(length, piece.size());
    if (!from.read(offset, piece.data(), count) || !to.write(target, piece.data(), count)) return false;
    offset += count;
    target += count;
    length -= count;
  }
  return true;
}

}  // namespace

std::shared_ptr<IPackage> createPackage(const std::string& path, uint32_t chunkSize, uint32_t userDataSize) {
  if (userDataSize > largest - sizeof(FileEntry)) return nullptr;
  FilePointer file(std::fopen(path.c_str(), "wb"));
  if (!file) return nullptr;
  PackageHeader header;
  header.chunkSize = chunkSize;
  header.entrySize = sizeof(FileEntry) + userDataSize;
  // fwrite() may only fill the buffer, so a full disk can show up as late as in fclose().
  // release() gives the file up first, or it would be closed twice.
  if (std::fwrite(&header, sizeof header, 1, file.get()) != 1 || std::fclose(file.release()) != 0)
    return nullptr;
  return openPackage(path, 0);
}

// Claims room for the worst case, copies the source into it and gives back what compression saved.
// enter() comes before the copy because it chooses the offset; when the copy fails, takeBack()
// makes the replaced file live again.
bool Package::addFile(const std::string& name, const std::string& sourcePath, uint32_t fileSize,
                      uint32_t flags, uint32_t* packSize, uint32_t* storedFlags, uint32_t chunkSize) {
  std::lock_guard lock(mutex_);
  if (readOnly_) return false;
  FilePointer source(std::fopen(sourcePath.c_str(), "rb"));
  if (!source) return false;

  FileEntry entry;
  entry.fileSize = entry.availableSize = fileSize;
  entry.chunkSize = chunkSize ? chunkSize : header_.chunkSize;
  entry.flags = fileSize ? flags : flags & ~FLAG_COMPRESSED;
  // Chunks that do not shrink need this much, with their positions.
  const uint64_t chunks = entry.isCompressed() ? chunkCount(fileSize, entry.chunkSize) : 0;
  // Four chunks, for instance, add 16 bytes of positions; a single chunk needs none. The 64-bit
  // sum lets the next check see an overflow.
  const uint64_t reserved = fileSize + (chunks > 1 ? chunks * sizeof(uint32_t) : 0);
  if (reserved > largest) return false;
  entry.packSize = static_cast<uint32_t>(reserved);

  const auto added = enter(name, entry);
  if (!added) return false;
  // Fetched only now, as enter() inserts into records_ and may move the entries.
  FileEntry& stored = records_[added->place].entry;
  const bool copied =
      stored.isCompressed() ? copyCompressed(stored, source.get()) : copyPlain(stored, source.get());
  if (!copied || !stream_.flush()) {
    takeBack(*added);
    return false;
  }
  // Only an entry at the very end can return its unused tail: at offset 1000 with 500 reserved and
  // 300 used, packageEnd_ falls from 1500 to 1300.
  if (packageEnd_ == stored.dataOffset + reserved) packageEnd_ = stored.end();
  if (packSize) *packSize = stored.packSize;
  if (storedFlags) *storedFlags = stored.flags;
  return true;
}

bool Package::copyPlain(const FileEntry& entry, std::FILE* source) {
  packed_.resize(std::max<size_t>(packed_.size(), header_.chunkSize));
  for (uint32_t done = 0; done < entry.fileSize;) {
    const uint32_t count = std::min(entry.fileSize - done, header_.chunkSize);
    if (std::fread(packed_.data(), 1, count, source) != count) return false;
    if (!stream_.write(entry.dataOffset + done, packed_.data(), count)) return false;
    done += count;
  }
  return true;
}

// Stores the chunk positions first and the chunks behind them, counted from the start of the
// entry. With three chunks the positions take 12 bytes, so the first chunk sits at 12 and, if it
// shrinks to 100 bytes, the second at 112.
bool Package::copyCompressed(FileEntry& entry, std::FILE* source) {
  std::vector<uint32_t> positions(chunkCount(entry.fileSize, entry.chunkSize));
  const uint32_t tableSize = positions.size() > 1 ? positions.size() * sizeof(uint32_t) : 0;
  uint32_t packSize = tableSize;
  uint32_t left = entry.fileSize;
  for (uint32_t& position : positions) {
    position = packSize;
    std::string chunk(std::min(left, entry.chunkSize), '\0');
    if (std::fread(chunk.data(), 1, chunk.size(), source) != chunk.size()) return false;
    left -= chunk.size();
    chunk = shrunk(std::move(chunk));
    if (!stream_.write(entry.dataOffset + packSize, chunk.data(), chunk.size())) return false;
    packSize += chunk.size();
  }
  if (!stream_.write(entry.dataOffset, positions.data(), tableSize)) return false;
  // A single chunk that did not shrink is the plain file. With several, the flag stays, as the
  // positions stand before the data.
  if (positions.size() == 1 && packSize == entry.fileSize) entry.flags &= ~FLAG_COMPRESSED;
  entry.packSize = packSize;
  return true;
}

IWriteFile* Package::createFile(const std::string& name, uint32_t fileSize, uint32_t packSize,
                                uint32_t chunkSize, uint32_t flags, uint64_t contentHash) {
  std::lock_guard lock(mutex_);
  if (readOnly_) return nullptr;
  FileEntry entry;
  entry.packSize = packSize;
  entry.fileSize = fileSize;
  entry.contentHash = contentHash;
  entry.flags = flags;
  if (entry.isCompressed()) entry.chunkSize = chunkSize;
  const auto added = enter(name, entry);
  return added ? new WriteFile(*this, records_[added->place].entry) : nullptr;
}

IWriteFile* Package::openFileToWrite(const std::string& name) {
  std::lock_guard lock(mutex_);
  const Record* record = readOnly_ ? nullptr : findRecord(name);
  return record ? new WriteFile(*this, record->entry) : nullptr;
}

void Package::closeFile(IWriteFile* file) {
  std::lock_guard lock(mutex_);
  delete file;
}

// Only marks the entry. It stays in records_ until the package is closed, so place() does not hand
// its bytes to a new file while the header on disk may still name them.
bool Package::removeFile(const std::string& name) {
  std::lock_guard lock(mutex_);
  Record* record = readOnly_ ? nullptr : findRecord(name);
  if (!record) return false;
  record->entry.flags |= FLAG_DELETED;
  dirty_ = true;
  return true;
}

bool Package::writeUserData(const std::string& name, const void* data, uint32_t length) {
  std::lock_guard lock(mutex_);
  Record* record = findRecord(name);
  if (!record || length > getUserDataSize()) return false;
  // Writing 3 bytes into an area of 8 keeps the last 5. The size must not change, because
  // storeTables() appends the whole string to make rows of entrySize bytes.
  record->userData.replace(0, length, static_cast<const char*>(data), length);
  if (!readOnly_) dirty_ = true;
  return true;
}

// Puts a new entry into the table and marks the one that it replaces as deleted.
std::optional<Package::NewEntry> Package::enter(const std::string& name, const FileEntry& entry) {
  if (!isStorable(name)) return std::nullopt;
  dirty_ = true;
  NewEntry added{-1, index_.find(records_, nameHash(name))};
  if (added.replaced >= 0) records_[added.replaced].entry.flags |= FLAG_DELETED;
  added.place = place(name, entry);
  // An insert before the old entry pushes it up: if it was at 5 and the new one went to 3, it is
  // now at 6.
  if (added.replaced >= added.place) ++added.replaced;
  if (index_.add(records_, added.place)) return added;
  takeBack(added);
  return std::nullopt;
}

// Both places count with the new entry still in the table, so the mark comes off before the erase.
// The erase shifts later records, hence the rebuilt index.
void Package::takeBack(const NewEntry& added) {
  if (added.replaced >= 0) records_[added.replaced].entry.flags &= ~FLAG_DELETED;
  records_.erase(records_.begin() + added.place);
  index_.build(records_);
}

// Finds room for a new entry's bytes, between others where they fit, and gives its place in the
// table, which is kept in the order of the data.
int32_t Package::place(const std::string& name, FileEntry entry) {
  entry.nameHash = nameHash(name);
  uint64_t start = header_.headerSize;
  // A gap between entries may hold the tables of the last written header, so the new range must
  // end before them or start behind them.
  const auto isFree = [&] { return start + entry.packSize <= header_.tableOffset || start >= tablesEnd(); };
  auto next = records_.begin();
  for (; next != records_.end(); ++next) {
    // Between an entry that ends at 200 and the next at 260, 50 bytes fit and 70 do not.
    if (start + entry.packSize <= next->entry.dataOffset && isFree()) break;
    start = std::max(start, next->entry.end());
  }
  if (next == records_.end()) {
    // Behind the last entry, a file that would reach the tables moves to packageEnd_ or later,
    // which flush() keeps at or above their end.
    if (header_.fileCount != 0 && start + entry.packSize >= header_.tableOffset) {
      start = std::max(start, packageEnd_);
    }
    packageEnd_ = std::max(packageEnd_, start + entry.packSize);
  }
  entry.dataOffset = start;
  const auto place = static_cast<int32_t>(next - records_.begin());
  records_.insert(next, {entry, std::string(getUserDataSize(), '\0'), name});
  index_.shiftFrom(place);
  return place;
}

void Package::StoredTables::moveTo(uint64_t offset) {
  if (header.fileCount == 0) return;
  header.tableOffset = offset;
  header.nameListOffset = offset + header.tableStoredSize;
}

std::optional<Package::StoredTables> Package::storeTables(const std::vector<Record>& records) const {
  StoredTables tables;
  tables.header.chunkSize = header_.chunkSize;
  tables.header.entrySize = header_.entrySize;
  if (records.empty()) return tables;
  if (uint64_t{records.size()} * header_.entrySize > largest) return std::nullopt;

  std::string entries;
  std::string names;
  entries.reserve(records.size() * header_.entrySize);
  for (const Record& record : records) {
    entries.append(reinterpret_cast<const char*>(&record.entry), sizeof record.entry).append(record.userData);
    names.append(record.name).append("\n");
  }
  tables.header.fileCount = static_cast<uint32_t>(records.size());
  tables.header.nameListSize = static_cast<uint32_t>(names.size());
  tables.bytes = shrunk(std::move(entries));
  tables.header.tableStoredSize = static_cast<uint32_t>(tables.bytes.size());
  tables.bytes += shrunk(std::move(names));
  tables.header.nameListStoredSize =
      static_cast<uint32_t>(tables.bytes.size()) - tables.header.tableStoredSize;
  return tables;
}

uint64_t Package::dataEnd() const {
  uint64_t end = header_.headerSize;
  for (const Record& record : records_) end = std::max(end, record.entry.end());
  return end;
}

Package::~Package() {
  // After a failed load records_ may be incomplete, and writing it would lose files that the
  // package still has.
  if (readOnly_ || !isSound_) return;
  // Removed files leave the table, but the header in the file still names them for a moment.
  const uint64_t end = dataEnd();
  const size_t removed =
      std::erase_if(records_, [](const Record& record) { return record.entry.isDeleted(); });
  // flush() stores removed entries with their mark and clears dirty_, so a removal found here is
  // reason enough to write.
  if (removed > 0 || dirty_) writeChanges(end);
}

void Package::flush() {
  std::lock_guard lock(mutex_);
  // A failed write leaves dirty_ set, so the next flush() or the destructor tries again.
  if (readOnly_ || !dirty_ || !writeChanges(dataEnd())) return;
  index_.build(records_);
  packageEnd_ = std::max(packageEnd_, tablesEnd());
  dirty_ = false;
}

bool Package::writeChanges(uint64_t dataEnd) {
  auto tables = storeTables(records_);
  if (!tables) return false;
  // Clear of the tables that the header in the file still names.
  const bool fits = dataEnd >= tablesEnd() || dataEnd + tables->bytes.size() <= header_.tableOffset;
  // With data up to 1000 and old tables from 1200 to 1500, new tables of 150 bytes go to 1000, but
  // 300 bytes would reach 1300 and so go to 1500.
  const uint64_t offset = fits ? dataEnd : tablesEnd();
  tables->moveTo(offset);
  if (!stream_.write(offset, tables->bytes.data(), tables->bytes.size()) || !stream_.flush()) return false;
  if (!stream_.write(0, &tables->header, sizeof tables->header) || !stream_.flush()) return false;
  // Set only after both writes, as place() and the next call rely on header_ naming the tables
  // that the file holds.
  header_ = tables->header;
  return true;
}

// Copies the entries without gaps into a second file and renames that over the package. It works
// on a copy of the records, so giving up leaves the package as it was. Pending changes must be
// flushed first. The lock is held throughout, so the callback must not call a method that takes
// it.
bool Package::defragment(DefragmentCallback callback, void* parameter) {
  std::lock_guard lock(mutex_);
  if (readOnly_ || dirty_ || fileName_.empty()) return false;
  const std::string temporaryName = fileName_ + "_";
  FilePointer file(std::fopen(temporaryName.c_str(), "w+b"));
  if (!file) return false;
  PackageStream copy(std::move(file));
  const auto giveUp = [&] {
    std::remove(temporaryName.c_str());
    return false;
  };

  std::vector<Record> records = records_;
  uint64_t end = header_.headerSize;
  // Neighbours in the old file are copied together: `length` bytes from `from` to just before `end`.
  uint64_t from = 0;
  uint64_t length = 0;
  const auto copyRun = [&] { return copyBytes(stream_, from, length, copy, end - length); };
  for (Record& record : records) {
    FileEntry& entry = record.entry;
    if (callback && !callback(record.name, entry.fileSize, parameter)) return giveUp();
    // Empty entries own no bytes, so their offsets must not break a run.
    if (entry.packSize > 0) {
      if (entry.dataOffset != from + length) {
        // The end does not count this entry yet. With a header of 64 bytes and entries at 100 (50
        // bytes), 150 (30) and 300 (20), the third one makes the first two go over as 80 bytes
        // from 100 to 64.
        if (!copyRun()) return giveUp();
        from = entry.dataOffset;
        length = 0;
      }
      length += entry.packSize;
    }
    entry.dataOffset = end;
    end += entry.packSize;
  }
  if (!copyRun()) return giveUp();

  auto tables = storeTables(records);
  if (!tables) return giveUp();
  tables->moveTo(end);
  // Down to the disk before the rename, or a crash could leave the package's name on an incomplete
  // file.
  const bool written = copy.write(end, tables->bytes.data(), tables->bytes.size()) &&
                       copy.write(0, &tables->header, sizeof tables->header) && copy.sync();
  // The renamed file stays open: from here on nothing can fail.
  if (!written || std::rename(temporaryName.c_str(), fileName_.c_str()) != 0) return giveUp();
  stream_ = std::move(copy);
  header_ = tables->header;
  records_ = std::move(records);
  packageEnd_ = tablesEnd();
  return true;
}

}  // namespace zp
