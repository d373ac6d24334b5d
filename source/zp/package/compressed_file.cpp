/*
 * Reads a file whose stored bytes are separate chunks, led by a table of their positions when
 * there are two or more. open() checks sizes and table before a handle exists, and read() splits a
 * request at the chunk borders for readChunk(), which relies on those checks. Stream, entries and
 * unpacking buffer belong to the package, so read() and getAvailableSize() take its lock, while
 * open() expects it to be held.
 */
#include "source/zp/package/compressed_file.h"

#include <algorithm>
#include <cstring>

#include "source/zp/package/package.h"

namespace zp {

std::unique_ptr<CompressedFile> CompressedFile::open(Package& package, const FileEntry& entry,
                                                     uint32_t packageChunkSize) {
  std::unique_ptr<CompressedFile> file(new CompressedFile(package, entry));
  FileEntry& own = file->entry_;
  if (own.packSize == 0) own.fileSize = 0;
  // chunkCount() divides by this, so zero must be replaced first; Package::load() accepts no
  // package chunk length below 4096.
  if (own.chunkSize == 0) own.chunkSize = packageChunkSize;
  if (own.fileSize > own.packSize * highestRatio || !file->loadPositions()) return nullptr;
  return file;
}

// For 10000 bytes in chunks of 4096 there are 3 chunks and a table of 12 bytes, so the first
// position must be 12. A single chunk has no table and starts at 0.
bool CompressedFile::loadPositions() {
  const uint64_t count = chunkCount(entry_.fileSize, entry_.chunkSize);
  const uint64_t tableSize = count * sizeof(uint32_t);
  if (count < 2) {
    positions_.assign(count, 0);
  } else {
    if (package_.availableSize(entry_.nameHash) < tableSize || entry_.packSize <= tableSize) return false;
    if (!package_.stream().holds(entry_.dataOffset, tableSize)) return false;
    positions_.resize(count);
    if (!package_.stream().read(entry_.dataOffset, positions_.data(), tableSize)) return false;
    // Strictly rising positions give each chunk at least one stored byte and keep the subtraction
    // in readChunk() from wrapping.
    const bool rising =
        std::adjacent_find(positions_.begin(), positions_.end(), std::greater_equal<>()) == positions_.end();
    if (!rising || positions_.front() != tableSize || positions_.back() >= entry_.packSize) return false;
  }
  kept_.resize(count);
  return true;
}

uint32_t CompressedFile::getAvailableSize() const {
  std::lock_guard lock(package_.mutex());
  // Asks for the live entry, since the copy in entry_ does not follow a file that is still being
  // written.
  const uint32_t available = package_.availableSize(entry_.nameHash);
  if (available == entry_.packSize) return entry_.fileSize;
  if (positions_.size() < 2 || available < positions_.front()) return 0;
  const auto begun = std::lower_bound(positions_.begin() + 1, positions_.end(), available);
  return entry_.chunkSize * static_cast<uint32_t>(begun - positions_.begin() - 1);
}

// At position 4000 with chunks of 4096, 5000 bytes come as 96, 4096 and 808 from three chunks. The
// position moves only when all of them succeed; otherwise the result is 0 and it stays.
uint32_t CompressedFile::read(void* buffer, uint32_t length) {
  std::lock_guard lock(package_.mutex());
  length = std::min(length, getSize() - position_);
  auto* target = static_cast<unsigned char*>(buffer);
  for (uint32_t done = 0; done < length;) {
    const uint32_t offset = (position_ + done) % entry_.chunkSize;
    const uint32_t count = std::min(length - done, entry_.chunkSize - offset);
    if (!readChunk((position_ + done) / entry_.chunkSize, offset, count, target + done)) return 0;
    done += count;
  }
  position_ += length;
  return length;
}

bool CompressedFile::readChunk(size_t chunk, uint32_t offset, uint32_t count, unsigned char* target) {
  if (kept_[chunk]) {
    std::memcpy(target, kept_[chunk].get() + offset, count);
    return true;
  }
  const bool last = chunk + 1 == positions_.size();
  const uint32_t stored = (last ? entry_.packSize : positions_[chunk + 1]) - positions_[chunk];
  const uint64_t start = entry_.dataOffset + positions_[chunk];
  const uint32_t size =
      std::min<uint64_t>(entry_.chunkSize, entry_.fileSize - uint64_t{chunk} * entry_.chunkSize);
  if (size > stored * highestRatio || !package_.stream().holds(start, stored)) return false;

  // A file of one chunk is only marked as compressed when it is.
  const bool plain = stored == size && positions_.size() > 1;
  const auto unpack = [&](unsigned char* bytes) {
    return plain ? package_.stream().read(start, bytes, size) : package_.unpack(start, stored, bytes, size);
  };
  if (count == size) return unpack(target);
  // zlib can't start in the middle of a chunk, so a partial read unpacks all of it. It is kept
  // only after success.
  std::unique_ptr<unsigned char[]> whole(new unsigned char[size]);
  if (!unpack(whole.get())) return false;
  std::memcpy(target, whole.get() + offset, count);
  kept_[chunk] = std::move(whole);
  return true;
}

}  // namespace zp
