/*
 * Reads the looks of the tutorial's steps into a map by id, and shows or removes their overlays
 * when FTUEManager asks. The overlay itself is not remembered: it is found again by its tag on the
 * running scene, so one on another scene is out of reach.
 */
#include "Classes/scene/tutorial/ftui_manager.h"

#include <tinyxml2.h>

#include "Classes/scene/tutorial/ft_layer.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"

FTUIManager* FTUIManager::getInstance() {
  static FTUIManager& instance = *new FTUIManager;
  return &instance;
}

// FTUEManager gets a bare pointer to this object, which must therefore stay alive; getInstance()
// never deletes it.
FTUIManager::FTUIManager() { FTUEManager::getInstance()->setDelegate(this); }

// The order decides between files: an id that is in both keeps the look from the first.
void FTUIManager::parse() {
  steps_.clear();
  parseFile("ftue/ftui.xml");
  parseFile("activity/ftue/ftui.xml");
}

int FTUIManager::parseFile(const std::string& file) {
  // A file that can't be read becomes an empty text, which fails to parse and so ends in the same
  // error branch.
  const std::string text = engine::files().read(file).value_or("");
  tinyxml2::XMLDocument document;
  if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) {
    const std::string path = engine::files().fullPath(file);
    engine::log(engine::fillText("----------- FTUIManager::parseFile error!!!!!!!!!!!    file = %s ",
                                 {path.empty() ? file : path}));
    return -1;
  }
  for (auto* element = document.RootElement()->FirstChildElement("UI"); element;
       element = element->NextSiblingElement("UI")) {
    FTUIData step;
    step.init(element);
    // emplace() does not overwrite: a second element with the same id is dropped.
    steps_.emplace(step.id, step);
  }
  return 0;
}

FTLayer* FTUIManager::createFromId(int id) const {
  const auto found = steps_.find(id);
  return found == steps_.end() ? nullptr : FTLayer::create(found->second);
}

FTLayer* FTUIManager::getCurrentFTLayer() const {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  return scene ? dynamic_cast<FTLayer*>(scene->childByTag(ChildTag::tutorial)) : nullptr;
}

// The step must not be null here, unlike in finishFTUEUI(), which removes whatever overlay it
// finds.
bool FTUIManager::showFTUEUI(const FTUEData* step) {
  FTLayer* overlay = createFromId(step->id);
  engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  if (!overlay || !scene) return false;
  scene->addChild(overlay, FTLayer::kZ, ChildTag::tutorial);
  return true;
}

bool FTUIManager::finishFTUEUI(const FTUEData*) {
  FTLayer* overlay = getCurrentFTLayer();
  if (overlay) overlay->removeFromParent();
  return overlay != nullptr;
}
