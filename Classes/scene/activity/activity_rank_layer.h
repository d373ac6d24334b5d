#pragma once

#include <optional>
#include <vector>

#include "Classes/scene/activity/cycle_reward.h"
#include "Classes/scene/common/base_dialog.h"
#include "net/replies/action_replies.h"

class ActionTouchLayer;
class RankTable;

// The final rankings of the activity, a page for each cycle, with the claim of the player's reward.
class ActivityRankLayer : public BaseDialog {
 public:
  static ActivityRankLayer* create() { return engine::createWith<ActivityRankLayer>(); }  // null in cycle 1
  bool init() override;
  void initEvt() override;

  void moveLeft() { slideTo(curPage_ + 1); }
  void moveRight() { slideTo(curPage_ - 1); }
  void updateRqBtn(int cycle);  // shows its page

  static bool canGetRank(int cycle);  // its list is final: an hour after its end

 private:
  struct Page {
    RankTable* table = nullptr;
    std::optional<ActionRankData> list;
    bool isFilled = false;

    int entries() const { return list ? static_cast<int>(list->entries.size()) : 0; }
    int ownPlace() const { return list ? list->getMyRankLevel() : 0; }
  };

  Page& page(int cycle) { return pages_[cycle - 1]; }
  int cycleCount() const { return static_cast<int>(pages_.size()); }
  void initUI();
  bool takeNewLists();  // whether that of the shown page was among them
  void fillTable(int cycle);
  void setCell(const Ui& row, int place, int cycle);
  void showDots();
  void showDateTabs();
  void showClaim();
  void slideTo(int cycle);
  void getReward(cycle_reward::Mode mode);

  Ui ui_;
  std::vector<Page> pages_;
  ActionTouchLayer* touchLayer_ = nullptr;
  int curPage_ = 1;
  bool canMove_ = true;
};
