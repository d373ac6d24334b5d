// Draws a UI file as the game would, without the game's code; scripts/show runs it in the project's root:
//   screen_picture FILE.csb PICTURE.png zh|en HEIGHT [NAME…]
// Each NAME is a node that is shown though the file hides it; "-NAME" hides one, "NAME=TEXT" sets its
// text or picture.

#include <cstdlib>
#include <iostream>
#include <string>

#include "engine/draw/color_layer.h"
#include "engine/draw/screen.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"
#include "engine/stage/stage.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "engine/widgets/ui_file.h"

namespace {

using namespace engine;

void chooseEdition(bool english) {
  if (english) setFileSource(looseFiles("", {"assets/en/", "assets/"}));
  ValueMap texts = readPropertyList(english ? "config/en.xml" : "config/zh.xml");
  if (!english) texts.merge(readPropertyList("activity/config/zh.xml"));
  setUiTexts([texts](const std::string& key) { return valueAt(texts, key).asText(); });
}

void change(Node& node, const std::string& wish) {
  const size_t sign = wish.find('=');
  if (wish == "-" + node.name()) node.setVisible(false);
  if (wish.substr(0, sign) == node.name()) {
    node.setVisible(true);
    if (sign != std::string::npos) {
      if (auto* text = dynamic_cast<AnyText*>(&node)) text->setText(wish.substr(sign + 1));
      if (auto* image = dynamic_cast<Image*>(&node)) image->load(wish.substr(sign + 1));
    }
  }
  for (const Held<Node>& child : node.children()) change(*child, wish);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 5) {
    std::cerr << "usage: screen_picture FILE.csb PICTURE.png zh|en HEIGHT [NAME...]\n";
    return 2;
  }
  chooseEdition(std::string(arguments[3]) == "en");
  Screen::Options options;
  options.height = std::atoi(arguments[4]);
  options.waitsForDisplay = false;
  const auto screen = Screen::open(options);
  if (!screen) return 1;
  Stage& stage = Stage::get();
  stage.setFrameSize(screen->sizeInPixels());
  stage.setDesignSize({640, 1136}, Fit::fixedWidth);

  Panel* root = loadUi(std::string(arguments[1]).substr(0, std::string(arguments[1]).rfind(".csb")));
  if (!root) {
    std::cerr << "can't read " << arguments[1] << "\n";
    return 1;
  }
  for (int i = 5; i < count; ++i) change(*root, arguments[i]);
  const Size window = stage.windowSize();
  const bool isSmall = root->size().height < 1136;  // a row, say: on a dialog's paper
  if (isSmall)
    root->setPosition({(window.width - root->size().width) / 2, (window.height - root->size().height) / 2});
  Scene* scene = Scene::create();
  scene->addChild(ColorLayer::create(isSmall ? Color{255, 243, 214, 255} : Color{46, 66, 62, 255}, window));
  scene->addChild(root);
  stage.scenes.run(scene);
  for (int i = 0; i < 3; ++i) stage.frame(1 / 60.f);
  screen->draw();
  std::cout << root->size().height << std::endl;
  std::_Exit(screen->savePicture(arguments[2]) ? 0 : 1);
}
