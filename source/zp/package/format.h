#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

// The bytes of a package file: the header, the stored files, the entry table and the name list.
// All numbers are little-endian, all offsets count from the start of the file.
namespace zp {

static_assert(std::endian::native == std::endian::little,
              "package structures are read as they lie in the file");

struct PackageHeader {
  char signature[4] = {'P', 'Z', 'Q', 'T'};
  char version[4] = {'0', '1', '0', '0'};
  uint32_t headerSize = 128;  // also where the stored files begin
  uint32_t chunkSize = 0;     // for compressed files that name no chunk length of their own
  uint32_t fileCount = 0;     // deleted entries included
  uint32_t entrySize = 48;    // with the application's bytes per file; 0 stands for 48
  uint64_t tableOffset = 128;
  uint64_t nameListOffset = 128;
  uint32_t tableStoredSize = 0;
  uint32_t nameListStoredSize = 0;
  uint32_t nameListSize = 0;  // unpacked
  char reserved[76] = {};
};
static_assert(sizeof(PackageHeader) == 128);

enum FileFlags : uint32_t {
  FLAG_DELETED = 1,
  FLAG_COMPRESSED = 2,
};

struct FileEntry {
  uint32_t packSize = 0;  // bytes in the package, the chunk positions included
  uint32_t fileSize = 0;  // unpacked
  uint64_t dataOffset = 0;
  uint64_t nameHash = 0;
  uint64_t contentHash = 0;    // the application's; never computed here
  uint32_t chunkSize = 0;      // 0: the header's
  uint32_t availableSize = 0;  // stored bytes written so far
  uint32_t flags = 0;
  uint32_t reserved = 0;

  bool isDeleted() const { return flags & FLAG_DELETED; }
  bool isCompressed() const { return flags & FLAG_COMPRESSED; }
  uint64_t end() const { return dataOffset + packSize; }
};
static_assert(sizeof(FileEntry) == 48);

// One line of the entry table with what belongs to it.
struct Record {
  FileEntry entry;
  std::string userData;  // entrySize - 48 bytes
  std::string name;      // empty when the names were not loaded
};

constexpr size_t longestName = 1023;
constexpr uint32_t smallestChunk = 4096;
constexpr uint32_t mostEntries = 262144;
constexpr uint64_t highestRatio = 1032;  // zlib never unpacks a byte to more than this

// Names are the same file when their hashes are equal: the case of ASCII letters and the kind of
// slash do not count. A name ends at its first zero byte.
uint64_t nameHash(std::string_view name);
uint64_t stringHash(std::string_view text, uint64_t multiplier);

constexpr uint64_t chunkCount(uint64_t fileSize, uint64_t chunkSize) {
  return (fileSize + chunkSize - 1) / chunkSize;
}

}  // namespace zp
