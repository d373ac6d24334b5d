/*
 * Reads a plainly stored file under the package's lock: a request is cut to what lies behind the
 * position, which then advances by the bytes really read.
 */
#include "source/zp/package/file.h"

#include "source/zp/package/package.h"

namespace zp {

uint32_t File::getAvailableSize() const {
  std::lock_guard lock(package_.mutex());
  return package_.availableSize(entry_.nameHash);
}

uint32_t File::read(void* buffer, uint32_t length) {
  std::lock_guard lock(package_.mutex());
  length = std::min(length, getSize() - position_);
  const size_t count = package_.stream().readSome(entry_.dataOffset + position_, buffer, length);
  position_ += static_cast<uint32_t>(count);
  return static_cast<uint32_t>(count);
}

}  // namespace zp
