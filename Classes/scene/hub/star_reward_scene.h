#pragma once

#include <functional>

#include "Classes/scene/hub/sliding_panel.h"

class CfgTreeinfo;

// The star panel at the right edge of the main screen: the next reward for stars, the tree's levels with the
// stars won in each, and three buttons that send the map somewhere.
class StarRewardScene : public SlidingPanel {
 public:
  static constexpr float kClosedFromRight = 338;  // where its origin stands
  enum class Jump { cloud, top, trunk };

  static StarRewardScene* create() { return engine::createWith<StarRewardScene>(); }
  StarRewardScene() : SlidingPanel(-302, 0.15f) {}
  bool init() override;
  void initEvt() override;

  void setCallFunc(std::function<void(Jump)> callback) { jumpCallback_ = std::move(callback); }
  void setBtnCallFunc(std::function<void()> callback) { toggleCallback_ = std::move(callback); }

 private:
  void toggle();
  void claim();
  void clickCell(int treeLevel);
  void updataList();
  void showNextReward();
  engine::Node* createRow(const engine::Panel& pattern, const CfgTreeinfo& levels, int treeLevel,
                          bool reached);
  void scrollToOwnLevel();
  void showDot(const char* jumpButton, bool shown);
  void updateTips();
  void onSlide(bool opening) override;

  Ui ui_;
  engine::ListView* list_ = nullptr;
  std::function<void(Jump)> jumpCallback_;
  std::function<void()> toggleCallback_;
};
