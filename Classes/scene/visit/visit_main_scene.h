#pragma once

#include "Classes/scene/common/evt_layer.h"

class ActionTouchLayer;
class GongGaoNode;
class ScrollLayer;
class VisitImageLayer;
class VisitTreeLayer;
namespace engine {
class Scene;
}

// A visit to a friend's tree. Whoever pushes it, as kSceneVisit, has filled Logic::hyPlayer and its fellows
// and put the friend's skins on show.
class VisitMainScene : public EvtLayer {
 public:
  static engine::Scene* createScene();
  static VisitMainScene* create() { return engine::createWith<VisitMainScene>(); }
  VisitMainScene() : EvtLayer("ui_visitmap") {}
  bool init() override;
  void initEvt() override;
  void update(float) override { showFruit(); }

 private:
  void loadMenuLayer();
  void addGrabTip();
  void addFeed();
  void shouLy();
  void showFruit();
  void scrollToCrown();
  void onGrabbed();
  void countTreeFruitDown();
  void onGrabOverlayClosed();
  void leave();

  VisitTreeLayer* tree_ = nullptr;
  ScrollLayer* scroller_ = nullptr;
  Ui menu_;
  engine::Node* grabTip_ = nullptr;
  GongGaoNode* notices_ = nullptr;
  VisitImageLayer* feed_ = nullptr;  // both null while the server has the boards off
  ActionTouchLayer* swipes_ = nullptr;
};
