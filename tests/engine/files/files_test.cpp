/*
 * Checks file lookup, whole-file writing, property lists and the settings store on real folders
 * below the test temp folder. The fixture installs a file source that searches saves before
 * assets, and collects log lines in a string. Settings live in memory until save() writes them to
 * saves/settings.dat; tests call closeSettings() to drop the store, so that the next settings()
 * call reads the file again.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/files/property_list.h"

namespace engine {
namespace {

class FilesTest : public testing::Test {
 protected:
  FilesTest() {
    createFolder(root + "saves");
    createFolder(root + "assets/ui");
    setFileSource(looseFiles(root + "saves", {root + "assets"}));
    setLogSink([this](const LogLine& line) { logged += line.text + "\n"; });
  }
  // The sink goes first because it writes into logged, which dies with the fixture. Settings are
  // closed while their file source is still installed, and the folder goes last.
  ~FilesTest() override {
    setLogSink(nullptr);
    closeSettings();
    setFileSource(nullptr);
    removeFolder(root);
  }

  // The process id keeps test programs that run at the same time out of each other's folders. It
  // ends with a slash, so names are appended directly.
  const std::string root = testing::TempDir() + "files-" + std::to_string(::getpid()) + "/";
  std::string logged;
};

// Neither a miss nor a hit may be remembered: the same name first fails, then is found in assets,
// then in saves, which takes precedence.
TEST_F(FilesTest, NamesAreLookedUpAnewEachTime) {
  EXPECT_EQ(files().fullPath("ui/head.png"), "");
  EXPECT_FALSE(files().read("ui/head.png"));
  ASSERT_TRUE(writeFile(root + "assets/ui/head.png", "shipped"));
  EXPECT_EQ(files().read("ui/head.png"), "shipped");
  createFolder(root + "saves/ui");
  ASSERT_TRUE(writeFile(root + "saves/ui/head.png", "arrived"));
  EXPECT_EQ(files().read("ui/head.png"), "arrived");
  EXPECT_EQ(files().fullPath("ui/head.png"), root + "saves/ui/head.png");
  // Both texts are seven bytes long, so the size alone does not tell which copy was measured.
  EXPECT_EQ(files().size("ui/head.png"), 7);
  EXPECT_EQ(files().writableFolder(), root + "saves/");
  EXPECT_EQ(files().fullPath("/no/such"), "/no/such");  // absolute names stay as they are
  // With assets/ui/ itself as a search path the bare name finds the shipped file; the copy in
  // saves/ui does not come into play.
  files().setSearchPaths({root + "assets/ui/"});
  EXPECT_EQ(files().read("head.png"), "shipped");
}

TEST_F(FilesTest, MissingEmptyAndUnreadableAreNotReadAndNotLogged) {
  ASSERT_TRUE(writeFile(root + "assets/empty", ""));
  for (const char* name : {"missing", "empty", "ui", ""}) {
    SCOPED_TRACE(name);
    EXPECT_FALSE(files().read(name));
    EXPECT_FALSE(files().exists(name));
    // Accepts zero as well as a negative result, since the names include both an empty file and a
    // missing one.
    EXPECT_LT(files().size(name), 1);
    EXPECT_FALSE(files().open(name));
  }
  EXPECT_EQ(logged, "");
}

TEST_F(FilesTest, ReadersThatStreamGetADescriptor) {
  // The explicit length keeps the zero byte, at which the literal would otherwise end after "a".
  const std::string bytes = std::string("a\0b", 3) + std::string(100000, 'x');
  ASSERT_TRUE(writeFile(root + "assets/song", bytes));
  EXPECT_EQ(files().read("song"), bytes);
  const auto part = files().open("song");
  ASSERT_TRUE(part);
  EXPECT_EQ(part->length, static_cast<int64_t>(bytes.size()));
  char start[3];
  // The part starts at its own offset in the descriptor, which pread takes with the call. Closing
  // the descriptor is up to the caller.
  EXPECT_EQ(::pread(part->descriptor, start, 3, part->offset), 3);
  EXPECT_EQ(std::string(start, 3), bytes.substr(0, 3));
  ::close(part->descriptor);
}

TEST_F(FilesTest, WritingIsAllOrNothing) {
  ASSERT_TRUE(writeFile(root + "saves/a", "old"));
  // The parent folder is missing, and writeFile does not create it.
  EXPECT_FALSE(writeFile(root + "saves/none/a", "new"));
  createFolder(root + "saves/folder/inner");
  EXPECT_FALSE(writeFile(root + "saves/folder", "new"));  // cannot take its place: nothing is left beside it
  EXPECT_EQ(listFolder(root + "saves"), (std::vector<std::string>{"a", "folder"}));

  // Two writers of one file: one of them wins, whole.
  const std::string one(300000, '1'), two(200000, '2');
  std::thread other([&] {
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(writeFile(root + "saves/a", one));
  });
  for (int i = 0; i < 20; ++i) {
    EXPECT_TRUE(writeFile(root + "saves/a", two));
    // A read between the writes must find 200000 twos or 300000 ones; a mixed or shortened file
    // equals neither.
    const auto read = readFile(root + "saves/a");
    EXPECT_TRUE(read == one || read == two);
  }
  other.join();

  EXPECT_TRUE(renameFile(root + "saves/a", root + "saves/b"));
  // The source is gone after the first rename. The failed repeat must leave b alone, as the
  // removal below still needs it.
  EXPECT_FALSE(renameFile(root + "saves/a", root + "saves/b"));
  EXPECT_TRUE(removeFile(root + "saves/b"));
  EXPECT_FALSE(removeFile(root + "saves/b"));
  // The folder still holds inner, so its contents go along with it.
  EXPECT_TRUE(removeFolder(root + "saves/folder"));
  EXPECT_FALSE(removeFolder(root + "saves/folder"));
  EXPECT_TRUE(listFolder(root + "saves").empty());
  EXPECT_TRUE(listFolder(root + "none").empty());
}

TEST_F(FilesTest, WhatAKillLeavesGoesWithTheNextWrite) {
  // Twenty million bytes make it likely that a kill after 30 ms lands in the middle of a write.
  const std::string bytes(20'000'000, 'x');
  for (int round = 0; round < 5; ++round) {
    // The child stays in its writing loop until it is killed, so it never reaches the fixture's
    // destructor, which would remove the folder the parent still uses.
    const pid_t writer = ::fork();
    // Must stop here if fork failed: kill with -1 would signal every process this one may signal.
    ASSERT_NE(writer, -1);
    while (writer == 0) writeFile(root + "saves/a", bytes);
    ::usleep(30000);
    ::kill(writer, SIGKILL);
    ::waitpid(writer, nullptr, 0);
  }
  EXPECT_TRUE(writeFile(root + "saves/a", "new"));
  EXPECT_EQ(readFile(root + "saves/a"), "new");
  // A single write has to clear the remains of all five killed writers.
  EXPECT_EQ(listFolder(root + "saves"), (std::vector<std::string>{"a"}));
}

TEST(FileNames, FolderOfANameInsideAFile) {
  EXPECT_EQ(folderOf("spine/bear/bear.atlas"), "spine/bear/");
  EXPECT_EQ(folderOf("bear.atlas"), "");
}

TEST_F(FilesTest, PropertyListsBecomeValues) {
  writeFile(root + "assets/water.plist", R"(<?xml version="1.0"?>
    <!DOCTYPE plist PUBLIC "-//x//DTD PLIST 1.0//EN" "x.dtd">
    <plist version="1.0"><dict>
      <key>rate</key><real>-2.5</real>
      <key>max</key><integer>50</integer>
      <key>free</key><true/>
      <key>nothing</key>
      <key>name</key><string>a &amp; 水</string>
      <key>empty</key><string></string>
      <key>sizes</key><array><integer>1</integer><dict><key>deep</key><false/></dict></array>
      <!-- a remark -->
      <key>frame</key><string>{1,2.5,-3,4}</string>
    </dict></plist>)");
  const ValueMap list = readPropertyList("water.plist");
  // Eight keys stand at the top level. "nothing" has no value and is dropped, which leaves seven,
  // and the pairs after it must not shift.
  EXPECT_EQ(list.size(), 7u);
  EXPECT_EQ(valueAt(list, "rate"), Value(-2.5));
  EXPECT_EQ(valueAt(list, "max"), Value(50));
  EXPECT_EQ(valueAt(list, "free"), Value(true));
  EXPECT_EQ(valueAt(list, "name"), Value("a & 水"));
  EXPECT_EQ(valueAt(list, "empty"), Value(""));
  EXPECT_EQ(valueAt(list, "sizes"), Value(ValueList{1, ValueMap{{"deep", false}}}));
  EXPECT_EQ(parseRect(valueAt(list, "frame").asText()), (Rect{1, 2.5f, -3, 4}));

  // Text that is no XML, a list cut short and a root that is no dict all give an empty map, just
  // as a missing file does below.
  for (const char* broken :
       {"", "no xml", "<plist><dict><key>a</key>", "<plist><array/></plist>", "<plist/>"}) {
    EXPECT_TRUE(parsePropertyList(broken).empty()) << broken;
  }
  EXPECT_TRUE(readPropertyList("missing.plist").empty());
}

TEST(PropertyList, GeometryTexts) {
  EXPECT_EQ(parsePoint("{1.5, -2}"), (Vec2{1.5f, -2}));
  EXPECT_EQ(parseRect("{{1,2},{3,4}}"), (Rect{1, 2, 3, 4}));
  // A text without exactly two numbers gives the default point, not the part that could be read:
  // "{1,x}" does not become 1 and 0.
  for (const char* broken : {"", "{1}", "{1,2,3}", "{1,x}"}) EXPECT_EQ(parsePoint(broken), Vec2{}) << broken;
}

TEST_F(FilesTest, SettingsKeepEveryByte) {
  // Seven characters are written out; the eighth is the literal's own closing zero. Zero bytes and
  // line breaks inside a value must not end it early.
  const std::string scrambled("\0\n1\n\xff{\"", 8);
  settings().setText("data", scrambled);
  settings().setText(std::string("k\0y", 3), "");
  settings().setInteger("count", -7);
  settings().setBoolean("sound", false);
  settings().setText("gone", "x");
  settings().remove("gone");
  closeSettings();
  EXPECT_FALSE(settings().contains("data"));  // a write changes memory only

  settings().setText("data", scrambled);
  settings().setText(std::string("k\0y", 3), "");
  settings().setInteger("count", -7);
  settings().setBoolean("sound", false);
  ASSERT_TRUE(settings().save());
  closeSettings();
  EXPECT_EQ(settings().text("data"), scrambled);
  EXPECT_TRUE(settings().contains(std::string("k\0y", 3)));
  // Each fallback differs from the stored value, -7 against 3 and false against true, so a lost
  // entry cannot pass for a kept one.
  EXPECT_EQ(settings().integer("count", 3), -7);
  EXPECT_FALSE(settings().boolean("sound", true));
  EXPECT_EQ(settings().text("missing", "otherwise"), "otherwise");
  EXPECT_EQ(settings().integer("missing", 3), 3);
  EXPECT_TRUE(settings().boolean("missing", true));
}

TEST_F(FilesTest, DamagedSettingsAreSetAsideNotOverwritten) {
  settings().setText("key", "a text of some length");
  ASSERT_TRUE(settings().save());
  const std::string path = root + "saves/settings.dat", whole = *readFile(path);
  // The whole file less its last byte, the whole file with one byte too many, and two texts with a
  // number far larger than the data that follows.
  for (const std::string& damaged :
       {whole.substr(0, whole.size() - 1), whole + "x", std::string("settings 1\n99999999999"),
        std::string("settings 1\n1\n3\n99999999999\nabc")}) {
    writeFile(path, damaged);
    KeyValueStore store(path);
    EXPECT_FALSE(store.contains("key"));
    // Each round's damaged text must replace the one set aside in the round before.
    EXPECT_EQ(readFile(path + ".damaged"), damaged);
    EXPECT_TRUE(store.save());
    EXPECT_EQ(KeyValueStore(path).text("key"), "");
  }
}

TEST_F(FilesTest, SettingsThatDoNotOpenAreKept) {
  settings().setText("key", "old");
  ASSERT_TRUE(settings().save());
  const std::string path = root + "saves/settings.dat";
  rlimit limit{};
  ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &limit), 0);
  // Only the soft limit drops to zero. The hard limit stays, so that the process may raise the
  // soft one again afterwards.
  const rlimit none{0, limit.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  // The store has to be made while no descriptor can be had, so that its file exists but does not
  // open.
  KeyValueStore store(path);
  setrlimit(RLIMIT_NOFILE, &limit);
  store.setText("key", "new");
  // Saving would replace contents the store never got to see, so it refuses. After damage, by
  // contrast, saving works, because the old bytes have been set aside.
  EXPECT_FALSE(store.save());
  EXPECT_EQ(KeyValueStore(path).text("key"), "old");
}

}  // namespace
}  // namespace engine
