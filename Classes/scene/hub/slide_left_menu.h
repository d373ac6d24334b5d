#pragma once

#include <vector>

#include "Classes/scene/hub/sliding_panel.h"

// The side menu: twelve buttons of its own, named by their ButtonId, and any that the server moves here from
// the main screen. Its toggle has a red dot while a button in it has one.
class SlideLeftMenu : public SlidingPanel {
 public:
  static constexpr float kWidth = 230;

  static SlideLeftMenu* create() { return engine::createWith<SlideLeftMenu>(); }
  SlideLeftMenu() : SlidingPanel(kWidth, 0.1f) {}
  bool init() override;
  void initEvt() override;

  engine::Node* frame() const { return ground(); }  // the parent of the buttons
  const std::vector<engine::Node*>& menuButtons() const { return menuButtons_; }
  void addNodeToFrame(engine::Node* node, int slot);  // 1 to 12; with another one, or null, it does nothing
  void sortButtons(std::vector<engine::Node*> buttons);  // those of them that show fill the slots

 private:
  struct Entry;

  void tap(const Entry& entry);
  void updateButtons();
  void updateTips();
  void onSlide(bool opening) override;
  Ui button(const char* id) const;

  Ui toggleButton_;
  std::vector<engine::Vec2> slotPositions_;
  std::vector<engine::Node*> ownButtons_;  // wherever they stand now
  std::vector<engine::Node*> menuButtons_;
};

bool isTurntableOffered();  // by the channel, and its prizes are known
