#pragma once

#include <vector>

#include "Classes/scene/common/base_dialog.h"

// Shows one prize, or up to three side by side, and lets them fly off on a tap. It grants nothing.
// Make it with engine::createWith(), which gives null for unknown items and lists that do not fit.
class TurnTableRewardTip : public BaseDialog {
 public:
  static constexpr int kFromStageChest = 1;

  using BaseDialog::init;
  virtual bool init(int id, int count);
  virtual bool init(std::vector<int> ids, std::vector<int> counts) { return init(ids, counts, false); }
  virtual bool init(std::vector<int> ids, std::vector<int> counts, bool flyOut);

  // With any but 0, the backdrop of a single prize fades as it flies.
  virtual int getFrom() const { return from_; }
  virtual void setFrom(int from) { from_ = from; }

 private:
  bool load();
  void onFirstTap(std::function<void()> handler);
  void flyOne(int id, int count);

  Ui ui_;
  int from_ = 0;
  bool tapped_ = false;
};
