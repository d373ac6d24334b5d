/*
 * Plays launches of the app against a test site that offers newer assets, and checks which files
 * win, what the player sees and what is reported. The common start puts a version 1 manifest into
 * the story's data folder, makes that folder a search path and publishes version 2; each test can
 * then hold back or forge a file. The title tests reach the updater through the title scene, while
 * the last two call the update services directly and compare their return values with the
 * callbacks. One site object serves the whole run.
 */
#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/update/asset_check.h"
#include "Classes/scene/update/hot_update.h"
#include "Classes/scene/update/update_manager.h"
#include "engine/files/file_source.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/engine_files.h"
#include "tests/engine/update/asset_site.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

// In the package too, so an update must win against that.
constexpr const char* kFile = "TileMap/list.txt";

// The object is created on first use and left on the heap, so no destructor runs at exit.
AssetSite& site() {
  static auto& instance = *new AssetSite;  // of this run
  return instance;
}

// From now on the files in this folder count as the app's own.
void addToApp(const std::string& folder) {
  // The setter takes the whole list, so the present paths are read first and the new folder is
  // added behind them.
  std::vector<std::string> folders = pelora::engineFiles()->searchPaths();
  folders.push_back(folder);
  pelora::engineFiles()->setSearchPaths(folders);
}

// The two parts are simply joined, so the folder has to end with a slash. The name may hold
// subfolders, which is why the folder to create is worked out from the full path.
void ship(const std::string& folder, const std::string& name, const std::string& bytes) {
  engine::createFolder(engine::folderOf(folder + name));
  engine::writeFile(folder + name, bytes);
}

// A launch of an app with version 1, while the site has version 2 and whatever is wrong with it.
Start withUpdate(
    const Story& story, std::function<void()> trouble = [] {}) {
  // The story is captured by reference and must outlive the returned Start, while the trouble is
  // copied because its parameter ends with this call. It runs last so that it can spoil what has
  // just been published, as when a forged second.txt replaces the real one.
  return {.atTitle = true, .phone = [&story, trouble] {
            addToApp(story.dataFolder());
            ship(story.dataFolder(), AssetCheck::manifestOf(""), site().manifest("1"));
            site().publish("2", {{kFile, "new"}, {"second.txt", "two"}});
            trouble();
          }};
}

// A call counts if its text holds both the quoted word update and the label anywhere, so a label
// must not be part of another one that is also reported.
int reportsOf(const std::string& label) {
  const auto tells = [&label](const std::string& call) {
    return call.find("\"update\"") != call.npos && call.find(label) != call.npos;
  };
  return static_cast<int>(std::ranges::count_if(phone::calls("TJManagerNative.event"), tells));
}

TEST(TitleUpdate, ShowsThePercentageAndKeepsTheFilesWithoutANetwork) {
  Story story;
  // With second.txt held, one of two files is through. Both have three bytes, so the expected half
  // holds by count as well as by size.
  story.play(withUpdate(story, [] { site().hold("files/second.txt"); }), [](Player& player) {
    player.waitToRead("50.00%");
    player.picture("title_updating");
    EXPECT_FALSE(player.sees("jzt"));
    // The first file has arrived by now, but it must not be used before the whole update is
    // complete.
    EXPECT_NE(engine::files().read(kFile), "new");
    site().hold("");
    // The limit of 29 seconds stays below the thirty after which the title goes on without the
    // update, so the buttons can only be due to the finished download.
    player.waitUntil(
        "the buttons show", [&] { return player.sees("btn_ykdl"); }, 29);
    EXPECT_FALSE(player.sees("assets_label"));
    EXPECT_EQ(engine::files().read(kFile), "new");
    for (const char* label : {"check", "start", "successed"}) EXPECT_EQ(reportsOf(label), 1) << label;

    // This goes well past the thirty seconds, so a time-out that was still running would load the
    // title a second time here.
    player.letPass(40);
    EXPECT_FALSE(player.sees("jzt")) << "it loads only once";
  });
  // The second launch shares the data folder but ships no manifest again. The new file therefore
  // has to come from what the first launch stored, even though the manifest can't be fetched.
  story.play({.atTitle = true, .online = false, .phone = [&] { addToApp(story.dataFolder()); }},
             [](Player& player) {
               player.node("btn_ykdl");
               EXPECT_EQ(engine::files().read(kFile), "new");
               EXPECT_EQ(reportsOf("ERROR_DOWNLOAD_MANIFEST"), 1);
             });
}

TEST(TitleUpdate, TriesAFailedFileOnceMoreAndThenStartsWithWhatItHas) {
  Story story;
  story.play(withUpdate(story, [] { site().put("files/second.txt", "forged"); }), [](Player& player) {
    player.node("btn_ykdl");
    // The two requests are the first try and one repeat. Taking the requests also empties the
    // list, so the later title is again compared with 2 and not with 4.
    EXPECT_EQ(std::ranges::count(site().takeRequests(), "files/second.txt"), 2);
    EXPECT_EQ(reportsOf("failed"), 1);
    EXPECT_NE(engine::files().read(kFile), "new");

    player.open(FmScene::create());
    player.waitUntil("a later title gives up", [] { return reportsOf("failed") == 2; });
    EXPECT_EQ(std::ranges::count(site().takeRequests(), "files/second.txt"), 2);
  });
}

TEST(TitleUpdate, GoesOnAfterThirtySecondsOfSilence) {
  Story story;
  story.play(withUpdate(story, [] { site().hold("files/second.txt"); }), [](Player& player) {
    // 29 seconds are still within the wait, and 1.1 more make 30.1, just past the limit.
    player.letPass(29);
    EXPECT_FALSE(player.sees("jzt"));
    player.wait(1.1f);
    EXPECT_TRUE(player.sees("jzt"));
    // The file is released only after the title has gone on, and the running game must keep its
    // old files although the download could now finish.
    site().hold("");
    player.node("btn_ykdl");
    EXPECT_NE(engine::files().read(kFile), "new");
  });
}

TEST(TitleUpdate, LeavesTheChoiceToADeveloperOrToTheChannel) {
  Story story;
  ship(story.dataFolder(), "debug.cfg", "<plist><dict><key>debugAssets</key><true/></dict></plist>");
  story.play(withUpdate(story), [](Player& player) {
    player.wait(1);
    // With debugAssets set, the launch asks the site for nothing until the button is tapped.
    EXPECT_THAT(site().takeRequests(), testing::IsEmpty());
    player.tapAt(Player::middleOf(player.node("update Assets")));
    player.node("btn_ykdl");
    EXPECT_FALSE(player.sees("No update"));
    EXPECT_EQ(engine::files().read(kFile), "new");
  });
  // The next launch uses the same folder, so the setting has to go first or the developer's button
  // would decide again.
  engine::removeFile(story.dataFolder() + "debug.cfg");
  story.play([](Player& player) {
    // The channel's answer is fed in before the new title is created, because the title decides by
    // it whether to check at all.
    pelora::MMChnlManager::getInstance()->getMMChnl()->parse("<response><assets>0</assets></response>");
    player.open(FmScene::create());
    player.node("btn_ykdl");
    EXPECT_EQ(reportsOf("check"), 0);
  });
}

TEST(HotUpdate, UpdatesAVariantAndEndsEachCheckOnce) {
  play([](Player& player) {
    HotUpdate& service = *HotUpdate::getInstance();
    const std::string data = engine::files().writableFolder();
    addToApp(data);
    std::vector<std::string> ends;
    std::vector<float> percents;
    // Each call leaves its own name when it ends, so the list shows whose callback ran and how
    // often.
    const auto check = [&](const char* name) {
      return service.checkUpdate([&ends, name] { ends.push_back(name); },
                                 [&](float percent) { percents.push_back(percent); }, "abc");
    };
    // Since updateEnable gives false, the right side runs too and both results are tested. Without
    // a manifest the end callback stays silent, but an unsound one does call it, although both
    // checks return false.
    EXPECT_FALSE(service.updateEnable("abc") || check("missing"));
    ship(data, "Manifests/abc/project.manifest", "nonsense");
    EXPECT_FALSE(service.updateEnable("abc") || check("unsound"));
    EXPECT_THAT(ends, ElementsAre("unsound"));

    ship(data, "Manifests/abc/project.manifest", site().manifest("1"));
    EXPECT_TRUE(service.updateEnable("abc"));
    site().publish("2", {{kFile, "new"}});
    EXPECT_TRUE(check("replaced"));
    // A check that starts while another is running takes over its callbacks, so only the second
    // name is added to the list.
    EXPECT_TRUE(check("second"));
    player.letPass(40);
    player.wait(1);
    EXPECT_THAT(ends, ElementsAre("unsound", "second"));
    EXPECT_THAT(percents, Contains(100));
    EXPECT_EQ(engine::files().read(kFile), "new");
    EXPECT_TRUE(engine::holdsBytes(AssetCheck::folderOf("") + "abc/project.manifest"));

    site().publish("3", {{kFile, "newer"}});
    site().put(std::string("files/") + kFile, "");
    // The emptied file no longer fits the manifest. The first check asks for it twice and the next
    // one only once; the list of requests is emptied before each round to keep the counts apart.
    // Both callbacks may be null.
    for (const int tries : {2, 1}) {
      site().takeRequests();
      service.checkUpdate(nullptr, nullptr, "abc");
      player.wait(1);
      EXPECT_EQ(std::ranges::count(site().takeRequests(), std::string("files/") + kFile), tries);
    }
  });
}

TEST(UpdateManager, FetchesAFileOnceAndOnlyIntoItsFolder) {
  play([](Player& player) {
    std::vector<int> codes, percents;
    const auto fetch = [&](const char* page, const char* name) {
      return UpdateManager::getInstance()->checkUpdate([&](int code) { codes.push_back(code); },
                                                       [&](int percent) { percents.push_back(percent); },
                                                       site().url(page), name);
    };
    site().put("game", std::string(200'000, 'g'));
    EXPECT_TRUE(fetch("game", "game.apk"));
    player.wait(0.2f);
    EXPECT_TRUE(fetch("nothing", "lost.apk"));
    player.wait(0.2f);
    EXPECT_THAT(codes, ElementsAre(0, -1));
    EXPECT_THAT(percents, Contains(100));

    // A file that is already there gives false but still reports 0, and a name that leads out of
    // the folder reports -1. Both codes come within the call, as nothing waits before they are
    // compared.
    EXPECT_FALSE(fetch("game", "game.apk"));
    EXPECT_FALSE(fetch("game", "../player.dt"));
    EXPECT_THAT(codes, ElementsAre(0, -1, 0, -1));
    const std::string folder = engine::files().writableFolder() + "UpdateManager/";
    // The failed download must leave nothing behind, not even a partial lost.apk.
    EXPECT_THAT(engine::listFolder(folder), ElementsAre("game.apk"));
    EXPECT_EQ(engine::files().size(folder + "game.apk"), 200'000);
  });
}

}  // namespace
