/*
 * Decides how a wish for the next tree level is met and carries out the rise itself. Both
 * functions do nothing unless canup() holds.
 */
#include "Classes/scene/tree/tree_upgrade.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/tree/treeup_tip.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

bool upgradeTree() {
  Logic& logic = *Logic::getInstance();
  return logic.canup() && logic.treeup(0) == 1;
}

void offerTreeUpgrade(UpgradeOffer how) {
  Logic& logic = *Logic::getInstance();
  if (!logic.canup()) return;
  const bool isOpen = SceneManager::getInstance()->getRunningScene()->childByTag(ChildTag::treeUpgrade);
  // Asked for whenever queued; with "now", only if the dialog is closed and the stars do not
  // suffice.
  if (how == UpgradeOffer::queued || !(isOpen || logic.starCanUp())) logic.nt_msglist();  // friends' help
  // Stars come before the dialog, even when it is open.
  if (logic.starCanUp()) return logic.dispatchEventDelay(Event::upgradeTreeWithStars, 0);
  if (isOpen) return;

  TreeupTip* dialog = TreeupTip::create();
  if (how == UpgradeOffer::now) return EvtLayer::addToScene(dialog, 0, ChildTag::treeUpgrade);
  dialog->popNextWindows();
  PopWindowManager::getInstance()->addWindowToMainScene(dialog, PopWindowManager::PopWindowOrder::treeUpgrade,
                                                        0, ChildTag::treeUpgrade);
}
