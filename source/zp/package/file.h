#pragma once

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"

namespace zp {

class Package;

// A file that lies in the package as it is.
class File final : public IReadFile {
 public:
  File(Package& package, const FileEntry& entry) : package_(package), entry_(entry) {}

  uint32_t getSize() const override { return entry_.packSize; }
  uint32_t getAvailableSize() const override;
  uint32_t getFlags() const override { return entry_.flags; }
  void seek(uint32_t position) override { position_ = std::min(position, getSize()); }
  uint32_t tell() const override { return position_; }
  uint32_t read(void* buffer, uint32_t length) override;

 private:
  Package& package_;
  const FileEntry entry_;  // as it was when the file was opened
  uint32_t position_ = 0;
};

}  // namespace zp
