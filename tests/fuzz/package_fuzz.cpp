/*
 * Lets the package reader loose on one input held in memory and visits a limited number of its
 * files. What is read is compared with nothing, so a finding is a crash or a sanitizer's report.
 */
#include <algorithm>
#include <vector>

#include "source/zp/package/ipackage.h"

// Opens the input as a package and reads every file in it, from the start and across its chunks.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // Some C libraries refuse to open a stream over zero bytes.
  if (size == 0) return 0;
  std::FILE* stream = fmemopen(const_cast<uint8_t*>(data), size, "rb");
  const auto package = zp::openPackageStream(stream, zp::OPEN_READ_ONLY);
  if (!package) return 0;
  // The limit of 20 keeps an input that claims many files quick to run.
  for (uint32_t i = 0; i < std::min(package->getFileCount(), 20u); ++i) {
    char name[1024];
    package->getFileInfoAt(i, name, sizeof name, nullptr, nullptr, nullptr, nullptr, nullptr);
    zp::IReadFile* file = package->openFile(name);
    if (!file) continue;
    // The size comes from the input, so at most 1 MiB is allocated whatever it claims.
    std::vector<char> buffer(std::min(file->getSize(), 1u << 20));
    file->getAvailableSize();
    file->read(buffer.data(), static_cast<uint32_t>(buffer.size()));
    // Late reads may ask beyond the end: with 4000 bytes the second starts at 3001 and asks for
    // 1500.
    for (uint32_t position = 0; position < buffer.size(); position += 3001) {
      file->seek(position);
      file->read(buffer.data(), std::min<uint32_t>(1500, static_cast<uint32_t>(buffer.size())));
    }
    package->closeFile(file);
  }
  return 0;
}
