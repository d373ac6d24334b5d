/*
 * Runs the asset updater against a local server and a temporary folder that plays the installed
 * app. The fixture ships version 1.9, a test publishes something on the site, and update() starts
 * a new updater and drives it until it is quiet. The tests then compare the events, the paths that
 * were requested and what files() reads. Events are complete only after settle(), which takes
 * turns waiting for background work and running posted calls.
 */
#include "engine/update/asset_updater.h"

#include <gmock/gmock.h>
#include <stdlib.h>

#include "engine/base/post.h"
#include "engine/files/file_source.h"
#include "source/zp/package/ipackage.h"
#include "tests/engine/update/asset_site.h"

namespace {

using namespace engine;
using Kind = UpdateEvent::Kind;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

struct AssetUpdaterTest : testing::Test {
  AssetUpdaterTest() {
    // mkdtemp() writes the folder's real name over the X's in place. The slash lets paths be built
    // by plain appending.
    root = std::string(mkdtemp(root.data())) + '/';
    ship("1.9");
  }
  // The order matters: the updater goes first, then parked requests are let go and the remaining
  // work runs out, and only then is the folder removed beneath it.
  ~AssetUpdaterTest() override {
    updater = nullptr;
    site.hold("");
    settle();
    setFileSource(nullptr);
    removeFolder(root);
  }

  // The shipped manifest carries the site's URLs, which is how the updater learns where to ask. A
  // version shipped later counts from the next restart().
  void ship(const std::string& version) {
    const AssetSite::Files shipped = {{"a.txt", "old a"}, {"b.txt", "old b"}};
    createFolder(root + "app");
    for (const auto& [name, bytes] : shipped) writeFile(root + "app/" + name, bytes);
    writeFile(root + "app/manifest", site.manifest(version, shipped));
  }
  // Acts as a new start of the app over the same store. The new updater is built before the
  // assignment destroys the old one.
  void restart() {
    setFileSource(looseFiles(root + "saves", {root + "app"}));
    updater = std::make_unique<AssetUpdater>("manifest", root + "saves/store",
                                             [this](const UpdateEvent& event) { events.push_back(event); });
  }
  static void settle() {
    // One wait is not enough, since a posted call may start more work that posts again, as when a
    // fetched manifest leads to files. A failed assertion leaves settle() but not the test that
    // called it.
    for (int round = 0; round < 20; ++round) {
      ASSERT_TRUE(BackgroundWork::waitFor(0, std::chrono::seconds(20)));
      runPosted();
    }
  }
  Kind update() {
    restart();
    events.clear();
    updater->update();
    settle();
    // Without events the index wraps around and at() throws, where back() would be undefined.
    return events.at(events.size() - 1).kind;
  }
  std::vector<std::string> assetsOf(Kind kind) const {
    std::vector<std::string> names;
    for (const UpdateEvent& event : events)
      if (event.kind == kind) names.push_back(event.asset);
    return names;
  }
  // addFile() takes its bytes from a file, so they pass through "piece", which is overwritten for
  // the next one. The package is flushed and let go before it is read back.
  std::string packageOf(const AssetSite::Files& files) const {
    auto package = zp::createPackage(root + "made.zpk", 0x40000, 0);
    for (const auto& [name, bytes] : files) {
      writeFile(root + "piece", bytes);
      EXPECT_TRUE(package->addFile(name, root + "piece", static_cast<uint32_t>(bytes.size()),
                                   zp::FLAG_COMPRESSED, nullptr, nullptr, 0));
    }
    package->flush();
    package = nullptr;
    return readFile(root + "made.zpk").value();
  }

  std::string root = "/tmp/game-update-XXXXXX";
  AssetSite site;
  std::unique_ptr<AssetUpdater> updater;
  std::vector<UpdateEvent> events;
};

TEST_F(AssetUpdaterTest, FetchesOnlyWhatChangedAndKeepsItUntilTheAppIsNewer) {
  AssetSite::Files newest = {
      {"a.txt", "new a"}, {"b.txt", "old b"}, {"deep/c d#.txt", std::string(300'000, 'c')}};
  // 1.10 is newer than 1.9 by its numbers, though not as text. b.txt has the sum of the shipped
  // file and is not fetched.
  site.publish("1.10", newest);
  ASSERT_EQ(update(), Kind::finished);
  EXPECT_THAT(site.takeRequests(),
              UnorderedElementsAre("version", "manifest", "files/a.txt", "files/deep/c d#.txt"));
  std::vector<float> percents;
  for (const UpdateEvent& event : events)
    if (event.kind == Kind::progress && event.asset[0] != '@') percents.push_back(event.percent);
  EXPECT_TRUE(std::ranges::is_sorted(percents));
  EXPECT_EQ(percents.back(), 100);
  updater = nullptr;
  EXPECT_EQ(files().read("a.txt"), "new a");
  EXPECT_EQ(files().read("b.txt"), "old b");
  EXPECT_EQ(files().size("deep/c d#.txt"), 300'000);

  EXPECT_EQ(update(), Kind::upToDate);
  EXPECT_THAT(site.takeRequests(), ElementsAre("version"));
  EXPECT_EQ(files().read("a.txt"), "new a");

  // a.txt is back to its shipped bytes, so it needs no download, and the fetched "new a" no longer
  // counts. That leaves b.txt, the deep file and the manifest in the store.
  newest["a.txt"] = "old a";
  newest["b.txt"] = "new b";
  site.publish("1.11", newest);
  EXPECT_EQ(update(), Kind::finished);
  EXPECT_THAT(site.takeRequests(), ElementsAre("version", "manifest", "files/b.txt"));
  EXPECT_EQ(files().read("a.txt"), "old a");
  EXPECT_EQ(listFolder(root + "saves/store").size(), 3u) << "the manifest, and the two files that count";

  // The app is now newer than the stored 1.11, so a restart alone empties the store.
  ship("2");
  restart();
  EXPECT_EQ(files().read("b.txt"), "old b");
  EXPECT_THAT(listFolder(root + "saves/store"), testing::IsEmpty());
}

TEST_F(AssetUpdaterTest, AnUpdateCountsOnlyWhenItIsWhole) {
  AssetSite::Files newest = {{"a.txt", "new a"}, {"b.txt", "new b"}, {"c.txt", "new c"}};
  // Six names share one content and so one sum, and each of them must be readable afterwards.
  for (int i = 0; i < 6; ++i) newest["more" + std::to_string(i)] = "the same bytes";
  site.publish("2", newest);
  // The manifest still has the sum of "new b", so these bytes do not match it. The empty c.txt is
  // answered with 404.
  site.put("files/b.txt", "forged");
  site.put("files/c.txt", "");
  ASSERT_EQ(update(), Kind::failed);
  EXPECT_THAT(assetsOf(Kind::assetFailed), UnorderedElementsAre("b.txt", "c.txt"));
  // a.txt arrived whole, yet the old one is read as long as others are missing.
  EXPECT_EQ(files().read("a.txt"), "old a");

  site.publish("2", newest);
  site.takeRequests();
  updater->retryFailed();
  settle();
  EXPECT_EQ(events.back().kind, Kind::finished);
  EXPECT_THAT(site.takeRequests(), UnorderedElementsAre("files/b.txt", "files/c.txt"));
  for (const auto& [name, bytes] : newest) EXPECT_EQ(files().read(name), bytes);

  removeFile(root + "saves/store/" + listFolder(root + "saves/store").front());
  restart();
  EXPECT_THAT(updater->updatedFiles(), testing::IsEmpty()) << "one of its files was lost";
  EXPECT_EQ(update(), Kind::finished);
}

TEST_F(AssetUpdaterTest, AnAbandonedUpdateChangesNothingAndSaysNoMore) {
  site.publish("2", {{"a.txt", "new a"}, {"b.txt", "new b"}});
  site.hold("files/b.txt");
  // b.txt is parked, so the last event is the arrival of a.txt.
  EXPECT_EQ(update(), Kind::assetUpdated);
  // The updater must go before the request is let go, or the update could still finish.
  updater = nullptr;
  events.clear();
  site.hold("");
  settle();
  EXPECT_THAT(events, testing::IsEmpty());
  restart();
  EXPECT_EQ(files().read("a.txt"), "old a");
}

TEST_F(AssetUpdaterTest, UnpacksPackages) {
  site.publish("2",
               {{"pack.zpk", packageOf({{"a.txt", "packed a"}, {"ui/big.txt", std::string(700'000, 'x')}})}});
  ASSERT_EQ(update(), Kind::finished);
  restart();
  EXPECT_EQ(files().read("a.txt"), "packed a");
  EXPECT_EQ(files().size("ui/big.txt"), 700'000);
}

TEST_F(AssetUpdaterTest, RefusesNamesThatLeaveTheFolderAndPackagesThatAreNone) {
  site.publish("2", {{"../out", "x"},
                     {"/out", "y"},
                     {"junk.zpk", "junk"},
                     {"evil.zpk", packageOf({{"../../../out", "z"}})}});
  EXPECT_EQ(update(), Kind::failed);
  EXPECT_THAT(assetsOf(Kind::assetFailed), UnorderedElementsAre("../out", "/out", "junk.zpk", "evil.zpk"));
  // Packages that cannot be unpacked send this as well as assetFailed. The two bad names send
  // assetFailed alone.
  EXPECT_THAT(assetsOf(Kind::notUnpacked), UnorderedElementsAre("junk.zpk", "evil.zpk"));
  EXPECT_THAT(listFolder(root + "saves"), ElementsAre("store"));
  EXPECT_THAT(listFolder(root + "saves/store/incoming"), testing::IsEmpty());
}

TEST_F(AssetUpdaterTest, TellsWhyThereIsNothingToFetch) {
  // The site has no version page here, so the manifest decides the ending. 1.9.0 equals the
  // shipped 1.9, as a missing part counts as 0.
  const std::pair<std::string, Kind> cases[] = {
      {"", Kind::manifestNotFetched},
      {"<html>", Kind::manifestUnreadable},
      {R"({"version": "2", "assets": []})", Kind::manifestUnreadable},
      {R"({"version": "2", "assets": {"a": {"sha256": "../../a"}}})", Kind::manifestUnreadable},
      {site.manifest("1.9.0"), Kind::upToDate},
      {site.manifest("1.8.7"), Kind::upToDate},
  };
  for (const auto& [manifest, ending] : cases) {
    site.put("manifest", manifest);
    EXPECT_EQ(update(), ending) << manifest;
  }
  writeFile(root + "app/manifest", "{}");
  EXPECT_EQ(update(), Kind::noLocalManifest);
  EXPECT_FALSE(updater->hasManifest());
}

}  // namespace
