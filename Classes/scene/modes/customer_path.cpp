/*
 * Shows a koala and a thought bubble, which stays hidden until showTargets() and fades when the
 * level is won. No flight changes its order, as launch() refuses them all; the page count is set
 * from outside through setPathCount().
 */
#include "Classes/scene/modes/customer_path.h"

#include "Classes/scene/modes/pop_in.h"
#include "Classes/scene/play/pictures.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

CustomerPath* CustomerPath::create(const BaseLevelInfo* level) { return createWith<CustomerPath>(level); }

bool CustomerPath::init(const BaseLevelInfo* level) {
  static constexpr Clip kClips[] = {
      {arrive, "standby_1"},
      {idle, "standby_1"},
      {fidget, "standby_2"},
      {win, "win", 1, 204, "win"},
      {lose, "lose_start", 1, 205, "lose_loop"},
  };
  initKind(*level, {"7", "spine/animal/Mkoala", kClips});

  // The smallest puff of the thought carries the others.
  targetPanel =
      addPicture(*this, "ui/fuxian/ddqp03.png", {-70, 42 - Logic::getInstance()->getBangHeight2()}, 2);
  targetPanel->setAnchor({1, 0});
  targetPanel->setName("CollectBG");
  // The other puffs and the child are children of this picture, so the fade in playWin() reaches
  // them only through this setting.
  targetPanel->setCascadesOpacity(true);
  targetPanel->setVisible(false);
  addPicture(*targetPanel, "ui/fuxian/ddqp02.png", {-20, 19}, 2)->setName("CollectBG1");
  addPicture(*targetPanel, "ui/fuxian/ddqp01.png", {-52, 76}, 2)->setName("CollectBG2");
  child = addPicture(*targetPanel, "ui/fuxian/ddtx.png", {-52, 73}, 5);
  child->setName("Target");
  return true;
}

void CustomerPath::showTargets() {
  popIn(*targetPanel);
  popInIcon(*child);
}

void CustomerPath::playWin() {
  targetPanel->run(fadeOut(0.2f));
  setVisible(true);
  // The state is set by hand because the clips below go straight to the skeleton, without
  // setAnimation().
  animState = win;
  skeleton->clearTracks();
  skeleton->play(win, "win_start", false);
  skeleton->queue(win, "win_loop", true);
}
