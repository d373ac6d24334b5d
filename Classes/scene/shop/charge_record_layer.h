#pragma once

#include <cstdint>

#include "Classes/scene/common/base_dialog.h"

// Lists the payments that Logic knows when it opens. It asks the server for nothing.
class ChargeRecordLayer : public BaseDialog {
 public:
  static ChargeRecordLayer* create() { return engine::createWith<ChargeRecordLayer>(); }
  bool init() override;

  static std::string l2time(uint64_t seconds);  // "2026-03-04 10:00", always in UTC+8

 private:
  void initUI();
  void onClickClearRecord();  // until the list is next fetched or loaded

  Ui ui_;
};
