#pragma once

#include <array>
#include <vector>

#include "Classes/scene/common/base_dialog.h"
#include "net/replies/activity_replies.h"

class RankTable;

// The juice rankings among friends, in the country and in the sales channel, on a panel that slides up from
// the bottom of the event's main screen. It asks the server for nothing.
class ActionRankLayer : public BaseDialog {
 public:
  enum RANK_TYPE { kFriends = 1, kNation, kChannel };

  static ActionRankLayer* create() { return engine::createWith<ActionRankLayer>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int eventId, int value, int param,
                  const std::string& text) override;  // once for each event

  void MoveUp();
  void MoveDown();

 private:
  struct List {
    RankTable* table = nullptr;
    std::vector<ActivityRankInfo> rows;
    bool isStale = true;  // Logic's may have changed since it was shown
  };

  List& list(RANK_TYPE kind) { return lists_[static_cast<size_t>(kind - 1)]; }
  void MenuCallBack();
  void showTab(RANK_TYPE kind);
  void listChanged(RANK_TYPE kind);
  void updateList(RANK_TYPE kind);
  void setCell(const Ui& row, int place, RANK_TYPE kind);
  void showTotalJuice();
  void openLastReward();
  bool isResting() const { return ui_.find("btn_down/up")->isVisible(); }
  void slideTo(float y, bool rests);

  Ui ui_;
  std::array<List, 3> lists_;
  RANK_TYPE tab_ = kNation;
};
