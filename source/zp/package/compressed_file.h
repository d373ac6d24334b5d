#pragma once

#include <memory>
#include <vector>

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"

namespace zp {

class Package;

// A file in chunks that are compressed one by one, so that reading inflates only those it touches.
// A chunk that is read whole goes straight to the reader; others are kept until the handle goes.
class CompressedFile final : public IReadFile {
 public:
  // Null when the file is damaged, or its chunk positions are not written yet. Under the package's
  // lock, like the destructor.
  static std::unique_ptr<CompressedFile> open(Package& package, const FileEntry& entry,
                                              uint32_t packageChunkSize);

  uint32_t getSize() const override { return entry_.fileSize; }
  uint32_t getAvailableSize() const override;
  uint32_t getFlags() const override { return entry_.flags; }
  void seek(uint32_t position) override { position_ = std::min(position, getSize()); }
  uint32_t tell() const override { return position_; }
  uint32_t read(void* buffer, uint32_t length) override;

 private:
  CompressedFile(Package& package, const FileEntry& entry) : package_(package), entry_(entry) {}
  bool loadPositions();
  bool readChunk(size_t chunk, uint32_t offset, uint32_t count, unsigned char* target);

  Package& package_;
  FileEntry entry_;  // as it was when the file was opened, with its real chunk length
  uint32_t position_ = 0;
  std::vector<uint32_t> positions_;  // of the chunks, from the start of the stored bytes
  std::vector<std::unique_ptr<unsigned char[]>> kept_;
};

}  // namespace zp
