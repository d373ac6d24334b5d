#pragma once

#include <map>
#include <string>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/friends/ladder_scroll.h"

namespace engine {
class Scene;
}

// The invitation ladder (yao qing: to invite), a greenhouse with a pot for each player who came by the
// player's link. His flower grows with his level, and each of its four heights pays diamonds once. Logic pays
// them, also when the screen has gone before the reply.
class HyYqLayer : public EvtLayer {
 public:
  static engine::Scene* createScene();
  static HyYqLayer* create() { return engine::createWith<HyYqLayer>(); }
  bool init() override;
  void initEvt() override;

  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchMoved(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;
  void onTouchCancelled(const engine::Touch& touch) override { onTouchEnded(touch); }

 private:
  void initButtons();
  void initTopLayer();
  void initMiddleLayer();
  void initBottomLayer();
  void showRules();
  void flushItem(const std::string& friendId);
  void updatePos();

  LadderScroll scroll_;
  float lastTouchX_ = 0;
  std::map<std::string, Ui> columns_;  // by friend
  engine::Node* top_ = nullptr;
  engine::Node* middle_ = nullptr;
  engine::Node* bottom_ = nullptr;
};
