#pragma once

#include "Classes/scene/common/evt_layer.h"

namespace engine {
class Scene;
}

// The main screen of the juice event: time, juice and lives, the way into a run, and the event's dialogs.
// All that it shows is Logic's actionInfo.
class ActionScene : public EvtLayer {
 public:
  static engine::Scene* createScene();
  static ActionScene* create() { return engine::createWith<ActionScene>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int eventId, int value, int param, const std::string& text) override;

  void updateBtn();  // shows the play button that fits the lives and the ways to get one

 private:
  void initUI();
  void menuHandle();
  void timeUpdate();
  bool buttonClock();  // false within a second of the last tap that it let through
  void play();
  void buyLifeAndPlay(bool forDiamonds);
  void joinBuyPage();
  void showResultPage(int flag);

  Ui ui_;
  bool buttonsListen_ = true;
};
