#pragma once

#include <set>

#include "Classes/scene/friends/friend_table.h"

// Deletes the friends whom the player ticks. Who has been away longest is on top.
class HyDelScene : public FriendTable {
 public:
  static HyDelScene* create() { return engine::createWith<HyDelScene>(); }
  bool init() override;
  void initEvt() override;

 private:
  Ui makeRow(int position) override;
  void deleteTicked();
  void updateDeleteList();

  std::set<int> selectedRows_;
};
