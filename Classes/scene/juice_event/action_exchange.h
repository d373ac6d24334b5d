#pragma once

#include "Classes/scene/common/base_dialog.h"
#include "logic/grants.h"

namespace engine {
class Skeleton;
}

// The five tiers of rewards that the juice of an event earns, beside a glass that fills. One button takes all
// that are reached. What the last event still owes is offered on a page above. Tiers count from 0.
class ActionExchange : public BaseDialog {
 public:
  static ActionExchange* create() { return engine::createWith<ActionExchange>(); }
  bool init() override;

  int getRecentLevel() const;  // the glass's animation, from 11 (empty) to 1 (full): two for each tier

 private:
  void initUI();
  void initReward();
  Ui cell(int tier) const;
  void claim();
  void rewardMotion(int firstTier, int end);
  void flyItem(int tier, int index, engine::Node* bag);
  void getLastReward();
  void lastRewardPage(const ItemList& rewards);
  void claimLastReward(const Ui& page);

  Ui ui_;
  engine::Node* page_ = nullptr;  // 640 x 1136, in the window's middle
  engine::Skeleton* button_ = nullptr;
};
