#pragma once

#include <string>
#include <vector>

#include "Classes/scene/tutorial/ftui_data.h"
#include "engine/input/layer.h"
#include "framework/views/touch_listener.h"

namespace engine {
class DrawNode;
class Label;
class Skeleton;
}  // namespace engine

// The overlay of a tutorial step: a dark mask with holes, a speech that is typed out, a finger that shows
// what to do, and a button to skip the rest; or else a page that teaches a rule. It decides for each touch
// whether it ends the step, reaches the screen below, or does nothing.
class FTLayer : public engine::Layer, public ::TouchListener {
 public:
  static constexpr int kZ = 100;

  static FTLayer* create(const FTUIData& step) { return engine::createWith<FTLayer>(step); }
  using Layer::init;
  virtual bool init(const FTUIData& step);

  const FTUIData& step() const { return step_; }

  void onEnter() override;
  void onExit() override;
  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;

 private:
  // Where a touch counts. Holes that are only there to be looked through are not kept.
  struct Hole {
    engine::Rect area;
    bool isRound = false;
    bool isHeld = false;  // its finger presses and holds, instead of tapping
    bool contains(engine::Vec2 point) const;
  };

  void addTeachingPage(const FTWidgetData& page);
  void addWidgets();
  void addWidget(const FTWidgetData& widget);
  void cutHole(const FTWidgetData& widget);
  std::vector<engine::Vec2> cutCells();  // gives the middles of those that may be moved
  void addSkipButton();
  void appear(engine::Node* mask);

  void pointAt(const std::string& key, engine::Vec2 point, bool holds);
  void pointAtCells(std::vector<engine::Vec2> middles);
  engine::Skeleton* addFinger(engine::Vec2 point, int z);

  void startTyping();
  void showTyped(int characters);
  int speechLength() const;

  FTUIData step_;
  engine::DrawNode* stencil_ = nullptr;
  std::vector<Hole> holes_;
  engine::Label* speechLabel_ = nullptr;
  std::string speech_;
  int typed_ = 0;            // characters of it
  bool isOperable_ = false;  // although it is still hidden
  bool finishesOnLift_ = false;
};
