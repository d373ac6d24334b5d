/*
 * Opens packages built by hand and checks what the reader finds, accepts and refuses. The first
 * tests read intact files of many lengths and from many positions; the next ones bend header
 * fields, entries or single bytes and expect a refusal, or at least no crash. The rest cover
 * names, files that are still growing, deleted and doubled entries, and the limits of the index.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

#include "tests/source/zp/package/raw_package.h"

namespace zp {
namespace {

constexpr uint32_t most = std::numeric_limits<uint32_t>::max();

TEST(NameHash, IgnoresCaseAndKindOfSlash) {
  // The expected values fit a running total times 131 plus the next character, in lower case: 97 *
  // 131 * 131 + 98 * 131 + 99 = 1677554.
  EXPECT_EQ(nameHash("abc"), 1677554u);
  EXPECT_EQ(nameHash("ABC"), 1677554u);
  // Both slashes count as 47: 97 * 131 * 131 + 47 * 131 + 98 = 1670872.
  EXPECT_EQ(nameHash("a\\b"), 1670872u);
  EXPECT_EQ(nameHash("a/b"), 1670872u);
  // A byte above 127 counts as negative, 0xE4 as 228 - 256 = -28, which wraps in 64 bits. An
  // unsigned reading would give another hash for such names.
  EXPECT_EQ(nameHash("\xE4"), uint64_t{0} - 28);
  EXPECT_EQ(nameHash(""), 0u);
  EXPECT_NE(nameHash("./a"), nameHash("a"));
}

TEST(Package, ReadsPlainAndCompressedFilesOfEveryShape) {
  for (const bool packedTables : {false, true}) {
    RawPackage raw;
    raw.packedTables = packedTables;
    const size_t c = 4096;
    // The lengths sit around the chunk borders. c + 1 leaves a second chunk of one byte, which
    // does not shrink and is stored as it is; the noise gives three chunks stored that way. An
    // empty body has no chunks at all.
    const std::vector<std::string> bodies = {"",          "x",         text(c - 1),     text(c),
                                             text(c + 1), text(2 * c), text(5 * c + 7), noise(3 * c - 5)};
    for (size_t i = 0; i < bodies.size(); ++i) {
      raw.files.push_back(RawFile::plain("Plain/" + std::to_string(i), bodies[i]));
      raw.files.push_back(RawFile::compressed("packed/" + std::to_string(i), bodies[i], c));
    }
    const auto package = openBytes(raw.bytes());
    ASSERT_TRUE(package);
    for (size_t i = 0; i < bodies.size(); ++i) {
      EXPECT_EQ(contents(*package, "plain\\" + std::to_string(i)), bodies[i]);
      EXPECT_EQ(contents(*package, "packed/" + std::to_string(i)), bodies[i]);
    }
    EXPECT_FALSE(package->hasFile("packed"));
    EXPECT_EQ(package->openFile("packed"), nullptr);
  }
}

// Two handles take turns, so each read may find the shared stream anywhere.
TEST(Package, ReadsAnyPartOfAFile) {
  // 12388 bytes make four chunks for b, the last with 100 bytes, and a single one for the third
  // file.
  const std::string body = text(3 * 4096 + 100);
  const auto package = openBytes(RawPackage{{RawFile::plain("a", body), RawFile::compressed("b", body, 4096),
                                             RawFile::compressed("one chunk", body, 1 << 20)}}
                                     .bytes());
  for (const char* name : {"a", "b", "one chunk"}) {
    IReadFile* file = package->openFile(name);
    IReadFile* other = package->openFile("a");
    ASSERT_TRUE(file && other);
    uint32_t random = 7;
    for (int i = 0; i < 300; ++i) {
      random = random * 1664525 + 1013904223;
      // Two rounds of three go on where the last read ended. The seek may aim up to 9 bytes behind
      // the end and has to stop at the end, or substr below would throw.
      if (i % 3 == 0) file->seek(random % (body.size() + 10));
      const uint32_t from = file->tell();
      const uint32_t length = (random >> 8) % 9000;
      const std::string expected = body.substr(from, length);
      // The extra byte shows whether a read writes more than it reports, also when the end of the
      // file cuts it short.
      std::string buffer(length + 1, '#');
      ASSERT_EQ(file->read(buffer.data(), length), expected.size()) << name << " " << from;
      ASSERT_EQ(buffer.substr(0, expected.size()), expected) << name << " " << from;
      ASSERT_EQ(buffer[expected.size()], '#');
      if (i % 2) other->read(buffer.data(), 10);
    }
    file->seek(most);
    EXPECT_EQ(file->tell(), body.size());
    char byte = 0;
    EXPECT_EQ(file->read(&byte, 1), 0u);
    // From position 1, the largest length gives a sum of 0 in 32 bits; the read must still deliver
    // the 12387 bytes that are left.
    file->seek(1);
    std::string rest(body.size(), '\0');
    EXPECT_EQ(file->read(rest.data(), most), body.size() - 1) << "length + position beyond 32 bits";
    package->closeFile(file);
    package->closeFile(other);
  }
}

TEST(Package, ChecksItsHeader) {
  struct Case {
    const char* what;
    bool opens;
    std::function<void(PackageHeader&)> edit;
  };
  // The edits start from a correct header for two files, whose names take 4 bytes. 65536 entries
  // of 65536 bytes make 0 in 32 bits, which would match the stored size of 0. The header has 128
  // bytes, so a table at 127 overlaps it. Names moved back by one overlap the table, and moved
  // forward by one they end behind the file. A name offset of minus 4 plus those 4 bytes wraps to
  // 0.
  const Case cases[] = {
      {"as it should be", true, [](PackageHeader&) {}},
      {"signature", false, [](PackageHeader& h) { h.signature[3] = 'X'; }},
      {"header size", false, [](PackageHeader& h) { h.headerSize = 64; }},
      {"smallest chunk", true, [](PackageHeader& h) { h.chunkSize = 4096; }},
      {"chunk too small", false, [](PackageHeader& h) { h.chunkSize = 4095; }},
      {"entry size left out", true, [](PackageHeader& h) { h.entrySize = 0; }},
      {"entry too small", false, [](PackageHeader& h) { h.entrySize = 40; }},
      {"huge entries", false, [](PackageHeader& h) { h.entrySize = most; }},
      {"no entries", true, [](PackageHeader& h) { h.fileCount = 0; }},
      {"one entry too many", false, [](PackageHeader& h) { ++h.fileCount; }},
      {"countless entries", false, [](PackageHeader& h) { h.fileCount = most; }},
      {"count times size wraps in 32 bits", false,
       [](PackageHeader& h) { h.fileCount = 1 << 16, h.entrySize = 1 << 16, h.tableStoredSize = 0; }},
      {"table in the header", false, [](PackageHeader& h) { h.tableOffset = 127; }},
      {"table behind the end", false, [](PackageHeader& h) { h.tableOffset = 1 << 20; }},
      {"table offset wraps", false, [](PackageHeader& h) { h.tableOffset = 0 - uint64_t{96}; }},
      {"names before the end of the table", false, [](PackageHeader& h) { --h.nameListOffset; }},
      {"names behind the end", false, [](PackageHeader& h) { ++h.nameListOffset; }},
      {"name offset wraps", false, [](PackageHeader& h) { h.nameListOffset = 0 - uint64_t{4}; }},
      {"huge name list", false, [](PackageHeader& h) { h.nameListSize = most; }},
      {"no name list", false, [](PackageHeader& h) { h.nameListStoredSize = 0; }},
  };
  for (const auto& [what, opens, edit] : cases) {
    const RawPackage raw{{RawFile::plain("a", "1"), RawFile::plain("b", "2")}, 0, false, edit};
    EXPECT_EQ(openBytes(raw.bytes()) != nullptr, opens) << what;
  }

  // A package of another version may be read, but flags of 0 ask to change it and are refused.
  RawPackage later{{RawFile::plain("a", "1")}};
  later.edit = [](PackageHeader& h) { h.version[1] = '2'; };
  EXPECT_TRUE(openBytes(later.bytes()));
  EXPECT_FALSE(openBytes(later.bytes(), 0)) << "another version must not be changed";

  // This package opens only when names are skipped. Its file is still found by the hash of the
  // name, but getFileInfoAt has no name to give and fails.
  const RawPackage unnamed{
      {RawFile::plain("a", "1")}, 0, false, [](PackageHeader& h) { h.nameListStoredSize = 0; }};
  const auto package = openBytes(unnamed.bytes(), OPEN_READ_ONLY | OPEN_SKIP_NAMES);
  ASSERT_TRUE(package);
  EXPECT_EQ(contents(*package, "a"), "1");
  EXPECT_FALSE(package->getFileInfoAt(0, nullptr, 0, nullptr, nullptr, nullptr, nullptr, nullptr));
}

// Whatever an entry claims: no crash, no memory for bytes that are not there, no wrong bytes.
TEST(Package, DistrustsItsEntries) {
  struct Case {
    const char* what;
    std::function<void(RawFile&)> edit;
  };
  // The bad file has three chunks, 12 bytes of positions and 10000 - 8192 = 1808 bytes in the last
  // chunk. So the first position must be 12, the second greater, and the third must lie before the
  // end. Chunks of 5000 would mean two positions and a first one of 8. One byte more or less
  // disagrees with what the last chunk unpacks to, and a flipped bit breaks zlib's data or its
  // checksum.
  const Case cases[] = {
      {"data behind the end", [](RawFile& f) { f.entry.dataOffset = 1 << 30; }},
      {"data offset wraps", [](RawFile& f) { f.entry.dataOffset = 0 - uint64_t{100}; }},
      {"more packed than there is", [](RawFile& f) { f.entry.packSize = most; }},
      {"more unpacked than zlib can give", [](RawFile& f) { f.entry.fileSize = most; }},
      {"both", [](RawFile& f) { f.entry.fileSize = f.entry.packSize = most; }},
      {"a chunk for each byte", [](RawFile& f) { f.entry.chunkSize = 1; }},
      {"chunks of another length", [](RawFile& f) { f.entry.chunkSize = 5000; }},
      {"endless chunks", [](RawFile& f) { f.entry.chunkSize = most; }},
      {"one byte less", [](RawFile& f) { --f.entry.fileSize; }},
      {"one byte more", [](RawFile& f) { ++f.entry.fileSize; }},
      {"positions not written yet", [](RawFile& f) { f.entry.availableSize = 11; }},
      {"first position", [](RawFile& f) { f.stored.replace(0, 4, numbers({13})); }},
      {"falling positions", [](RawFile& f) { f.stored.replace(4, 4, numbers({12})); }},
      {"last position at the end", [](RawFile& f) { f.stored.replace(8, 4, numbers({f.entry.packSize})); }},
      {"position wraps", [](RawFile& f) { f.stored.replace(8, 4, numbers({most})); }},
      {"damaged chunk", [](RawFile& f) { f.stored[f.stored.size() / 2] ^= 1; }},
  };
  for (const auto& [what, edit] : cases) {
    RawPackage raw{{RawFile::compressed("bad", text(10000), 4096), RawFile::plain("good", "good")}};
    edit(raw.files[0]);
    const auto package = openBytes(raw.bytes());
    ASSERT_TRUE(package) << what;
    EXPECT_EQ(contents(*package, "bad"), "unreadable") << what;
    // An edit may show up only when data is read, so the file can still open. What this read
    // returns is not checked; it just must not crash.
    if (IReadFile* file = package->openFile("bad")) {
      char byte = 0;
      file->seek(file->getSize() - 2);
      file->read(&byte, 1);  // through the kept chunks
      package->closeFile(file);
    }
    EXPECT_EQ(contents(*package, "good"), "good") << what;
  }

  RawPackage raw{{RawFile::plain("cut", "12345")}};
  // The claim exceeds the package. The data begins right behind the 128 bytes of the header, so
  // the read runs on through the tables to the last byte of the package.
  raw.files[0].entry.packSize = most;
  const auto package = openBytes(raw.bytes());
  IReadFile* file = package->openFile("cut");
  std::string buffer(1000, '\0');
  const uint32_t count = file->read(buffer.data(), 1000);
  EXPECT_EQ(count, raw.bytes().size() - 128) << "what was read, not what was asked for";
  EXPECT_EQ(file->tell(), count);
  package->closeFile(file);
}

TEST(Package, SurvivesCutsAndWrongBytes) {
  const std::string body = text(9000);
  const RawPackage raw{
      {RawFile::plain("plain", body.substr(0, 50)), RawFile::compressed("packed", body, 4096)}, 3, true};
  const std::string whole = raw.bytes();
  // Tells whether the bytes open as a package. With damaged set, the contents may be anything.
  const auto read = [&](const std::string& bytes, bool damaged) {
    const auto package = openBytes(bytes);
    if (!package) return false;
    for (const char* name : {"plain", "packed"}) {
      const std::string found = contents(*package, name);
      EXPECT_TRUE(damaged || found == (name == std::string("plain") ? body.substr(0, 50) : body));
    }
    return true;
  };
  // The name list lies at the very end, so a package cut anywhere has lost at least part of it and
  // must not open.
  for (size_t length = 0; length < whole.size(); ++length) {
    EXPECT_FALSE(read(whole.substr(0, length), true)) << length;
  }
  EXPECT_TRUE(read(whole, false));
  for (size_t i = 0; i < whole.size(); ++i) {
    for (const char wrong : {'\0', '\x7f', '\xff'}) {
      std::string bytes = whole;
      bytes[i] = wrong;
      read(bytes, true);
    }
  }
}

TEST(Package, TellsTheNamesAndFactsOfItsFiles) {
  RawFile first = RawFile::plain("abcdef", "12");
  first.entry.contentHash = 99;
  RawFile removed = RawFile::plain("gone", "3");
  removed.entry.flags = FLAG_DELETED;
  const RawFile endless = RawFile::plain(std::string(1100, 'n'), "4");
  const auto package = openBytes(RawPackage{{first, removed, endless, RawFile::plain("z", "5")}}.bytes());
  char name[4] = "###";
  uint32_t size = 0;
  uint64_t contentHash = 0;
  ASSERT_TRUE(package->getFileInfoAt(0, name, 4, &size, nullptr, nullptr, nullptr, &contentHash));
  EXPECT_STREQ(name, "abc");
  EXPECT_EQ(size, 2u);
  EXPECT_EQ(contentHash, 99u);

  // A deleted file keeps its index but is not found by name.
  uint32_t flags = 0;
  EXPECT_TRUE(package->getFileInfoAt(1, nullptr, 0, nullptr, nullptr, &flags, nullptr, nullptr));
  EXPECT_EQ(flags, FLAG_DELETED);
  EXPECT_FALSE(package->hasFile("gone"));
  EXPECT_FALSE(package->getFileInfo("gone", nullptr, nullptr, nullptr, nullptr, nullptr));

  std::string longName(2000, '#');
  // A name is cut to 1023 characters. The one of 1100 ends the list for the reader, yet z can
  // still be opened, since that takes the hash alone.
  EXPECT_TRUE(package->getFileInfoAt(2, longName.data(), 2000, nullptr, nullptr, nullptr, nullptr, nullptr));
  EXPECT_STREQ(longName.c_str(), std::string(1023, 'n').c_str());
  EXPECT_TRUE(package->getFileInfoAt(3, name, 4, nullptr, nullptr, nullptr, nullptr, nullptr));
  EXPECT_STREQ(name, "") << "names behind an endless one are lost";
  EXPECT_EQ(contents(*package, "z"), "5");
  EXPECT_FALSE(package->getFileInfoAt(4, nullptr, 0, nullptr, nullptr, nullptr, nullptr, nullptr));
}

TEST(Package, TellsHowMuchOfAGrowingFileIsThere) {
  RawFile growing = RawFile::compressed("a", text(10000), 4096);
  const auto available = [&](uint32_t stored) {
    growing.entry.availableSize = stored;
    const auto package = openBytes(RawPackage{{growing}}.bytes());
    IReadFile* file = package->openFile("a");
    if (!file) return -1;
    const auto size = static_cast<int>(file->getAvailableSize());
    package->closeFile(file);
    return size;
  };
  // The start of the second chunk. It is at most 12 + 4096, so the low two bytes hold it; the mask
  // undoes the sign of char.
  const uint32_t second = (growing.stored[4] & 255) + (growing.stored[5] & 255) * 256;
  // 11 bytes do not hold the three positions, so the file does not open. A chunk counts once a
  // byte behind it is there: at second the first chunk is complete but gives 0, one byte later it
  // gives 4096. The last chunk counts when packSize is reached.
  EXPECT_EQ(available(11), -1);
  EXPECT_EQ(available(12), 0);
  EXPECT_EQ(available(second), 0);
  EXPECT_EQ(available(second + 1), 4096);
  EXPECT_EQ(available(growing.entry.packSize), 10000);
}

TEST(Package, FindsLiveFilesAmongDeletedOnesAndRefusesDoubles) {
  const RawFile live = RawFile::plain("a", "live");
  RawFile deleted = RawFile::plain("a", "deleted");
  deleted.entry.flags = FLAG_DELETED;
  // A deleted entry with the same hash must be stepped over, before the live one or behind it. Two
  // live ones are refused, and A is the same name as a.
  EXPECT_EQ(contents(*openBytes(RawPackage{{deleted, live}}.bytes()), "a"), "live");
  EXPECT_EQ(contents(*openBytes(RawPackage{{live, deleted, deleted}}.bytes()), "a"), "live");
  EXPECT_FALSE(openBytes(RawPackage{{live, RawFile::plain("A", "double")}}.bytes()));
}

TEST(Package, OpensUpTo262144FilesAndNoCrowdedIndex) {
  RawPackage raw;
  for (uint32_t i = 0; i < 262144; ++i) {
    RawFile file;
    // The hash is set directly, without a name. The multiplier is odd, so no two of the products
    // are equal in 64 bits.
    file.entry.nameHash = i * 0x9E3779B97F4A7C15u;
    raw.files.push_back(file);
  }
  const uint32_t flags = OPEN_READ_ONLY | OPEN_SKIP_NAMES;
  const auto package = openBytes(raw.bytes(), flags);
  ASSERT_TRUE(package);
  EXPECT_EQ(package->getFileCount(), 262144u);

  raw.files.emplace_back().entry.nameHash = 1;
  EXPECT_FALSE(openBytes(raw.bytes(), flags));

  // All in one place of the index: looking through it would take minutes.
  raw.files.pop_back();
  // The low 32 bits of these hashes are 0, though no two hashes are equal.
  for (size_t i = 0; i < raw.files.size(); ++i) raw.files[i].entry.nameHash = uint64_t{i} << 32;
  EXPECT_FALSE(openBytes(raw.bytes(), flags));
}

}  // namespace
}  // namespace zp
