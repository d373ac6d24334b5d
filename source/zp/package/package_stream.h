#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>

namespace zp {

struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
using FilePointer = std::unique_ptr<std::FILE, CloseFile>;

// The one open file of a package, which all its handles share. It remembers where it stands, so
// that only jumps cost a seek. Guarded by the package's lock.
class PackageStream {
 public:
  explicit PackageStream(FilePointer file) : file_(std::move(file)) {}

  // What could be read; less at the end of the file or when reading fails.
  size_t readSome(uint64_t offset, void* bytes, size_t length);
  bool read(uint64_t offset, void* bytes, size_t length) { return readSome(offset, bytes, length) == length; }
  bool write(uint64_t offset, const void* bytes, size_t length);
  bool flush();
  // Flushes down to the disk.
  bool sync();

  // Whether the file has all these bytes by now. Asked before memory is made for them.
  bool holds(uint64_t offset, uint64_t length);
  uint64_t length();

 private:
  enum class Use { none, reading, writing };
  bool stand(uint64_t offset, Use use);

  FilePointer file_;
  Use use_ = Use::none;    // none: where the file stands is not known
  uint64_t position_ = 0;  // where it stands otherwise
  uint64_t length_ = 0;    // as last measured; a package may still grow
};

}  // namespace zp
