/*
 * Offers two ways on from the introduction: to the skin screen, or to the level that was waiting.
 * Both first set the page's open state to 1. A level of 0 makes the second way a plain close.
 */
#include "Classes/scene/skins/zb_layer.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/skins/skins_layer.h"
#include "Classes/scene/tree/tree_screens.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

bool ZbLayer::init(int level) {
  if (!BaseDialog::init()) return false;
  pendingLevel_ = level;
  const Ui ui = loadContent("ui/xctk_1");
  ui.onClick("btn_go", [this] { goToSkins(); });
  ui.onClick("btn_guanbi", [this] { goOn(); });
  return true;
}

void ZbLayer::goToSkins() {
  using namespace engine;
  Logic::getInstance()->setPageOpenState(kPage, 1);
  PopWindowManager::getInstance()->clearWindows();
  closeLayer();
  const auto open = [] {
    SkinsLayer* skins = SkinsLayer::create();
    Logic::getInstance()->dispatchEvent(Event::skinScreenOpened, 0);
    addToScene(skins, 1000, 0);
  };
  // The running scene carries the delay because this dialog is being closed. The callback captures
  // nothing of the dialog, so it can run after the dialog has gone.
  SceneManager::getInstance()->getRunningScene()->run(sequence({wait(0.29f), call(open)}));
}

void ZbLayer::goOn() {
  Logic::getInstance()->setPageOpenState(kPage, 1);
  if (pendingLevel_ > 0) treeScreens::openLevel(pendingLevel_, 0.1f, ChildTag::featureIntro);
  closeLayer();
}
