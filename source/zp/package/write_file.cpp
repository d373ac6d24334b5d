#include "source/zp/package/write_file.h"

#include "source/zp/package/package.h"

namespace zp {

uint32_t WriteFile::write(const void* data, uint32_t length) {
  std::lock_guard lock(package_.mutex());
  length = std::min(length, size_ - position_);
  if (length == 0) return 0;
  FileEntry* entry = package_.findEntry(entry_.nameHash);
  if (!entry || entry->dataOffset != entry_.dataOffset) {
    size_ = position_ = 0;
    return 0;
  }
  // Readers trust the available size, so the bytes must have left the stream's buffer.
  PackageStream& stream = package_.stream();
  if (!stream.write(entry_.dataOffset + position_, data, length) || !stream.flush()) return 0;
  position_ += length;
  entry->availableSize = position_;
  package_.setDirty();
  return length;
}

}  // namespace zp
