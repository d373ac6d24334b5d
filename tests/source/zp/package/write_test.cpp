/*
 * Writes packages to disk through IPackage and reads them back, often after closing and opening
 * them again. Changes gather in the open package, and flush or close writes the tables that make
 * them last, so reopen() is what shows that a change survived. Some tests paste an old header onto
 * newer bytes to imitate an interrupted write, limit the file size to imitate a lack of room, or
 * compare many changes with a map.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <fstream>

#include "tests/source/zp/package/raw_package.h"

namespace zp {
namespace {

class PackageWriting : public testing::Test {
 protected:
  // Clears what an earlier run may have left, then makes an empty package with chunks of 4096
  // bytes and 8 user bytes for each file.
  PackageWriting() {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    package_ = createPackage(path_, 4096, 8);
  }
  ~PackageWriting() override {
    // Closed before the folder goes, since closing may still write.
    package_.reset();
    std::filesystem::remove_all(folder_);
  }

  bool add(const std::string& name, const std::string& body, uint32_t flags = FLAG_COMPRESSED) {
    return package_->addFile(name, source(body), static_cast<uint32_t>(body.size()), flags, &packSize_,
                             &flags_, 0);
  }
  // Uses the same file again and again, so the path holds this body just until the next call.
  std::string source(const std::string& body) {
    std::ofstream(folder_ / "source", std::ios::binary) << body;
    return folder_ / "source";
  }
  void reopen(uint32_t flags = 0) {
    // The old package has to be closed first: closing writes its tables, and the new one reads
    // them.
    package_.reset();
    package_ = openPackage(path_, flags);
    ASSERT_TRUE(package_);
  }
  std::string fileBytes() const {
    std::ifstream file(path_, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  // Must stay ahead of path_, which is built from it. The process id keeps runs apart that happen
  // at the same time.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("package_writing_" + std::to_string(getpid()));
  const std::string path_ = folder_ / "test.zpk";
  std::shared_ptr<IPackage> package_;
  uint32_t packSize_ = 0;
  uint32_t flags_ = 0;
};

TEST_F(PackageWriting, StoresEachFileInItsShortestForm) {
  struct Case {
    std::string body;
    uint32_t packSize;  // 0: less than the body
    uint32_t flags;
  };
  // Three chunks of noise take 10000 bytes and 3 * 4 bytes of positions, 10012. One chunk needs no
  // positions, so 4000 bytes of noise are stored plain and lose the flag. The last body mixes
  // chunks that shrink with chunks that do not.
  const Case cases[] = {
      {"", 0, 0},
      {text(4000), 0, FLAG_COMPRESSED},
      {noise(4000), 4000, 0},                  // one chunk that does not shrink
      {noise(10000), 10012, FLAG_COMPRESSED},  // three, behind their positions
      {text(20000) + noise(5000), 0, FLAG_COMPRESSED},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    const auto& [body, packSize, flags] = cases[i];
    ASSERT_TRUE(add(std::to_string(i), body));
    EXPECT_EQ(flags_, flags) << i;
    EXPECT_TRUE(packSize ? packSize_ == packSize : packSize_ < body.size() || body.empty())
        << i << ": " << packSize_;
    ASSERT_TRUE(add("plain" + std::to_string(i), body, 0));
  }
  for (const uint32_t openFlags : {uint32_t{0}, uint32_t{OPEN_READ_ONLY}}) {
    for (size_t i = 0; i < std::size(cases); ++i) {
      EXPECT_EQ(contents(*package_, std::to_string(i)), cases[i].body) << i;
      EXPECT_EQ(contents(*package_, "plain" + std::to_string(i)), cases[i].body) << i;
    }
    reopen(openFlags);
  }
}

TEST_F(PackageWriting, ReplacesRemovesAndUsesTheGap) {
  ASSERT_TRUE(add("a", noise(9000, 1)) && add("b", noise(5000, 2)) && add("c", noise(7000, 3)));
  reopen();
  // B replaces b, since names ignore case. The old entry still counts until the package is opened
  // again: 4 entries, then 3.
  ASSERT_TRUE(add("B", noise(6000, 4)));
  EXPECT_EQ(package_->getFileCount(), 4u);
  EXPECT_EQ(contents(*package_, "b"), noise(6000, 4));
  reopen();
  EXPECT_EQ(package_->getFileCount(), 3u);

  EXPECT_TRUE(package_->removeFile("a"));
  EXPECT_FALSE(package_->removeFile("a"));
  reopen();
  const size_t size = fileBytes().size();
  // With its positions a took 9000 + 12 bytes, so the 8900 + 12 of d fit into its gap.
  ASSERT_TRUE(add("d", noise(8900, 5)));
  reopen();
  EXPECT_LT(fileBytes().size(), size + 500) << "only the tables were added";
  EXPECT_EQ(contents(*package_, "d"), noise(8900, 5));
  EXPECT_EQ(contents(*package_, "b"), noise(6000, 4));
  EXPECT_EQ(contents(*package_, "c"), noise(7000, 3));
}

TEST_F(PackageWriting, RoomForAFileCountsItsChunkPositions) {
  // a leaves a gap of 9000 + 12 = 9012 bytes. The 9005 bytes of c alone would fit, but with
  // positions they are 9017 and would run into b.
  ASSERT_TRUE(add("a", noise(9000, 1)) && add("b", noise(100, 2)) && package_->removeFile("a"));
  reopen();
  ASSERT_TRUE(add("c", noise(9005, 3))) << "fits before b, but not with its positions";
  EXPECT_EQ(contents(*package_, "b"), noise(100, 2));
  EXPECT_EQ(contents(*package_, "c"), noise(9005, 3));
}

// Many changes in a row, checked against a plain map.
TEST_F(PackageWriting, KeepsEveryFileThroughManyChanges) {
  std::map<std::string, std::string> expected;
  uint32_t random = 3;
  for (int i = 0; i < 400; ++i) {
    random = random * 1664525 + 1013904223;
    const std::string name = std::to_string((random >> 4) % 40);
    const size_t length = (random >> 10) % 13000;
    // The top 4 bits choose: of 16 values one reopens, one flushes, one defragments, two remove
    // and eleven add. The rest of the choices come from lower bits.
    switch (random >> 28) {
      case 0:
        reopen();
        break;
      case 1:
        package_->flush();
        EXPECT_FALSE(package_->isDirty());
        break;
      case 2:
        // defragment refuses a package whose changes are not flushed.
        package_->flush();
        EXPECT_TRUE(package_->defragment(nullptr, nullptr));
        break;
      case 3:
      case 4:
        EXPECT_EQ(package_->removeFile(name), expected.erase(name) == 1);
        break;
      default:
        expected[name] = random & 1 << 27 ? noise(length, random) : text(length, random);
        ASSERT_TRUE(add(name, expected[name], random & FLAG_COMPRESSED));
    }
    if (i % 20 > 0) continue;
    for (const auto& [file, body] : expected) ASSERT_EQ(contents(*package_, file), body) << file << " " << i;
  }
}

// Readers take the tables and the data in any order, so a package may come from elsewhere like this.
TEST_F(PackageWriting, AddsToAPackageThatLiesInAnotherOrder) {
  RawPackage raw{
      {RawFile::plain("b", noise(100, 2)), RawFile::plain("a", noise(100, 1)), RawFile::plain("c", "")}};
  raw.files[2].entry.packSize = raw.files[2].entry.fileSize = 500;
  // The bytes of c lie behind the tables, past the end of what bytes() builds.
  raw.files[2].entry.dataOffset = raw.bytes().size();
  // The entries lie in reverse, a at 128 right behind the header and b at 228, and swap_ranges
  // below moves their 100 bytes to match. A writer that took the last entry or the tables for the
  // end of the data would overwrite something.
  raw.files[0].entry.dataOffset = 228;
  raw.files[1].entry.dataOffset = 128;
  std::string bytes = raw.bytes() + noise(500, 3);
  std::swap_ranges(bytes.begin() + 128, bytes.begin() + 228, bytes.begin() + 228);
  // Closed before the path is overwritten, or closing could write into the new bytes.
  package_.reset();
  std::ofstream(path_, std::ios::binary) << bytes;
  reopen();
  for (const char* name : {"d", "e"}) ASSERT_TRUE(add(name, noise(90, 4)));
  reopen();
  for (const char* name : {"d", "e"}) EXPECT_EQ(contents(*package_, name), noise(90, 4));
  EXPECT_EQ(contents(*package_, "a"), noise(100, 1));
  EXPECT_EQ(contents(*package_, "b"), noise(100, 2));
  EXPECT_EQ(contents(*package_, "c"), noise(500, 3));
}

TEST_F(PackageWriting, AFailedAddLeavesTheOldFile) {
  ASSERT_TRUE(add("a", "old"));
  ASSERT_TRUE(add("b", "next"));
  EXPECT_FALSE(package_->addFile("a", folder_ / "missing", 5, 0, nullptr, nullptr, 0));
  for (const uint32_t flags : {uint32_t{0}, uint32_t{FLAG_COMPRESSED}}) {
    // The source has 5 bytes, not the 5000 announced. The old file may be given up only once the
    // new data is complete.
    EXPECT_FALSE(package_->addFile("a", source("short"), 5000, flags, nullptr, nullptr, 0));
    EXPECT_EQ(contents(*package_, "a"), "old");
  }
  EXPECT_FALSE(add("two\nlines", "x")) << "would shift all names behind it";
  EXPECT_FALSE(add(std::string(1024, 'n'), "x"));

  // No room: the file may not grow any more.
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  rlimit unlimited;
  getrlimit(RLIMIT_FSIZE, &unlimited);
  const std::string body = source(noise(200000));
  // Only the soft limit drops, so it can be raised again. With SIGXFSZ ignored, a write beyond
  // 20000 bytes returns an error instead of ending the process. The source had to be written
  // before, as it is larger than the limit.
  const rlimit small{20000, unlimited.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  const bool added = package_->addFile("a", body, 200000, 0, nullptr, nullptr, 0);
  IWriteFile* file = package_->createFile("new", 200000, 200000, 0, 0, 0);
  const uint32_t written = file ? file->write(noise(200000).data(), 200000) : 0;
  package_->closeFile(file);
  package_->flush();
  const bool stillDirty = package_->isDirty();
  setrlimit(RLIMIT_FSIZE, &unlimited);
  std::signal(SIGXFSZ, before);
  EXPECT_FALSE(added);
  EXPECT_EQ(written, 0u);
  EXPECT_TRUE(stillDirty) << "the tables had no room behind the new file";

  EXPECT_TRUE(package_->removeFile("new"));
  reopen();
  EXPECT_EQ(contents(*package_, "a"), "old");
  EXPECT_EQ(contents(*package_, "b"), "next");
}

TEST_F(PackageWriting, AnInterruptedFlushLeavesThePackageAsItWas) {
  ASSERT_TRUE(add("a", noise(3000, 1)) && add("b", noise(3000, 2)));
  reopen();
  // The header before the changes. Joined with the later bytes, it gives the file that a stop just
  // before writing the new header would leave. It still works only if flush overwrites neither the
  // old tables nor the data of a.
  const std::string header = fileBytes().substr(0, 128);
  ASSERT_TRUE(add("c", noise(3000, 3)) && package_->removeFile("a"));
  package_->flush();
  const auto old = openBytes(header + fileBytes().substr(128));
  ASSERT_TRUE(old);
  EXPECT_EQ(contents(*old, "a"), noise(3000, 1));
  EXPECT_EQ(contents(*old, "b"), noise(3000, 2));
  EXPECT_FALSE(old->hasFile("c"));
}

TEST_F(PackageWriting, AnInterruptedCloseLeavesRemovedFilesWhole) {
  ASSERT_TRUE(add("a", noise(3000, 1)) && add("b", noise(3000, 2)));
  reopen();
  const std::string header = fileBytes().substr(0, 128);
  // b was added last, yet closing must not cut off or overwrite its bytes, since the old header
  // still leads to them.
  ASSERT_TRUE(package_->removeFile("b"));
  package_.reset();
  const auto old = openBytes(header + fileBytes().substr(128));
  ASSERT_TRUE(old);
  EXPECT_EQ(contents(*old, "b"), noise(3000, 2));
}

TEST_F(PackageWriting, DefragmentClosesGapsOrChangesNothing) {
  ASSERT_TRUE(add("a", noise(50000, 1)) && add("b", noise(3000, 2)) && add("c", noise(4000, 3)));
  EXPECT_FALSE(package_->defragment(nullptr, nullptr)) << "not flushed yet";
  package_->removeFile("a");
  reopen();
  const std::string before = fileBytes();
  // Returning false at c stops the work when b has already been passed. The package must then be
  // unchanged and the file with the added underscore gone.
  const auto stopAtSecond = [](const std::string& name, uint32_t, void* parameter) {
    *static_cast<std::string*>(parameter) += name;
    return name != "c";
  };
  std::string asked;
  EXPECT_FALSE(package_->defragment(stopAtSecond, &asked));
  EXPECT_EQ(asked, "bc");
  EXPECT_EQ(fileBytes(), before);
  EXPECT_FALSE(std::filesystem::exists(path_ + "_"));

  EXPECT_TRUE(package_->defragment(nullptr, nullptr));
  // 3000 + 4000 bytes of data and 128 of header leave less than 172 for the tables.
  EXPECT_LT(fileBytes().size(), 7300u);
  EXPECT_EQ(contents(*package_, "b"), noise(3000, 2));
  ASSERT_TRUE(add("d", noise(100, 4)));
  reopen();
  EXPECT_EQ(contents(*package_, "c"), noise(4000, 3));
  EXPECT_EQ(contents(*package_, "d"), noise(100, 4));
  EXPECT_FALSE(openBytes(before, 0)->defragment(nullptr, nullptr)) << "a stream has no name to give";
}

TEST_F(PackageWriting, AFileCanBeReadWhileItIsWritten) {
  const std::string body = text(10000);
  const RawFile stored = RawFile::compressed("a", body, 4096);
  const auto packSize = static_cast<uint32_t>(stored.stored.size());
  IWriteFile* writer = package_->createFile("a", 10000, packSize, 0, FLAG_COMPRESSED, 77);
  ASSERT_TRUE(writer);
  EXPECT_EQ(package_->openFile("a"), nullptr) << "no positions yet";
  // Holds back 100 bytes, so the third chunk is not whole and just two chunks, 8192 bytes, can be
  // read.
  ASSERT_EQ(writer->write(stored.stored.data(), packSize - 100), packSize - 100);
  IReadFile* reader = package_->openFile("a");
  ASSERT_TRUE(reader);
  std::string buffer(5000, '\0');
  EXPECT_EQ(reader->getAvailableSize(), 8192u);
  EXPECT_EQ(reader->read(buffer.data(), 5000), 5000u);
  EXPECT_EQ(buffer, body.substr(0, 5000));
  // The next 5000 bytes reach into the missing chunk. The read gives nothing rather than a part,
  // and the position stays at 5000 for the later try.
  EXPECT_EQ(reader->read(buffer.data(), 5000), 0u) << "the last chunk is not there";
  // 1000 bytes are offered, but the file takes no more than the 100 left of its packSize.
  EXPECT_EQ(writer->write(stored.stored.data() + packSize - 100, 1000), 100u);
  EXPECT_EQ(reader->getAvailableSize(), 10000u);
  EXPECT_EQ(reader->read(buffer.data(), 5000), 5000u);
  EXPECT_EQ(buffer, body.substr(5000));
  package_->closeFile(reader);

  // Back at the start there is room to write, so the 0 below comes from the replacement and not
  // from a full file.
  writer->seek(0);
  ASSERT_TRUE(add("a", "another"));
  EXPECT_EQ(writer->write("x", 1), 0u) << "replaced";
  EXPECT_EQ(writer->getSize(), 0u);
  package_->closeFile(writer);
  EXPECT_EQ(contents(*package_, "a"), "another");
}

TEST_F(PackageWriting, KeepsTheApplicationsBytes) {
  ASSERT_TRUE(add("a", "1"));
  reopen();
  // The package was created with 8 user bytes for each file, so 8 fit and 9 are refused.
  EXPECT_TRUE(package_->writeUserData("a", "12345678", 8));
  EXPECT_FALSE(package_->writeUserData("a", "123456789", 9));
  EXPECT_FALSE(package_->writeUserData("b", "1", 1));
  reopen(OPEN_READ_ONLY);
  char bytes[9] = "";
  EXPECT_TRUE(package_->readUserData("a", bytes, 8));
  EXPECT_STREQ(bytes, "12345678");

  // The package is now open for reading alone: what would change it must fail and must not mark it
  // dirty.
  EXPECT_FALSE(package_->addFile("b", source("x"), 1, 0, nullptr, nullptr, 0));
  EXPECT_FALSE(package_->removeFile("a"));
  EXPECT_EQ(package_->createFile("b", 1, 1, 0, 0, 0), nullptr);
  EXPECT_EQ(package_->openFileToWrite("a"), nullptr);
  EXPECT_FALSE(package_->isDirty());
}

TEST_F(PackageWriting, CreatesAndOpensOnlyWhatItCanUse) {
  EXPECT_FALSE(createPackage(folder_ / "small.zpk", 4095, 0));
  EXPECT_FALSE(createPackage(folder_ / "missing" / "a.zpk", 4096, 0));
  EXPECT_FALSE(openPackage(path_, OPEN_SKIP_NAMES));
  EXPECT_FALSE(openPackage(folder_ / "missing.zpk", OPEN_READ_ONLY));
  EXPECT_TRUE(add("none", "")) << "an empty package opens for update";
}

}  // namespace
}  // namespace zp
