#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/scene/common/base_dialog.h"
#include "logic/grants.h"

// The calendar of seven rewards for logging in day after day. A run lasts for eight days, counted in UTC+8;
// the main screen begins a new one for a player who was away for too long.
class ContinueLoginLayer : public BaseDialog {
 public:
  static constexpr const char* kTable = "config/ConfigContinueLogin.csv";

  // Null without a connection (a tip says so), before the state has come, and when the run is over.
  static ContinueLoginLayer* create() { return engine::createWith<ContinueLoginLayer>(); }
  bool init() override;
  void initEvt() override;
  void onEnter() override;
  void update(float) override;  // the countdown

  static bool canShow();  // the server has it on, and the run is not over
  // The calendar day of a time, since 1970 and as "20190305". A time that can't be one counts as 0.
  static int dayOf(uint64_t seconds);
  static std::string l2time(uint64_t seconds);

 private:
  bool initUI();  // false when the run is over
  void sendFirstDate();
  void showEndDate();
  void showItemsOf(int day);
  void drawDay(int day);
  Ui cell(int day) const;
  void onClickGet();

  Ui ui_;
  std::vector<ItemList> days_;
  bool hasSentFirstDate_ = false;
};
