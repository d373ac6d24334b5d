#pragma once

#include <memory>

#include "Classes/scene/common/base_dialog.h"

class BaseLevelInfo;
class BoosterPicker;
class RankDock;

// The dialog before a level of the main line: who waits there, three boosters to choose from, the level's
// rankings, and the button that pays for it all and starts.
class GameReadyLayer : public BaseDialog {
 public:
  // fromLevel is 1 over the scene of a level, which is then replaced or left, and 0 over the map. It opens
  // after the delay. The caller adds it to the running scene.
  static GameReadyLayer* create(int levelNumber, int fromLevel, float delay);
  GameReadyLayer();
  ~GameReadyLayer() override;
  using BaseDialog::init;
  virtual bool init(int levelNumber, int fromLevel, float delay);

  void onEnter() override;
  void update(float) override;
  virtual void closeLayer();  // and the ad that lies over it

  int levelNumber() const { return levelNumber_; }

 private:
  void showTutorialOrAd();
  void watchVideo();
  void giveUp();
  void start();
  bool payForStart();
  void flyLifeToButton();

  int levelNumber_ = 0;
  bool isOverLevel_ = false;
  bool isLeaving_ = false;  // closed, or paid and waiting for the life to land
  const BaseLevelInfo* level_ = nullptr;
  Ui ui_;
  std::unique_ptr<BoosterPicker> boosters_;
  std::unique_ptr<RankDock> ranks_;
};
