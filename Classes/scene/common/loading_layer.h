#pragma once

#include <functional>

#include "Classes/scene/common/evt_layer.h"

namespace engine {
class Skeleton;
}

// The busy page. There is one for the whole game; it moves to the scene that runs when it is asked for,
// takes all touches while it shows, and offers a close button after 3 s.
//
// Making it also shows it. So the very first wait shows at once, with a still picture and the button.
class LoadingLayer : public EvtLayer {
 public:
  static LoadingLayer* getInstance();
  static LoadingLayer* create() { return engine::createWith<LoadingLayer>(); }
  bool init() override;

  // Shows the page after half a second, so that a short wait shows nothing. The callback is for when the
  // player closes the page; it stays until another one is given.
  static void startIndicator(std::function<void()> closed = {});
  static void pageShow();  // shows it at once
  static void cancelIndicator();

  void pauseSpine();
  void resumeSpine();
  void showCloseButton(bool visible) { closeButton_->setVisible(visible); }

  void onKeyReleased(int code) override;  // only once somebody has switched its keys on
  void cleanUp() override;

 private:
  void joinRunningScene(bool visibleAtOnce);
  void closeByPlayer();

  engine::Button* closeButton_ = nullptr;
  engine::Skeleton* spine_ = nullptr;
  std::function<void()> closed_;
};
