/*
 * Turns names and bytes into a package image in memory and hands it to the reader. RawFile holds
 * an entry beside its stored bytes, and a test may change either before RawPackage::bytes joins
 * header, data, entries and names in that order. openBytes passes the image on as a stream, and
 * contents reads one file back.
 */
#pragma once

#include <zlib.h>

#include <functional>
#include <string>
#include <vector>

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"

// Lays a package out by hand, so that the reader is tested against the format and not against
// our writer, and any field can be wrong.
namespace zp {

struct RawFile {
  std::string name;
  std::string stored;
  // A dataOffset of 0 lets RawPackage::bytes place the file; another value is kept.
  FileEntry entry = {};

  static RawFile plain(const std::string& name, const std::string& bytes) {
    RawFile file{name, bytes};
    file.entry.packSize = file.entry.fileSize = file.entry.availableSize =
        static_cast<uint32_t>(bytes.size());
    file.entry.nameHash = nameHash(name);
    return file;
  }

  static RawFile compressed(const std::string& name, const std::string& bytes, uint32_t chunkSize);
};

inline std::string deflated(const std::string& bytes) {
  // compressBound is the most that compress can need. size holds that room before the call and the
  // true length after it.
  std::string packed(compressBound(bytes.size()), '\0');
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
           bytes.size());
  packed.resize(size);
  return packed;
}

inline std::string numbers(const std::vector<uint32_t>& values) {
  return {reinterpret_cast<const char*>(values.data()), values.size() * sizeof(uint32_t)};
}

inline RawFile RawFile::compressed(const std::string& name, const std::string& bytes, uint32_t chunkSize) {
  RawFile file = plain(name, {});
  // Rounds up: 10000 bytes in chunks of 4096 give 3 chunks and 12 bytes of positions. A single
  // chunk has no positions.
  const auto chunks = static_cast<uint32_t>((bytes.size() + chunkSize - 1) / chunkSize);
  const uint32_t tableSize = chunks > 1 ? chunks * 4 : 0;
  std::vector<uint32_t> positions;
  std::string data;
  for (size_t start = 0; start < bytes.size(); start += chunkSize) {
    // Positions count from the start of the stored bytes, so the first one equals the size of the
    // table, 12 in that example.
    positions.push_back(tableSize + static_cast<uint32_t>(data.size()));
    const std::string chunk = bytes.substr(start, chunkSize);
    const std::string packed = deflated(chunk);
    // Among several chunks, one that does not shrink is stored as it is; a lone chunk is deflated
    // even if it grows.
    data += chunks > 1 && packed.size() >= chunk.size() ? chunk : packed;
  }
  file.stored = (chunks > 1 ? numbers(positions) : "") + data;
  file.entry.fileSize = static_cast<uint32_t>(bytes.size());
  file.entry.packSize = file.entry.availableSize = static_cast<uint32_t>(file.stored.size());
  file.entry.chunkSize = chunkSize;
  file.entry.flags = FLAG_COMPRESSED;
  return file;
}

struct RawPackage {
  std::vector<RawFile> files;
  uint32_t userDataSize = 0;
  bool packedTables = false;
  std::function<void(PackageHeader&)> edit = [](PackageHeader&) {};

  std::string bytes() const {
    std::string data;
    std::string table;
    std::string names;
    for (const RawFile& file : files) {
      FileEntry entry = file.entry;
      if (entry.dataOffset == 0) entry.dataOffset = sizeof(PackageHeader) + data.size();
      data += file.stored;
      table.append(reinterpret_cast<const char*>(&entry), sizeof entry).append(userDataSize, '\0');
      names += file.name + "\n";
    }
    PackageHeader header;
    header.chunkSize = smallestChunk;
    header.fileCount = static_cast<uint32_t>(files.size());
    header.entrySize = sizeof(FileEntry) + userDataSize;
    header.nameListSize = static_cast<uint32_t>(names.size());
    // The header already has the unpacked sizes, so packing changes just the stored sizes and
    // offsets set below.
    if (packedTables) {
      table = deflated(table);
      names = deflated(names);
    }
    header.tableOffset = sizeof header + data.size();
    header.tableStoredSize = static_cast<uint32_t>(table.size());
    header.nameListOffset = header.tableOffset + table.size();
    header.nameListStoredSize = static_cast<uint32_t>(names.size());
    // Runs last, so that a test can contradict the computed fields.
    edit(header);
    return std::string(reinterpret_cast<const char*>(&header), sizeof header) + data + table + names;
  }
};

inline std::shared_ptr<IPackage> openBytes(const std::string& bytes, uint32_t flags = OPEN_READ_ONLY) {
  // After the write the stream stands at its end, so the opener has to seek.
  std::FILE* file = std::tmpfile();
  std::fwrite(bytes.data(), 1, bytes.size(), file);
  return openPackageStream(file, flags);
}

// The file's bytes, or "unreadable" when it can't be opened or read whole.
inline std::string contents(IPackage& package, const std::string& name) {
  IReadFile* file = package.openFile(name);
  if (!file) return "unreadable";
  // Caps the memory at 16 MiB, whatever size the file claims; a larger claim ends as "unreadable".
  std::string bytes(std::min<size_t>(file->getSize(), 1 << 24), '\0');
  const bool whole = file->read(bytes.data(), static_cast<uint32_t>(bytes.size())) == file->getSize();
  package.closeFile(file);
  return whole ? bytes : "unreadable";
}

// Bytes that zlib can shrink a little, the same on every run.
inline std::string text(size_t length, uint32_t seed = 1) {
  std::string bytes(length, '\0');
  // The top 3 bits pick one of eight letters, so a byte carries about 3 bits and zlib has
  // something to shrink.
  for (char& byte : bytes) byte = "abcdefgh"[(seed = seed * 1664525 + 1013904223) >> 29];
  return bytes;
}

// Bytes that zlib can't shrink.
inline std::string noise(size_t length, uint32_t seed = 1) {
  std::string bytes(length, '\0');
  for (char& byte : bytes) byte = static_cast<char>((seed = seed * 1664525 + 1013904223) >> 24);
  return bytes;
}

}  // namespace zp
