/*
 * Tests the packing program from outside: a test puts files into a temporary folder, runs the
 * program through the shell and compares the bytes it wrote or opens them with the package reader.
 * Failure shows as an empty text, which no good package can be.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "tests/source/zp/package/raw_package.h"

namespace {

class Zpk : public testing::Test {
 protected:
  ~Zpk() override { std::filesystem::remove_all(folder_); }

  void put(const std::string& name, const std::string& bytes) {
    const auto path = folder_ / "assets" / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << bytes;
  }
  // Packs the folder; "" when the program failed.
  std::string pack(const std::string& package, const std::string& options = "") {
    // The paths are quoted because they may hold spaces; the options are not, so that the shell
    // splits them into words.
    const std::string command = std::string(ZPK_PROGRAM) + " '" + (folder_ / package).string() + "' '" +
                                (folder_ / "assets").string() + "' " + options + " 2>/dev/null";
    if (std::system(command.c_str()) != 0) return "";
    std::ifstream file(folder_ / package, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  // The process number keeps test programs that run side by side apart; the destructor clears the
  // folder for the next test.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("zpk_" + std::to_string(getpid()));
};

TEST_F(Zpk, PacksTheSameFilesToTheSameBytes) {
  const std::string big = zp::text(30000);
  for (const char* name : {"b", "ui/a b.png", "ui/é"}) put(name, name);
  put("big", big);
  const std::string packed = pack("one.zpk");
  ASSERT_FALSE(packed.empty());
  // The same files are made anew in another order, so the disk may list them differently.
  std::filesystem::rename(folder_ / "assets", folder_ / "elsewhere");
  for (const char* name : {"ui/é", "ui/a b.png", "b"}) put(name, name);
  put("big", big);
  EXPECT_EQ(pack("two.zpk"), packed) << "whatever the order in which the disk lists them";

  const std::string chunked = pack("chunked.zpk", "--chunk 4096");
  const std::string plain = pack("plain.zpk", "--plain");
  // Stored without compression, the text must appear in the package as it is.
  EXPECT_NE(plain.find(big), std::string::npos);
  for (const std::string& bytes : {packed, chunked, plain}) {
    const auto package = zp::openBytes(bytes);
    ASSERT_TRUE(package);
    EXPECT_EQ(package->getFileCount(), 4u);
    EXPECT_EQ(zp::contents(*package, "ui/a b.png"), "ui/a b.png");
    EXPECT_EQ(zp::contents(*package, "big"), big);
  }
}

TEST_F(Zpk, LeavesOutOneFolder) {
  for (const char* name : {"art/a.svg", "art/ui/b.svg", "artist", "ui/art/c"}) put(name, name);
  const auto package = zp::openBytes(pack("a.zpk", "--except art"));
  ASSERT_TRUE(package);
  // Both files under "art" are gone; "artist" merely begins alike, and "ui/art" is a different
  // folder.
  EXPECT_EQ(package->getFileCount(), 2u);
  EXPECT_TRUE(package->hasFile("artist"));
  EXPECT_TRUE(package->hasFile("ui/art/c"));
}

TEST_F(Zpk, KeepsTheOldPackageWhenItFails) {
  put("a", "1");
  const std::string packed = pack("a.zpk");
  put("A", "2");  // the same name for every reader
  EXPECT_EQ(pack("a.zpk"), "");
  // This is refused while the options are read, as 5 is below the smallest chunk; the call before
  // fails in the middle of packing.
  EXPECT_EQ(pack("a.zpk", "--chunk 5"), "");
  EXPECT_FALSE(std::filesystem::exists(folder_ / "a.zpk.new"));
  std::filesystem::remove(folder_ / "assets/A");
  EXPECT_EQ(pack("a.zpk"), packed);
}

}  // namespace
