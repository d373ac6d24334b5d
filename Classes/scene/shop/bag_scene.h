#pragma once

#include "Classes/scene/common/base_dialog.h"

struct Tool;

// What the player holds, four to a row. A tap on an item opens its BagItemDetail.
class BagScene : public BaseDialog {
 public:
  static BagScene* create() { return engine::createWith<BagScene>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int eventId, int value, int param, const std::string& text) override;

 private:
  void updateItems();
  void fillSlot(const Ui& slot, const Tool& entry, size_t column);
  void openDetail(const engine::Node& slot, const Tool& entry, size_t column);

  Ui ui_;
  engine::ListView* itemList_ = nullptr;
};
