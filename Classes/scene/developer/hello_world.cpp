/*
 * Builds a developer menu whose entries check the tile maps or open a test level. init() starts
 * the central logic, makes one menu item for each row of kMenu, and preloads a web page that is
 * shown when its callback comes. Both checks go through forEachMap(), which reads the listed maps
 * anew on each tap and hands them to a callback: one check appends its findings to a report file,
 * the other writes to the log. The level entry replaces the running scene, so the menu is gone
 * afterwards.
 */
#include "Classes/scene/developer/hello_world.h"

#include <fstream>

#include "Classes/build_settings.h"
#include "Classes/config/all_level_info.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/game_scene.h"
#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/draw/label.h"
#include "engine/stage/scene.h"
#include "engine/tilemap/map_file.h"
#include "engine/widgets/menu.h"
#include "framework/common_util.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/web_dialog.h"

namespace {

constexpr int kTestLevel = 1010001;

// One row of the menu. The text is both the caption and the name under which the item is added; y
// is measured from the bottom, as the menu itself is put at 0, 0.
struct Entry {
  const char* text;
  float y;
  void (HelloWorld::*callback)(engine::Node*);
};
constexpr Entry kMenu[] = {{"checkOpcity", 200, &HelloWorld::menuCheckOpcityCallback},
                           {"checkTop", 300, &HelloWorld::menuCheckTopCallback},
                           {"testMap", 400, &HelloWorld::menuTestMapCallback}};

// A map that can't be read is skipped without a word, so a check that reports nothing doesn't
// prove that every listed file was read.
void forEachMap(const std::function<void(const std::string& path, const engine::MapFile&)>& check) {
  for (const std::string& name : CommonUtil::getFilenameListFromTxt("TileMap/list.txt"))
    if (const auto map = engine::readMapFile("TileMap/" + name)) check("TileMap/" + name, *map);
}

}  // namespace

engine::Scene* HelloWorld::createScene() {
  engine::Scene* scene = engine::Scene::create();
  scene->addChild(create());
  return scene;
}

bool HelloWorld::init() {
  if (!Layer::init()) return false;
  // The title scene does this in its own start; as this scene runs in place of it, the logic has
  // to be started here.
  Logic::getInstance()->init();

  engine::Menu* menu = engine::Menu::create();
  for (const Entry& entry : kMenu) {
    auto* item = engine::MenuItem::createWithText(entry.text, "", 32, std::bind_front(entry.callback, this));
    item->setPosition(windowCentre().x, entry.y);
    menu->addChild(item, 0, entry.text);
  }
  menu->setPosition(0, 0);
  addChild(menu, 1);

  auto* title = engine::Label::create("Hello World", "fonts/Marker Felt.ttf", 24);
  title->setPosition(windowCentre().x, windowSize().height - title->size().height);
  addChild(title, 1);

  pelora::WebDialog::getInstance()->preload(buildSetting("GAME_FORUM_PAGE"),
                                            [](bool) { pelora::WebDialog::getInstance()->show(); });
  pelora::CoreManager::setJumpCallback([](const std::string& text) { engine::log("jumpTo:" + text); });
  return true;
}

void HelloWorld::menuCheckOpcityCallback(engine::Node*) {
  const std::string report = pelora::SysConfig::getInstance()->getExtPath() + "errorTmx.txt";
  forEachMap([&report](const std::string& path, const engine::MapFile& map) {
    for (const engine::LayerData& layer : map.layers) {
      if (layer.opacity == 255) continue;
      // Opened for appending, once for each record, so that records of earlier runs stay in the
      // report and a second tap adds the same ones again.
      std::ofstream(report, std::ios::app)
          << engine::fillText(";ERROR:tmx:%s,layer:%s,opcity:%d\n", {path, layer.name, layer.opacity});
    }
  });
}

void HelloWorld::menuCheckTopCallback(engine::Node*) {
  forEachMap([](const std::string&, const engine::MapFile& map) {
    const engine::LayerData* top = map.layer("top");
    if (!top) return;
    for (const int id : top->ids) {
      const engine::ValueMap* properties = map.propertiesOf(id);
      // Id 0 is an empty cell and needs no type. For other ids a tile without any properties gives
      // null, which counts as a missing type too.
      if (id != 0 && !(properties && properties->contains("type"))) engine::log("error");
    }
  });
}

void HelloWorld::menuTestMapCallback(engine::Node*) {
  if (const BaseLevelInfo* level = AllLevelInfo::getInstance()->getBaseLevelInfoById(kTestLevel))
    SceneManager::getInstance()->replaceScene(GameScene::createScene(level, false, nullptr), kSceneLevel);
}

void HelloWorld::menuCloseCallback(engine::Node*) { engine::quit(); }
