/*
 * Mounts packages made by hand as assets of a pretended device and reads their files back, first
 * through FileUtils and at the end through the engine's file layer, which prefers packed files to
 * loose ones. A lookup goes through the packages in order until one has a file that is not empty.
 * Damaged packages, extraction to descriptors and mounting during reads are covered too.
 */
#include "source/zp/file_utils.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "source/pelora/core/engine_files.h"
#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/zp/package/raw_package.h"

namespace zp {
namespace {

class Packages : public testing::Test {
 protected:
  // Returns addPackage's code: 0 when the launch may go on, -1 when the package can't be opened or
  // copied, -2 when it is already mounted.
  int mount(const std::string& name, std::vector<RawFile> files) {
    device_.asset(name, RawPackage{std::move(files)}.bytes());
    return packages_.addPackage(name);
  }

  // Declared ahead of packages_, so that the folders are in place before getInstance() is called.
  const DeviceFolders device_;
  FileUtils& packages_ = *FileUtils::getInstance();
};

TEST_F(Packages, AreSearchedInTheirOrder) {
  const std::string big = text(9000);
  EXPECT_EQ(mount("one.zpk", {RawFile::plain("both", "1"), RawFile::plain("empty", "")}), 0);
  EXPECT_EQ(mount("more/two.zpk", {RawFile::plain("both", "22"), RawFile::plain("empty", "not here"),
                                   RawFile::compressed("big", big, 4096)}),
            0);
  EXPECT_EQ(packages_.addPackage("one.zpk"), -2);
  EXPECT_EQ(packages_.getZpkPaths(), (std::vector<std::string>{"one.zpk", "more/two.zpk"}));

  EXPECT_EQ(packages_.getFileData("BOTH"), "1");
  EXPECT_EQ(packages_.getFileData("empty"), "not here") << "an empty file is none";
  // The list sets the order of search and mounts nothing: the unknown name is passed over, and
  // two.zpk is now asked before one.zpk.
  packages_.setZpkPaths({"missing.zpk", "more/two.zpk"});
  EXPECT_EQ(packages_.getFileData("both"), "22");
  EXPECT_EQ(packages_.getFileSize("both"), 2u);
  packages_.setZpkPaths({});
  EXPECT_EQ(packages_.getFileData("big"), big) << "mounted is mounted";

  EXPECT_TRUE(packages_.hasFileInPackage("one.zpk", "both"));
  EXPECT_FALSE(packages_.hasFileInPackage("one.zpk", "big"));
  EXPECT_FALSE(packages_.hasFileInPackage("missing.zpk", "both"));
  EXPECT_EQ(packages_.getFileDataInPackage("more/two.zpk", "both"), "22");
  EXPECT_EQ(packages_.getFileDataInPackage("missing.zpk", "both"), "");

  std::string buffer(9000, '#');
  // With one byte too little room the result is 0 and the buffer stays as it was, instead of
  // holding part of the file.
  EXPECT_EQ(packages_.readFile("big", buffer.data(), 8999), 0u);
  EXPECT_EQ(buffer, std::string(9000, '#'));
  EXPECT_EQ(packages_.readFile("big", buffer.data(), 9000), 9000u);
  EXPECT_EQ(buffer, big);
  EXPECT_FALSE(packages_.hasFile("none"));
  EXPECT_EQ(packages_.getFileSize("none"), 0u);
}

TEST_F(Packages, MountingTellsWhatWentWrong) {
  const LogLines log;
  EXPECT_EQ(packages_.addPackage("missing.zpk"), -1);
  device_.asset("empty.zpk", "");
  EXPECT_EQ(packages_.addPackage("empty.zpk"), -1);
  // Bytes that are no package give 0, unlike a missing or empty file, but the name does not enter
  // the search list.
  device_.asset("other.zpk", text(5000));
  EXPECT_EQ(packages_.addPackage("other.zpk"), 0) << "the launch goes on without it";
  EXPECT_TRUE(log.has("damaged package, not mounted: other.zpk"));
  EXPECT_TRUE(packages_.getZpkPaths().empty());

  device_.asset("good.zpk", RawPackage{{RawFile::plain("a", "1")}}.bytes());
  pelora::FileUtilsAndroid::useFolders({{"", "", device_.folder / "assets/"}});
  EXPECT_EQ(packages_.addPackage("good.zpk"), -1) << "no place for the copy";
}

TEST_F(Packages, CopiesLeaveNothingBehindAndTouchNothing) {
  DeviceFolders::put(device_.data + "one.zpk", "a file of the same name");
  ASSERT_EQ(mount("one.zpk", {RawFile::plain("music/a.ogg", text(5000))}), 0);
  // The slash in the name becomes an underscore, so the copy needs no subfolder. A second request
  // returns the descriptor that is already open.
  const ExtractedFile copy = packages_.extractFile("music/a.ogg");
  ASSERT_GE(copy.fd, 0);
  EXPECT_EQ(copy.length, 5000);
  EXPECT_TRUE(copy.path.starts_with(device_.folder.string() + "/data//music_a.ogg.")) << copy.path;
  EXPECT_EQ(packages_.extractFile("music/a.ogg").fd, copy.fd);
  EXPECT_EQ(packages_.extractFile("missing").fd, -1);

  // The copies live on through open descriptors alone. The folder must show just the older file of
  // the package's name, still with its 23 bytes.
  size_t left = 0;
  for (const auto& entry : std::filesystem::directory_iterator(device_.folder / "data")) {
    ++left;
    EXPECT_EQ(entry.path().filename(), "one.zpk");
    EXPECT_EQ(entry.file_size(), 23u);
  }
  EXPECT_EQ(left, 1u);
}

// A made-up package must not make its readers ask for memory that it never fills.
TEST_F(Packages, GiveNoSizeThatTheyCannotFill) {
  std::vector<RawFile> files = {RawFile::plain("plain", "1"), RawFile::compressed("packed", text(100), 4096),
                                RawFile::compressed("both", text(100), 4096), RawFile::plain("cut", "123")};
  files[0].entry.packSize = 0xFFFFFFFF;
  files[1].entry.fileSize = 0xFFFFFFFF;
  files[2].entry.packSize = files[2].entry.fileSize = 0xFFFFFFFF;
  // A size of 3 is believable, so cut is left out of the size check below; its offset lies far
  // behind the end of the package, and reading has to find that out.
  files[3].entry.dataOffset = 1 << 20;
  ASSERT_EQ(mount("bad.zpk", files), 0);
  const LogLines log;
  for (const char* name : {"plain", "packed", "both"}) EXPECT_EQ(packages_.getFileSize(name), 0u) << name;
  for (const char* name : {"plain", "packed", "both", "cut"}) {
    EXPECT_EQ(packages_.getFileData(name), "") << name;
    EXPECT_TRUE(log.has(std::string("damaged in its package: ") + name));
  }
}

TEST_F(Packages, CanBeMountedWhileOthersRead) {
  ASSERT_EQ(mount("first.zpk", {RawFile::compressed("a", text(9000), 4096)}), 0);
  std::vector<std::thread> readers;
  std::atomic<int> wrong = 0;
  for (int i = 0; i < 3; ++i) {
    // Packages named 0 to 19 are mounted during these 200 rounds. They hold just b, so a must give
    // the same 9000 bytes throughout. The counter is atomic because three threads may raise it.
    readers.emplace_back([&] {
      for (int n = 0; n < 200; ++n) {
        if (packages_.getFileData("a") != text(9000) || packages_.extractFile("a").length != 9000) ++wrong;
      }
    });
  }
  for (int i = 0; i < 20; ++i) EXPECT_EQ(mount(std::to_string(i), {RawFile::plain("b", "1")}), 0);
  for (std::thread& reader : readers) reader.join();
  EXPECT_EQ(wrong, 0);
}

TEST_F(Packages, AreWhereTheEngineReadsFirst) {
  device_.asset("config/a.xml", "loose");
  device_.asset("config/b.xml", "only loose");
  device_.asset("empty", "");
  const auto files = pelora::engineFiles();
  EXPECT_EQ(files->read("config/a.xml"), "loose");
  device_.asset(
      "001_cn.zpk",
      RawPackage{{RawFile::plain("config/a.xml", "packed"), RawFile::plain("s.ogg", "sound")}}.bytes());
  EXPECT_EQ(files->mount("001_cn.zpk"), 0);
  // A packed file has its bare name as full path, a loose one the path below assets.
  EXPECT_EQ(files->read("config\\A.xml"), "packed");
  EXPECT_EQ(files->fullPath("config/a.xml"), "config/a.xml");
  EXPECT_EQ(files->size("config/a.xml"), 6);
  EXPECT_EQ(files->read("config/b.xml"), "only loose");
  EXPECT_EQ(files->fullPath("config/b.xml"), "assets/config/b.xml");

  const LogLines log;
  for (const char* missing : {"none", "", "/none", "config"}) {
    EXPECT_EQ(files->read(missing), std::nullopt) << missing;
    EXPECT_FALSE(files->exists(missing)) << missing;
    EXPECT_EQ(files->open(missing), std::nullopt) << missing;
  }
  // The message is built only when the check fails, so front() is never called on an empty log.
  EXPECT_TRUE(log.all().empty()) << log.all().front().text;
  EXPECT_EQ(files->read("empty"), std::nullopt);

  DeviceFolders::put(device_.data + "save", "saved");
  const std::pair<std::string, std::string> streams[] = {
      {"s.ogg", "sound"}, {"config/b.xml", "only loose"}, {files->writableFolder() + "save", "saved"}};
  // Both descriptors are open before either is read, so a shared position would leave the second
  // one without bytes. The buffer is longer than the three texts, which shows that the descriptor
  // of a packed file ends with that file and not with its package.
  for (const auto& [name, bytes] : streams) {
    const auto one = files->open(name);
    const auto two = files->open(name);
    ASSERT_TRUE(one && two) << name;
    for (const auto& part : {*one, *two}) {
      char buffer[20] = "";
      EXPECT_EQ(read(part.descriptor, buffer, sizeof buffer), part.length);
      EXPECT_EQ(buffer, bytes);
      close(part.descriptor);
    }
  }
}

}  // namespace
}  // namespace zp
