#pragma once

#include "Classes/scene/common/base_dialog.h"

// More fruit: the three packs of fruit to use or to buy, and one offer. It tells its opener nothing; the
// player repeats what he could not pay for.
class AddFruit : public BaseDialog {
 public:
  // With a price, it shows how far the player is from that.
  static AddFruit* create(int need = 0) { return engine::createWith<AddFruit>(need); }
  using BaseDialog::init;
  bool init(int need);
  void initEvt() override;
  int evtListener(int eventId, int value, int param, const std::string& text) override;

  virtual int getNeed() const { return need_; }
  virtual void setNeed(int need) { need_ = need; }

 private:
  void initUI();
  void updateUI();
  void showNeed();
  void useTool(int row);  // rows count from 1
  void buy(int row);
  Ui rowOf(int row) const;

  Ui ui_;
  int need_ = 0;
};
