#pragma once

#include "Classes/scene/friends/friend_table.h"

class PlayerInfo;

// The friend list (hao you: friends), by stars and with the player among them. A tap opens a row's details.
class HyScene : public FriendTable {
 public:
  static HyScene* create() { return engine::createWith<HyScene>(); }
  bool init() override;
  void initEvt() override;

 private:
  static constexpr int kNoRow = -1;

  void updataList();
  Ui makeRow(int position) override;
  float rowHeight(int position) const override;
  void rowTouched(int position) override;
  void addDetails(const Ui& row, const PlayerInfo& person, bool isOwn) const;

  bool offersVisits_ = false;
  bool saveFuncTimeOnClose_ = false;
  int expandedRow_ = kNoRow;
};
