/*
 * Brings a launched game to the state a story starts from: a bare scene, a guest login, then
 * progress written straight into the Logic singleton. The order counts: the login and its requests
 * are given frames to be answered first, and the levels, diamonds and fruit are set, saved and
 * submitted after that.
 */
#include "tests/story/prepared_save.h"

#include "Classes/config/config_tree.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/ftui_manager.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

// Requests go out one after the other, at least one in two frames.
void waitForReplies(Player& player) { player.frame(40); }

void passLevels(Logic& logic, int last) {
  const ConfigTree& tree = *ConfigTree::getInstance();
  // The tree grows level by level until its stage limit reaches the wanted level or it can't grow
  // further; one that is tall enough stays as it is.
  while (logic.player.getTreeLv() < tree.getMaxLv() && tree.getMaxStageByLv(logic.player.getTreeLv()) < last)
    logic.player.setTreeLv(logic.player.getTreeLv() + 1);
  // Begins above the present top level, so older records are kept: from 3 to 5 it adds 4 and 5.
  // With last at 0 it adds nothing.
  for (int level = logic.player.getToplv() + 1; level <= last; ++level) {
    const auto result = engine::Held<PassRec>::adopt(new PassRec);
    result->setLv(level);
    result->setStar(3);
    result->setScore(20000 + 500 * level);
    result->setPassNumb(1);
    logic.passList.records[level] = result;
    logic.player.setToplv(level);
  }
  logic.player.setStar(logic.genstarnumb(0));
  logic.player.setTreelength(logic.gentreeheight());
  logic.__savefile(SaveKind::passList);
}

}  // namespace

engine::Scene* createMeadow() {
  engine::Scene* scene = engine::Scene::create();
  auto* picture = engine::Image::create("ui/kit/backdrop.jpg");
  picture->setPosition(windowCentre());
  scene->addChild(picture, -1);
  return scene;
}

void logInAndPrepare(Player& player, const Start& start) {
  SceneManager::getInstance()->replaceScene(createMeadow(), kSceneMain);
  Logic& logic = *Logic::getInstance();
  logic.init();
  FTUIManager::getInstance()->parse();  // as the title does
  if (!start.tutorial) FTUEManager::getInstance()->resetAllLocalProgress();
  logic.nt_time();
  logic.login();
  if (start.online) player.waitUntil("the guest is logged in", [&logic] { return logic.getIsLogin(); });
  logic.nt_buttoncontrol();
  waitForReplies(player);

  // An optional that holds 0 still counts as a wish, so a story can ask for no diamonds at all.
  if (start.passed == 0 && !start.diamonds && !start.fruit) return;
  passLevels(logic, start.passed);
  if (start.diamonds) logic.player.setDiamond(*start.diamonds);
  if (start.fruit) logic.player.setFruit(*start.fruit);
  logic.saveplayer();
  logic.nt_submitdata(true, true);
  player.frame(4);
}
