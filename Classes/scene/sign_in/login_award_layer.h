#pragma once

#include "Classes/scene/common/base_dialog.h"

// The plain daily sign-in, a week at a time. It grants without waiting for the server. No screen opens it at
// present: the monthly calendar has taken its place.
class LoginAwardLayer : public BaseDialog {
 public:
  using BaseDialog::init;
  virtual bool init(bool quiet);  // false without a connection; a tip says so, unless it is to be quiet

 private:
  void bindButtons();
  void showEditionMarks();
  void promptToBindOnExit();
  void initUI();
  void drawSlot(int slot, int day, bool isTaken);
  bool isSigned() const;
  void take();
  void addReward();
  void showanim();

  Ui ui_;
  int todaySlot_ = 1;  // from 1, like the day
  int curDay_ = 0;     // on offer, or taken today; it goes on past 7
  bool hasTaken_ = false;
};
