/*
 * Tests the file layer on a temporary device: finding names along search paths and resolutions,
 * reading from packages, assets and the disk, and changing files and folders. Names starting with
 * "assets/" or "/" are taken as they are, others are looked up, and found ones are remembered.
 * FileUtils is a shared instance, so each test builds a DeviceFolders first, which resets paths
 * and packages. Where failure is reported in the log, LogLines checks the text.
 */
#include "source/pelora/core/file_utils.h"

#include <gmock/gmock.h>

#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/zp/package/raw_package.h"

namespace pelora {
namespace {

using Names = std::vector<std::string>;
using testing::UnorderedElementsAre;

class Files : public testing::Test {
 protected:
  // Comes first, because data_ is copied from it and files_ is to be used with its folders.
  const DeviceFolders device_;
  const std::string data_ = device_.data;
  FileUtils& files_ = *FileUtils::getInstance();
};

TEST_F(Files, FindsNamesInEachPlaceInOrder) {
  // Each asset holds its own name.
  for (const char* name : {"a.png", "hd/a.png", "res/ui/a.png", "res/ui/hd/a.png"}) device_.asset(name, name);
  DeviceFolders::put(data_ + "x/only.png", "x");
  EXPECT_EQ(files_.fullPathForFilename("a.png"), "assets/a.png");
  // Without search paths just the top of the assets is searched, and res/ is not tried.
  EXPECT_EQ(files_.fullPathForFilename("ui/a.png"), "");

  files_.setSearchPaths({data_ + "x", "res"});
  // Paths get a slash at the end, relative ones also "assets/" in front, and the top of the assets
  // is added as the last place.
  EXPECT_EQ(files_.getSearchPaths(), (Names{data_ + "x/", "assets/res/", "assets/"}));
  files_.setSearchResolutionsOrder({"hd"});
  // The empty entry is added at the end, so a file without a resolution folder is still found.
  EXPECT_EQ(files_.getSearchResolutionsOrder(), (Names{"hd/", ""}));
  // The resolution goes between folder and file name: "ui/a.png" is tried as "ui/hd/a.png" below
  // each path. "b/.." is folded first, so no folder b has to exist.
  const std::pair<const char*, std::string> cases[] = {
      {"a.png", "assets/hd/a.png"},
      {"ui/a.png", "assets/res/ui/hd/a.png"},
      {"ui/b/../a.png", "assets/res/ui/hd/a.png"},
      {"only.png", data_ + "x/only.png"},
      {"assets/a.png", "assets/a.png"},
      {"assets/none.png", "assets/none.png"},  // absolute names are not looked for
      {"/none.png", "/none.png"},
      {"none.png", ""},
      {"", ""},
  };
  for (const auto& [name, path] : cases) EXPECT_EQ(files_.fullPathForFilename(name), path) << name;

  // An empty entry that is given keeps its place and is not added twice. Setting the order also
  // forgets found names, or a.png would still come from hd/.
  files_.setSearchResolutionsOrder({"", "hd"});
  EXPECT_EQ(files_.getSearchResolutionsOrder(), (Names{"", "hd/"}));
  EXPECT_EQ(files_.fullPathForFilename("a.png"), "assets/a.png") << "not from before";
  // true puts the entry in front. Unlike the setters, adding does not forget found names, so the
  // new places count for a.png after the purge.
  files_.addSearchResolutionsOrder("hd", true);
  files_.addSearchPath("res/ui", true);
  EXPECT_EQ(files_.getSearchPaths().front(), "assets/res/ui/");
  EXPECT_EQ(files_.fullPathForFilename("a.png"), "assets/a.png") << "found names stay";
  files_.purgeCachedEntries();
  EXPECT_EQ(files_.fullPathForFilename("a.png"), "assets/res/ui/hd/a.png");

  device_.asset("late.png", "arrives later");
  EXPECT_EQ(files_.fullPathForFilename("late.png"), "assets/late.png") << "missing is not remembered";
}

TEST_F(Files, ReadsPackedFilesBeforeLooseOnes) {
  device_.asset("a", "loose");
  device_.asset("b", "loose");
  device_.asset("empty", "loose");
  device_.asset(
      "p.zpk",
      zp::RawPackage{{zp::RawFile::plain("a", "packed bytes"), zp::RawFile::plain("empty", "")}}.bytes());
  ASSERT_EQ(zp::FileUtils::getInstance()->addPackage("p.zpk"), 0);

  EXPECT_EQ(files_.getStringFromFile("a"), "packed bytes");
  EXPECT_EQ(files_.getStringFromPackage("b"), "");
  EXPECT_EQ(files_.getStringFromFile("b"), "loose");
  // An empty packed file does not hide the loose one.
  EXPECT_EQ(files_.getStringFromFile("empty"), "loose");
  EXPECT_EQ(files_.getStringFromDisk("a"), "loose");
  EXPECT_EQ(files_.getFileSizeFromFile("a"), 12);
  // A packed file has no place on the disk, so its name comes back unchanged.
  EXPECT_EQ(files_.fullPathForFilename("a"), "a");
  // Differs in case from the packed name and is found all the same.
  EXPECT_TRUE(files_.isFileExist("A"));

  std::string buffer(20, '#');
  const auto read = [&](const char* name, size_t capacity) {
    // The capacity is a copy, so the callee gets a pointer it may write through without harm to
    // the caller.
    return files_.getDataFromFile(name, buffer.data(), &capacity);
  };
  // The packed file needs 12 bytes. With 11 the result is 0 and the buffer is untouched, although
  // the loose file of 5 would fit.
  EXPECT_EQ(read("a", 11), 0u) << "neither cut nor the loose one";
  EXPECT_EQ(read("b", 4), 0u);
  EXPECT_EQ(buffer, std::string(20, '#'));
  EXPECT_EQ(read("a", 12), 12u);
  EXPECT_EQ(read("b", 5), 5u);
  // "packed bytes" was read first, then "loose" over its first five characters, which leaves the
  // "d".
  EXPECT_EQ(buffer.substr(0, 12), "loosed bytes");
}

TEST_F(Files, MissingFilesHaveNoSizeAndNoBytes) {
  DeviceFolders::put(data_ + "empty", "");
  for (const std::string& name : {std::string("none"), std::string("assets/none"), std::string("/none"),
                                  std::string(), data_ + "none", data_ + "empty"}) {
    // Allows both -1 for a missing file and 0 for an empty one.
    EXPECT_LT(files_.getFileSizeFromFile(name), 1) << name;
    EXPECT_EQ(files_.getStringFromFile(name), "") << name;
  }
  EXPECT_EQ(files_.getFileSize("/none"), -1);
  EXPECT_FALSE(files_.isFileExist("/none"));
  EXPECT_FALSE(files_.isFileExist("assets/none"));
  EXPECT_TRUE(files_.isFileExist(data_ + "empty"));
}

TEST_F(Files, WritesOrSaysThatItDidNot) {
  EXPECT_TRUE(files_.writeDataToFile(std::string("a\0b", 3), data_ + "a"));
  EXPECT_EQ(files_.getStringFromFile(data_ + "a"), std::string("a\0b", 3));
  // The string form stops at the first zero byte, while the data form above writes all three.
  EXPECT_TRUE(files_.writeStringToFile(std::string("a\0b", 3), data_ + "a"));
  EXPECT_EQ(files_.getStringFromFile(data_ + "a"), "a");
  // Missing parent folders are not created.
  EXPECT_FALSE(files_.writeDataToFile("a", data_ + "none/a"));
  EXPECT_FALSE(files_.writeDataToFile("a", "/dev/full")) << "seen only when the file is closed";

  const LogLines log;
  // Writing nothing succeeds but logs one assertion.
  EXPECT_TRUE(files_.writeDataToFile("", data_ + "a"));
  ASSERT_EQ(log.all().size(), 1u);
  EXPECT_EQ(log.all()[0].tag, "pelora assert");
  EXPECT_EQ(log.all()[0].level, engine::LogLevel::error);
  EXPECT_THAT(log.all()[0].text,
              testing::MatchesRegex("file:source/pelora/core/FileUtils function:writeDataToFile "
                                    "line:[0-9]+, Invalid parameters."));
}

TEST_F(Files, MakesAndRemovesFolders) {
  EXPECT_TRUE(files_.createDirectory(data_ + "a/b/c"));
  // A folder that is already there counts as success, but a file in its place does not.
  EXPECT_TRUE(files_.createDirectory(data_ + "a/b/c/"));
  EXPECT_TRUE(files_.isDirectoryExist(data_ + "a/b/c"));
  DeviceFolders::put(data_ + "file", "1");
  EXPECT_FALSE(files_.createDirectory(data_ + "file"));
  EXPECT_FALSE(files_.createDirectory(data_ + "file/a"));

  DeviceFolders::put(data_ + "kept/file", "1");
  std::filesystem::create_directory_symlink(data_ + "kept", data_ + "a/link");
  DeviceFolders::put(data_ + "a/b/file", "1");
  const LogLines log;
  // The slash at the end is required; without it nothing is removed.
  EXPECT_FALSE(files_.removeDirectory(data_ + "a"));
  EXPECT_TRUE(log.has("Fail to remove directory, path must terminate with '/': " + data_ + "a"));
  EXPECT_TRUE(files_.removeDirectory(data_ + "a/"));
  EXPECT_FALSE(std::filesystem::exists(data_ + "a"));
  EXPECT_TRUE(std::filesystem::exists(data_ + "kept/file")) << "links are not followed";
  std::filesystem::create_directory_symlink(data_ + "kept", data_ + "link");
  // Here the named folder is itself a link: the link goes and its target keeps its files.
  EXPECT_TRUE(files_.removeDirectory(data_ + "link/"));
  EXPECT_TRUE(std::filesystem::exists(data_ + "kept/file"));
  EXPECT_FALSE(files_.removeDirectory("/proc/self/attr/")) << "nobody can remove these";
}

TEST_F(Files, RenamesAndRemoves) {
  DeviceFolders::put(data_ + "a.txt", "1");
  // This form puts the folder in front of both names.
  EXPECT_TRUE(files_.renameFile(data_, "a.txt", "b.txt"));
  EXPECT_EQ(DeviceFolders::get(data_ + "b.txt"), "1");
  const LogLines log;
  EXPECT_FALSE(files_.renameFile("/none/a", "/none/b"));
  EXPECT_TRUE(log.has("Fail to rename file /none/a to /none/b !Error code is -1"));
  EXPECT_FALSE(files_.renameFile("", ""));
  // One line from the rename before and three from this one.
  EXPECT_EQ(log.all().size(), 4u) << "one line for each empty path, one for the failure";
  EXPECT_TRUE(files_.removeFile(data_ + "b.txt"));
  EXPECT_FALSE(files_.removeFile(data_ + "b.txt"));
}

TEST_F(Files, ListsFolders) {
  DeviceFolders::put(data_ + "l/b/c", "1");
  DeviceFolders::put(data_ + "l/a", "1");
  const std::string folder = data_ + "l";
  for (const std::string& spelling : {folder, folder + "/", folder + "//"}) {
    // Folders on the disk give full paths with a slash after each folder, and "." and ".." are
    // among them, so a caller that descends has to skip those two.
    EXPECT_THAT(files_.listFiles(spelling),
                UnorderedElementsAre(folder + "/./", folder + "/../", folder + "/a", folder + "/b/"));
  }
  EXPECT_THAT(files_.listFiles(data_ + "none"), testing::IsEmpty());

  device_.asset("ui/a.png", "1");
  device_.asset("ui/b.png", "1");
  device_.asset("top", "1");
  // Assets give bare file names instead, and the folder ui does not appear in the list of the top.
  EXPECT_THAT(files_.listFiles("ui"), UnorderedElementsAre("a.png", "b.png"));
  EXPECT_THAT(files_.listFiles("assets/"), UnorderedElementsAre("top"));
  EXPECT_THAT(files_.listFiles("none"), testing::IsEmpty());
  EXPECT_TRUE(files_.isDirectoryExist("ui"));
  EXPECT_FALSE(files_.isDirectoryExist("none"));
}

TEST_F(Files, TakesNamesApart) {
  // ".." takes away the folder before it: "a/b/../../c" loses b, then a. With no folder left it
  // stays, as in "../b", and dots inside a name such as "a..b" mean nothing.
  const std::pair<const char*, const char*> shorter[] = {
      {"a/b/../c.png", "a/c.png"}, {"../x/y.png", "../x/y.png"}, {"a/b/../../c", "c"},
      {"a/../../b", "../b"},       {"a/b/..", "a/b/.."},         {"a/../b/..", ""},
      {"a..b/c", "a..b/c"},
  };
  for (const auto& [name, expected] : shorter) EXPECT_EQ(files_.getNewFilename(name), expected) << name;
  // Takes the folder of the second name and puts the first into it.
  EXPECT_EQ(files_.fullPathFromRelativeFile("b.png", "ui/a.plist"), "ui/b.png");
  EXPECT_EQ(files_.fullPathFromRelativeFile("b.png", "a.plist"), "b.png");
  EXPECT_EQ(files_.getFileExtension("a/B.Tar.PNG"), ".png");
  // Everything from the last dot on, in lower case, even if a slash follows.
  EXPECT_EQ(files_.getFileExtension("a.b/c"), ".b/c");
  EXPECT_EQ(files_.getFileExtension("a"), "");
}

TEST_F(Files, AskTheDeviceForFoldersUntilItTells) {
  // data_ already ends with a slash and another one is added, so paths from here contain "//".
  EXPECT_EQ(files_.getWritablePath(), data_ + "/");
  EXPECT_EQ(files_.getExternalPath(), data_ + "/") << "no external one";
  // An empty answer is not kept, so the next call asks again.
  FileUtilsAndroid::useFolders({{"", "", ""}});
  EXPECT_EQ(files_.getWritablePath(), "");
  EXPECT_EQ(files_.getExternalPath(), "");
  FileUtilsAndroid::useFolders({{"/w/", "/e/", ""}});
  const LogLines log;
  // Asked twice but logged once: a path that is not empty is remembered.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(files_.getWritablePath(), "/w//");
  EXPECT_EQ(files_.getExternalPath(), "/e//");
  ASSERT_EQ(log.all().size(), 1u);
  EXPECT_EQ(log.all()[0].text, "getWritablePath s_WritablePath = /w//\n");
}

}  // namespace
}  // namespace pelora
