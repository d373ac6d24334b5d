/*
 * A text with one identifier to a line is built by describe() and laid out by init() in a square
 * with a button below it. The layer is on no scene until show() is called.
 */
#include "Classes/scene/common/app_info_layer.h"

#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/color_layer.h"
#include "engine/widgets/menu.h"
#include "source/pelora/core/sys_config.h"

namespace {

constexpr int kTag = 20129;
constexpr float kSide = 400;

std::string describe(const std::string& extra) {
  pelora::SysConfig& system = *pelora::SysConfig::getInstance();
  std::string text = "package: " + system.getPackageName();
  text += "\nprjid: " + system.getPrjId();
  text += "\nmmChannelID: " + system.getMmId();
  text += "\nimsi: " + system.getImsi();
  text += "\nmacaddress: " + system.getMac();
  text += "\nlsn: " + system.getLsn();
  text += "\nappid: " + system.getAppId();
  text += "\nappver: " + system.getAppVersion();
  return extra.empty() ? text : text + "\nextra: " + extra;
}

}  // namespace

AppInfoLayer* AppInfoLayer::create(const std::string& extra) {
  return engine::createWith<AppInfoLayer>(extra);
}

bool AppInfoLayer::init(const std::string& extra) {
  if (!Layer::init()) return false;
  engine::ColorLayer* square = engine::ColorLayer::create({0, 0, 0, 160}, {kSide, kSide});
  // The square is placed by its lower left corner, so half a side is taken off: a window centre of
  // (320, 480) gives (120, 280).
  square->setPosition(windowCentre() - engine::Vec2{kSide / 2, kSide / 2});
  addChild(square);

  engine::Label* label = engine::Label::create(describe(extra), "Arial", 20);
  // With the box as large as the square, the alignment centres the text in the whole of it.
  label->setBox(square->size());
  label->setAlignment(engine::Align::center, engine::Align::center);
  label->setPosition(kSide / 2, kSide / 2);
  square->addChild(label, 0, "app_info");

  engine::MenuItem* close = engine::MenuItem::createWithText(
      "Close", "Arial", 32, [this](engine::MenuItem* item) { _menuCloseCallback(item); });
  close->setPosition(kSide / 2, 50);
  engine::Menu* menu = engine::Menu::create({close});
  // With the menu at the corner of the square, the button's position of (200, 50) counts from that
  // corner too.
  menu->setPosition(0, 0);
  square->addChild(menu);
  return true;
}

void AppInfoLayer::show() { EvtLayer::addToScene(this, 10000, kTag); }
