/*
 * Gives reads and writes at absolute offsets on one stdio stream. Both go through stand(), which
 * seeks if the place or the direction differs from the last access; whatever leaves the position
 * unknown sets use_ to none, so that the next access seeks again. holds() answers from the last
 * measured length and measures anew when that is too short.
 */
#include "source/zp/package/package_stream.h"

#include <unistd.h>

#include <limits>

namespace zp {

bool PackageStream::stand(uint64_t offset, Use use) {
  // C streams need a seek between reading and writing, so a change of use seeks even at the same
  // offset.
  if (use_ == use && position_ == offset) return true;
  use_ = Use::none;
  if (offset > static_cast<uint64_t>(std::numeric_limits<off_t>::max())) return false;
  if (fseeko(file_.get(), static_cast<off_t>(offset), SEEK_SET) != 0) return false;
  use_ = use;
  position_ = offset;
  return true;
}

size_t PackageStream::readSome(uint64_t offset, void* bytes, size_t length) {
  if (length == 0 || !stand(offset, Use::reading)) return 0;
  const size_t count = std::fread(bytes, 1, length, file_.get());
  position_ += count;
  if (count < length) use_ = Use::none;  // the next seek also clears the end-of-file mark
  return count;
}

bool PackageStream::write(uint64_t offset, const void* bytes, size_t length) {
  if (length == 0) return true;
  if (!stand(offset, Use::writing)) return false;
  position_ += length;
  if (std::fwrite(bytes, 1, length, file_.get()) == length) return true;
  use_ = Use::none;
  return false;
}

bool PackageStream::flush() { return std::fflush(file_.get()) == 0; }

bool PackageStream::sync() { return flush() && fsync(fileno(file_.get())) == 0; }

bool PackageStream::holds(uint64_t offset, uint64_t size) {
  // The first test keeps the subtraction from wrapping. With a length of 100, 20 bytes at 90 fail,
  // as only 10 are left.
  const auto inside = [&] { return offset <= length_ && size <= length_ - offset; };
  if (inside()) return true;
  length();
  return inside();
}

uint64_t PackageStream::length() {
  use_ = Use::none;
  const off_t end = fseeko(file_.get(), 0, SEEK_END) == 0 ? ftello(file_.get()) : 0;
  return length_ = end > 0 ? static_cast<uint64_t>(end) : 0;
}

}  // namespace zp
