/*
 * Drives the two developer screens: one starts a level by its typed number and keeps a history,
 * the other checks the maps and opens the first level. The level tester is played in two sessions,
 * so that the second can only know the history from the stored settings. The map checker runs
 * first over the shipped maps and then over a small set laid over them, one map missing and one
 * with an invisible layer. Its findings are read from a report file and from the log.
 */
#include "Classes/scene/developer/hello_world.h"
#include "Classes/scene/developer/test_level_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/files/overlay.h"
#include "engine/widgets/text_field.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/sys_config.h"
#include "tests/host/server/test_server.h"
#include "tests/story/story.h"

namespace {

SceneManager& scenes() { return *SceneManager::getInstance(); }

// The box keeps the text of the last start, so it is emptied before typing; otherwise the new
// number would be added to the old one.
void start(Player& player, const std::string& text) {
  player.tap("TextField_level_box");
  static_cast<engine::TextField*>(player.node("TextField_level_box"))->setText("");
  player.type(text);
  player.tap("Button_start");
}

// The level was pushed over the scene that holds the tester. Popping it brings the same layer
// back, ready for the next start.
void expectLevelAndLeave(Player& player) {
  player.waitUntil("a level runs", [] { return GameScene::playLayer() != nullptr; });
  EXPECT_EQ(scenes().getRunningSceneTag(), kSceneLevel);
  scenes().popScene();
  player.waitFor<TestLevelLayer>();
}

TEST(LevelTester, StartsLevelsOnAllThreeRoadsAndRemembersThem) {
  Story story;
  story.play([](Player& player) {
    player.open(TestLevelLayer::create());
    start(player, "1010001");
    expectLevelAndLeave(player);
    start(player, "4000002");
    // The last digits of 4000002 are the number within the side line, here 2.
    EXPECT_EQ(Logic::getInstance()->getFxLevelInner(), 2);
    expectLevelAndLeave(player);

    // The activity's data must be held before the tap, so that the tester is seen waiting on the
    // main scene until mend lets the reply through.
    player.server().cause(host::TestServer::Trouble::held, Command::activityData);
    start(player, "5100001");
    player.wait(1);
    EXPECT_EQ(scenes().getRunningSceneTag(), kSceneMain) << "it waits for the server";
    player.server().mend();
    expectLevelAndLeave(player);

    // Neither entry opens a level, so the next start follows without leaving one. The word is not
    // remembered, but the number 77 is.
    start(player, "input");
    start(player, "77");
    start(player, "1010001");
    expectLevelAndLeave(player);
  });
  story.play([](Player& player) {
    // The newest entry comes first. 1010001 was started twice, yet it appears once and keeps its
    // old place at the end.
    EXPECT_EQ(engine::settings().text("TESTLEVEL_HISTORY"), "{77,5100001,4000002,1010001}");
    player.open(TestLevelLayer::create());
    player.picture("level_tester");
    player.tap(player.all("Button_delete").front());
    EXPECT_EQ(engine::settings().text("TESTLEVEL_HISTORY"), "{5100001,4000002,1010001}");
    // The last label is the oldest entry, 1010001; a tap on it starts that level without any
    // typing.
    player.tap(player.all("Label_Level").back());
    expectLevelAndLeave(player);
    player.tap("Button_close");
    player.waitUntilGone<TestLevelLayer>();
  });
}

TEST(MapChecker, FindsWhatIsWrongWithAMapAndOpensTheFirstLevel) {
  play([](Player& player) {
    scenes().replaceScene(HelloWorld::createScene(), kSceneUntagged);
    player.waitFor<HelloWorld>();
    player.picture("map_checker");
    const auto choose = [&player](const char* item) {
      player.tapAt(Player::middleOf(player.node(item)));
      player.frame();
    };
    const std::string report = pelora::SysConfig::getInstance()->getExtPath() + "errorTmx.txt";
    choose("checkOpcity");
    choose("checkTop");
    EXPECT_FALSE(engine::holdsBytes(report) || player.hasLogged("game: error\n"))
        << "the shipped maps are sound";

    const std::string data = engine::files().writableFolder();
    // The list ends its lines with a carriage return too, which must not become part of a file
    // name.
    engine::writeFile(data + "list", "missing.tmx\r\nodd.tmx\r\n");
    // The map itself can be read; what is wrong is the layer named top, whose opacity of 0 makes
    // it invisible.
    engine::writeFile(data + "odd",
                      R"(<map orientation="orthogonal" width="2" height="1" tilewidth="90" tileheight="90">
        <tileset firstgid="1" name="bare" tilewidth="90" tileheight="90" tilecount="1" columns="1">
          <image source="top.png" width="90" height="90"/></tileset>
        <layer name="top" width="2" height="1" opacity="0"><data encoding="csv">0,1</data></layer></map>)");
    engine::layOverFiles("maps", {{"TileMap/list.txt", data + "list"}, {"TileMap/odd.tmx", data + "odd"}});
    // The map that cannot be found is named in the log, and the check has to go on to odd.tmx
    // behind it.
    player.expectLog("missing.tmx");
    choose("checkOpcity");
    choose("checkOpcity");
    choose("checkTop");
    const std::string record = ";ERROR:tmx:TileMap/odd.tmx,layer:top,opcity:0\n";
    // Each run of checkOpcity adds its record to the end of the report, so two runs leave two
    // equal lines. The missing map and checkTop add none.
    EXPECT_EQ(engine::readFile(report), record + record);
    EXPECT_TRUE(player.hasLogged("game: error\n"));

    choose("testMap");
    EXPECT_EQ(scenes().getRunningSceneTag(), kSceneLevel);
    EXPECT_TRUE(GameScene::playLayer());
  });
}

}  // namespace
