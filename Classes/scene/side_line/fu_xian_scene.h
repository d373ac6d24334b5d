#pragma once

#include <memory>
#include <optional>

#include "Classes/scene/common/evt_layer.h"
#include "framework/message_dispatcher.h"

class SideChests;
namespace engine {
class Scene;
}

// The map of the side line (fu xian): a button for each map of three levels, the player's head over the next
// one, chests, and the ways to ranking, medals, rules and lives. A finger drags and flings it.
class FuXianScene : public EvtLayer, public MessageDelegator {
 public:
  static engine::Scene* createScene();  // it is the child ChildTag::sceneLayer; the map's music starts
  static FuXianScene* create();
  FuXianScene();
  ~FuXianScene() override;
  bool init() override;
  void initEvt() override;
  void onEnter() override;
  void onExit() override;
  void msgHandler(Message* message) override;

  // After a win of the newest map the head jumps on, and may open the dialog of the next. It can be called
  // before the scene runs.
  void moveToNext(int mapNumber, bool autoOpen);

  void onTouchesBegan(const std::vector<engine::Touch>&) override;
  void onTouchesMoved(const std::vector<engine::Touch>& touches) override;
  void onTouchesEnded(const std::vector<engine::Touch>&) override;
  void onTouchesCancelled(const std::vector<engine::Touch>&) override;

 private:
  void bindControls();
  void showLives();
  engine::Button* levelButton(int map) const;
  engine::Vec2 placeOver(int map) const;
  void showLevelButtons();
  void initMapAndHeadPos();
  void bobMarker();
  void onClickLevel(int map);

  void bringIntoSight(float y, std::function<void()> then);
  void stopInRange();
  void endDrag(float fling);
  void moveBg(float speed);

  Ui controls_;
  Ui map_;
  engine::Node* holder_ = nullptr;  // of the map; its y scrolls
  std::unique_ptr<SideChests> chests_;
  std::optional<float> fingerY_;
  float lastStep_ = 0;
  bool isLeaving_ = false;
};
