/*
 * Checks Preferences through its XML file: values are set in memory, written by save() and read by
 * the constructor of a later store. Every test works in a folder of its own that is removed
 * afterwards. Besides the round trip, the tests cover keys and files that cannot be used, failed
 * saves and two threads sharing one store.
 */
#include "source/pelora/core/preferences.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <climits>
#include <thread>

#include "engine/files/disk_sync.h"
#include "engine/files/file_source.h"

using namespace std::string_literals;

namespace pelora {
namespace {

class PreferencesTest : public testing::Test {
 protected:
  void SetUp() override {
    engine::setSyncing(false);  // UBSan takes a thread that starts while no file opens for a broken object
    engine::createFolder(folder_);
  }
  void TearDown() override {
    engine::removeFolder(folder_);
    engine::setSyncing(true);
  }

  const std::string folder_ = testing::TempDir() + "preferences_test/";
  const std::string path_ = folder_ + "PeloraPrefs.xml";
};

TEST_F(PreferencesTest, WritesOneElementForEachKey) {
  Preferences store(path_);
  EXPECT_TRUE(store.setValue("gametimes", 12));
  EXPECT_TRUE(store.setValue("on", true));
  EXPECT_TRUE(store.setValue("empty", ""));
  EXPECT_TRUE(store.setValue("a.b", "<x>"));
  EXPECT_EQ(engine::readFile(path_), std::nullopt);  // nothing before save()
  store.save();
  EXPECT_EQ(engine::readFile(path_),
            "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
            "<root><gametimes>12</gametimes><on>true</on><empty/><a><b>&lt;x&gt;</b></a></root>");
}

TEST_F(PreferencesTest, GivesBackValuesAfterARestart) {
  {
    Preferences store(path_);
    store.setValue("long", LLONG_MIN);
    store.setValue("text", " \r\n<水 & \"'>\t ");
    store.setValue("empty", "");
    store.setValue("one", "1");
    store.setValue("spaced", " 7 ");
    store.setValue("on", true);
    store.setValue("word", "7 x");
    store.save();
    // Set after save(), so the next store must still find the earlier text.
    store.setValue("text", "not saved");
  }
  const Preferences store(path_);
  EXPECT_EQ(store.getValue("long", 0LL), LLONG_MIN);
  EXPECT_EQ(store.getValue("text", "default"), " \r\n<水 & \"'>\t ");
  EXPECT_EQ(store.getValue("empty", "default"), "");
  EXPECT_TRUE(store.getValue("one", false));
  EXPECT_TRUE(store.getValue("on", false));
  EXPECT_EQ(store.getValue("spaced", 0), 7);
  // No such value, or none of this type.
  EXPECT_EQ(store.getValue("word", -1), -1);
  // LLONG_MIN does not fit an int, so the default is returned instead of a shortened number.
  EXPECT_EQ(store.getValue("long", -1), -1);
  EXPECT_EQ(store.getValue("none", "default"), "default");
}

// Whatever is stored, the file can be read again.
TEST_F(PreferencesTest, RefusesWhatTheFileCannotHold) {
  {
    Preferences store(path_);
    store.setValue("good", 1);
    // Each key would give an empty or malformed element name, or holds a zero byte. A refused key
    // must leave nothing in memory either.
    for (const std::string& key : {""s, "a b"s, "a/b"s, "a>"s, "a..b"s, "a."s, ".a"s, "!a"s, "a\0b"s}) {
      EXPECT_FALSE(store.setValue(key, 1)) << key;
      EXPECT_EQ(store.getValue(key, 5), 5) << key;
    }
    // A refused value leaves the old one in place; 1 is read back below.
    EXPECT_FALSE(store.setValue("good", "a\0b"s));
    store.setValue("水<\"'&=", 2);
    store.save();
  }
  const Preferences store(path_);
  EXPECT_EQ(store.getValue("good", 0), 1);
  EXPECT_EQ(store.getValue("水<\"'&=", 0), 2);
}

TEST_F(PreferencesTest, DeletesAFileThatIsNoXml) {
  // The second text breaks off after a complete <a>. Its value is not used either: the default
  // comes back and the file is gone.
  for (const char* text : {"garbage", "<?xml version=\"1.0\"?>\n<root><a>1</a><b>"}) {
    ASSERT_TRUE(engine::writeFile(path_, text));
    const Preferences store(path_);
    EXPECT_EQ(store.getValue("a", 5), 5);
    EXPECT_EQ(engine::listFolder(folder_).size(), 0u);
  }
}

TEST_F(PreferencesTest, KeepsAFileThatDoesNotOpen) {
  const std::string before = "<root><a>1</a></root>";
  ASSERT_TRUE(engine::writeFile(path_, before));
  rlimit limit{};
  ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &limit), 0);
  // With no descriptors allowed, opening fails although the file exists. Only the soft limit is
  // lowered, so it can be raised again right after the constructor.
  const rlimit none{0, limit.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  Preferences store(path_);
  setrlimit(RLIMIT_NOFILE, &limit);
  EXPECT_EQ(store.getValue("a", 5), 5);
  store.setValue("b", 2);
  // The store never saw the file's contents, so saving must not replace them with "b" alone.
  store.save();
  EXPECT_EQ(engine::readFile(path_), before);
}

TEST_F(PreferencesTest, AFailedSaveLosesNothing) {
  // The folder is missing, so the first save() fails. The value stays in memory, and the second
  // save() writes it once the folder exists.
  Preferences store(folder_ + "none/PeloraPrefs.xml");
  store.setValue("a", 1);
  store.save();
  EXPECT_EQ(store.getValue("a", 0), 1);
  engine::createFolder(folder_ + "none");
  store.save();
  EXPECT_EQ(Preferences(folder_ + "none/PeloraPrefs.xml").getValue("a", 0), 1);
}

TEST_F(PreferencesTest, ThreadsStoreAtTheSameTime) {
  Preferences store(path_);
  // Both threads save the whole store after each value, so their writes to the one path overlap;
  // all 100 values must still be in the final file.
  const auto fill = [&](const std::string& name) {
    for (int i = 0; i < 50; ++i) {
      store.setValue(name + std::to_string(i), i);
      store.save();
    }
  };
  std::thread other(fill, "a");
  fill("b");
  other.join();
  const Preferences saved(path_);
  for (int i = 0; i < 50; ++i) {
    EXPECT_EQ(saved.getValue("a" + std::to_string(i), -1), i);
    EXPECT_EQ(saved.getValue("b" + std::to_string(i), -1), i);
  }
  // Only the preferences file may remain, with no temporary file beside it.
  EXPECT_EQ(engine::listFolder(folder_).size(), 1u);
}

}  // namespace
}  // namespace pelora
