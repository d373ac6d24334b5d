#pragma once

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"

namespace zp {

class Package;

class WriteFile final : public IWriteFile {
 public:
  WriteFile(Package& package, const FileEntry& entry)
      : package_(package), entry_(entry), size_(entry.packSize) {}

  uint32_t getSize() const override { return size_; }
  uint32_t getFlags() const override { return entry_.flags; }
  void seek(uint32_t position) override { position_ = std::min(position, size_); }
  uint32_t tell() const override { return position_; }
  // 0 from the moment at which the file was removed or replaced.
  uint32_t write(const void* data, uint32_t length) override;

 private:
  Package& package_;
  const FileEntry entry_;  // as it was when the handle was made
  uint32_t size_;
  uint32_t position_ = 0;
};

}  // namespace zp
