#pragma once

#include <memory>

#include "Classes/scene/common/base_dialog.h"

class BaseLevelInfo;
class RankDock;

// The dialog before a map of the side line. Playing costs one of its lives, and begins only when the server
// has taken that.
class FuXianPlayLayer : public BaseDialog {
 public:
  static FuXianPlayLayer* create(int map);  // null for a map below 1
  FuXianPlayLayer();
  ~FuXianPlayLayer() override;
  using BaseDialog::init;
  virtual bool init(int map);
  void initEvt() override;

  int map() const { return map_; }

 private:
  enum class Phase { idle, awaitingServer, leaving };

  void onClickClose();
  void onClickPlay();
  void nt_FxDataSubmit(int life);
  void stopWaiting();
  void doPlayAction();

  int map_ = 1;
  const BaseLevelInfo* level_ = nullptr;  // its first
  Phase phase_ = Phase::idle;
  Ui ui_;
  std::unique_ptr<RankDock> ranks_;
};
