#include "Classes/scene/hub/sliding_panel.h"

#include <cmath>

#include "engine/stage/actions.h"

bool SlidingPanel::init() {
  if (!EvtLayer::init()) return false;
  setTouchDefault(true);
  return true;
}

bool SlidingPanel::onTouchBegan(const engine::Touch&) {
  hideMenu();
  return false;
}

void SlidingPanel::setGround(engine::Widget* ground) {
  ground_ = ground;
  ground->setVisible(false);
  // It takes its touches, or they would reach the buttons that it covers.
  ground->setTouchEnabled(true);
  ground->setPressHandler([this](engine::Widget*, engine::TouchPhase) { hideMenu(); });
}

bool SlidingPanel::hideMenu() {
  if (!isOut()) return false;
  doAction();
  return true;
}

// All its moves are relative, so that they add up with those of MainScene::hidemenu().
void SlidingPanel::doAction() {
  using namespace engine;
  if (state_ == State::sliding) return;
  const bool opening = std::exchange(state_, State::sliding) == State::closed;
  const float way = opening ? wayIn_ : -wayIn_;
  const float bounce = std::copysign(26.f, way);
  ground_->setVisible(true);
  run(sequence({moveBy(opening ? 0.2f : closingSeconds_, {way, 0}), moveBy(0.08f, {bounce, 0}),
                moveBy(0.08f, {-bounce, 0}), call([this, opening] {
                  ground_->setVisible(opening);
                  state_ = opening ? State::open : State::closed;
                })}));
  onSlide(opening);
}
