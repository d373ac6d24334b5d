/*
 * Tests the two downloaders, NetFile for the game's files and NetHead for players' pictures,
 * against a local server that makes up the content from the path. Logic's events add the name of
 * each ended download to ended_, whether it succeeded or not, and waitFor() runs posted functions
 * until enough have ended. The tests then look at the files on disk and at asked_, the number of
 * requests that reached the server.
 */
#include "net/downloads.h"

#include <gtest/gtest.h>

#include <atomic>

#include "framework/names/events.h"
#include "logic/logic.h"
#include "tests/framework/data_folder.h"
#include "tests/net/inbox.h"
#include "tests/source/pelora/core/loopback_server.h"

namespace {

class DownloadsTest : public testing::Test {
 protected:
  DownloadsTest() {
    server_.server.Get("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      // Counted on the server's thread and read by the test, hence the atomic.
      ++asked_;
      response.status = request.path == "/missing" ? 404 : 200;
      std::string bytes = request.path == "/empty" ? "" : "picture of " + request.path;
      // Pads the text with zero bytes up to the full size.
      if (request.path == "/large") bytes.resize(kLargeFile);
      response.set_content(bytes, "text/plain");
    });
    server_.server.set_keep_alive_max_count(1);
    server_.start();
    for (const int event : {kFileEnded, kHeadEnded})
      Logic::getInstance()->addEventListener(event, 0, "", this,
                                             [this](int, int, int, const std::string& name) {
                                               ended_.push_back(name);
                                               return 0;
                                             });
  }
  // The listeners hold this, so they must go before the fixture does.
  ~DownloadsTest() override { Logic::getInstance()->removeAllEventListenersForTarget(this); }

  bool waitFor(size_t ended) {
    return runUntil([&] { return ended_.size() >= ended; });
  }
  static std::string read(const std::string& name) {
    // "none" stands for a file that cannot be read, to tell it from an empty one.
    return engine::readFile(engine::files().writableFolder() + name).value_or("none");
  }

  // One byte more than 2 MiB, 2097153: too large for a player's picture but not for a file.
  static constexpr size_t kLargeFile = (2 << 20) + 1;
  static constexpr int kFileEnded = Event::fileDownloaded, kHeadEnded = Event::headDownloaded;
  DataFolder folder_;
  std::atomic<int> asked_{0};
  std::vector<std::string> ended_;
  // Declared last and so destroyed first, because its handler uses asked_.
  LoopbackServer<> server_;
};

TEST_F(DownloadsTest, FetchFilesOneByOneUnlessTheyAreThere) {
  folder_.put("old", "as it was");
  folder_.put("a", "");  // a power cut has emptied it
  NetFile files;
  EXPECT_EQ(files.send_if_noexits("old", server_.url("/old")), 0);
  // An empty file counts as missing. The second call also gives 1, but "a" is fetched only once.
  EXPECT_EQ(files.send_if_noexits("a", server_.url("/a")), 1);
  EXPECT_EQ(files.send_if_noexits("a", server_.url("/a")), 1);
  files.send("old", server_.url("/old"));
  EXPECT_EQ(files.send_if_noexits("missing", server_.url("/missing")), 1);
  EXPECT_EQ(files.send_if_noexits("b", server_.url("/b")), 1);
  ASSERT_TRUE(waitFor(3));
  // "old" is not fetched even by send(), so three requests remain. The missing one ends too, in
  // its turn, but leaves no file.
  EXPECT_EQ(ended_, (std::vector<std::string>{"a", "missing", "b"}));
  EXPECT_EQ(asked_, 3);
  EXPECT_EQ(read("a"), "picture of /a");
  EXPECT_EQ(read("old"), "as it was");
  EXPECT_EQ(read("missing"), "none");
}

TEST_F(DownloadsTest, ReplacePlayersPictures) {
  NetHead heads;
  heads.send("1001", server_.url("/1001"));
  ASSERT_TRUE(waitFor(1));
  EXPECT_EQ(read("heads/1001"), "picture of /1001");
  // Nothing else, such as a partly written file, may be left beside the picture.
  EXPECT_EQ(engine::listFolder(engine::files().writableFolder() + "heads"), std::vector<std::string>{"1001"});
  EXPECT_EQ(heads.remove("1001"), 1);
  EXPECT_EQ(heads.remove("1001"), 0);
  // An empty picture ends like the others but is not stored.
  heads.send("1001", server_.url("/empty"));
  ASSERT_TRUE(waitFor(2));
  EXPECT_EQ(read("heads/1001"), "none");
}

TEST_F(DownloadsTest, GiveUpAPlayersPictureThatIsTooLarge) {
  NetFile files;
  NetHead heads;
  files.send("large", server_.url("/large"));
  heads.send("1001", server_.url("/large"));
  ASSERT_TRUE(waitFor(2));
  EXPECT_EQ(read("large").size(), kLargeFile);
  EXPECT_EQ(read("heads/1001"), "none");
}

TEST_F(DownloadsTest, RefuseNamesThatLeadElsewhere) {
  folder_.put("player.dt", "the player");
  const std::vector<std::string> names = {"",      ".",      "..",        "../player.dt",
                                          "..\\x", "/tmp/x", "a/../../x", std::string("a\0b", 3)};
  NetFile files;
  NetHead heads;
  for (const std::string& name : names) {
    files.send_if_noexits(name, server_.url("/"));
    heads.send_if_noexits(name, server_.url("/"));
    EXPECT_EQ(heads.remove(name), 0);
  }
  heads.send_if_noexits("a/b", server_.url("/"));
  // A refused name is still told as ended, once by each downloader: 2 * 8 names, and "a/b", which
  // is tried for pictures only, make 17. None of them may reach the server.
  ASSERT_TRUE(waitFor(2 * names.size() + 1));
  EXPECT_EQ(asked_, 0);
  EXPECT_EQ(read("player.dt"), "the player");
}

}  // namespace
