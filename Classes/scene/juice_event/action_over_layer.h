#pragma once

#include <map>

#include "Classes/scene/common/base_dialog.h"

// The juice event's dialog of six pages. Those of a run are in action_over_layer.cpp, those of the rankings
// in action_rank_pages.cpp.
class ActionOverLayer : public BaseDialog {
 public:
  enum Page { kResult = 1, kQuit, kRules, kRankRewards, kCleared, kChannelReward };

  static ActionOverLayer* create(int page, float delay) {
    return engine::createWith<ActionOverLayer>(page, delay);
  }
  using BaseDialog::init;
  virtual bool init(int page, float delay);  // an unknown page stays empty
  void initEvt() override;
  int evtListener(int eventId, int value, int param, const std::string& position) override;

 private:
  void resultPage();
  void quitPage();
  void rulesPage();
  void clearedPage();
  void rankRewardsPage();
  void channelRewardPage();

  void showRunRewards(engine::Vec2 single, float firstOfTwo, float gap);
  void countInMedal();
  void medalUpPage(int level);
  void bindClaim();
  bool takesClaim(const char* button, bool needsNetwork);  // and then rests that button for a while
  void getReward(bool doubled);
  void grant(const std::map<int, int>& reward);
  void leave();  // to the event's main screen

  void showRankClaim();
  void getLastRankReward();
  void connectKefu();  // ke fu: customer service

  Ui ui_;
  bool awaitsVideo_ = false;
  bool isDoubled_ = false;
  bool isGranted_ = false;
};
