#pragma once

#include <vector>

#include "Classes/scene/common/evt_layer.h"

namespace engine {
class Skeleton;
}

// Celebrates Logic::fruitGrab: the koala catches the fruit and the amount counts up. A plain grab then ends
// by itself; a lucky one climbs through its multipliers and waits to be closed or shared. It takes all
// touches.
class VisitGrabSucc : public EvtLayer {
 public:
  static VisitGrabSucc* create() { return engine::createWith<VisitGrabSucc>(); }
  bool init() override;
  void initEvt() override;
  void update(float) override;
  bool onTouchBegan(const engine::Touch&) override { return true; }

 private:
  void start();
  engine::Skeleton* addSkeleton(const char* path, engine::Vec2 place);
  void onShakeEnded();
  void onAnimationEnded(int track);
  void multiply();
  void playBanner(int track, const std::string& animation, bool loop);
  void showbtn();
  void close();

  Ui ui_;
  engine::Node* mask_ = nullptr;
  engine::Skeleton* koala_ = nullptr;
  engine::Skeleton* digits_ = nullptr;
  engine::Skeleton* banner_ = nullptr;
  engine::Skeleton* bannerText_ = nullptr;
  engine::DigitText* amount_ = nullptr;
  int grabbed_ = 0;
  int times_ = 1;
  std::vector<int> steps_;  // the multipliers that are still to be shown, the next one last
};
