/*
 * Shows a dialog with two ways out, to the friends page or on to the pending level. Either way the
 * page is marked as opened before the dialog closes.
 */
#include "Classes/scene/visit/zao_fang_layer.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/tree/tree_screens.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

bool ZaoFangLayer::init(int level) {
  if (!BaseDialog::init()) return false;
  pendingLevel_ = level;
  const Ui ui = loadContent("ui/xctk_2");
  ui.onClick("btn_go", [this] { goToFriends(); });
  ui.onClick("btn_guanbi", [this] { goOn(); });
  return true;
}

void ZaoFangLayer::goToFriends() {
  using namespace engine;
  Logic& logic = *Logic::getInstance();
  logic.setPageOpenState(kPage, 1);
  const auto prepare = call([&logic] {
    logic.nt_friends_treetime();
    logic.nt_friendlist_ifneed();
    logic.pageLoading(true);
  });
  const auto open = call([&logic] {
    addToScene(treeScreens::friends(), 0, 0);
    logic.pageLoading(false);
  });
  // The sequence runs on the scene because the dialog closes at once and could not carry it. Its
  // steps capture only the Logic singleton, not this dialog. The requests go out after 0.29
  // seconds and the page opens 0.1 seconds later.
  SceneManager::getInstance()->getRunningScene()->run(sequence({wait(0.29f), prepare, wait(0.1f), open}));
  closeLayer();
  PopWindowManager::getInstance()->clearWindows();
}

void ZaoFangLayer::goOn() {
  Logic::getInstance()->setPageOpenState(kPage, 1);
  // A level of 0 just closes the dialog.
  if (pendingLevel_ >= 1) treeScreens::openLevel(pendingLevel_, 0.1f, ChildTag::featureIntro);
  closeLayer();
}
