#pragma once

#include <memory>
#include <string>

#include "Classes/scene/common/base_dialog.h"
#include "logic/grants.h"

class ActionConfig;
class ActionRankData;

// The result of a level of the activity: score, place, how far the next bracket is, and a reward if the
// activity gives one. Every way out leads to the activity's screen.
class ActivityAccount : public BaseDialog {
 public:
  enum class ShowType { firstScore = 0, noBest = 1, betterScore = 2, betterPlace = 3 };

  static ActivityAccount* create(int score, ShowType type) {
    return engine::createWith<ActivityAccount>(score, type);
  }
  using BaseDialog::init;
  virtual bool init(int score, ShowType type);

  // What it takes to reach the next better bracket of places; "" when there is nothing to say.
  static std::string bracketHint(const ActionConfig& config, const ActionRankData* ranking, int score);

 private:
  void showScores(int score, int place, ShowType type);
  bool offerReward();  // false when there is none
  void closeUpPanel();
  void onClickOK();
  void onClickShare();
  void onClickReward();

  Ui ui_;
  std::shared_ptr<ItemList> reward_ =
      std::make_shared<ItemList>();  // until it is granted; a share may outlive us
};
