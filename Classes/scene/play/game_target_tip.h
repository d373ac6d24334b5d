#pragma once

#include <functional>

#include "Classes/config/task_target.h"
#include "Classes/scene/common/base_dialog.h"

// The panel that drops in at the start of a level, says what it is about, and falls out again. While it holds
// still, a touch sends it away.
class GameTargetTip : public BaseDialog {
 public:
  // The count is that of the orders, or of the chestnuts.
  static GameTargetTip* create(LevelModeType mode, int count);
  using BaseDialog::init;
  virtual bool init(LevelModeType mode, int count);

  virtual void setDownCall(std::function<void()> call) {
    downCall = std::move(call);
  }  // when it starts to leave
  void startMove();
  bool onTouchBegan(const engine::Touch&) override;

 private:
  enum class TouchState { arriving, holding, leaving };

  void startLeaving();

  TouchState touchState = TouchState::arriving;
  std::function<void()> downCall;
};
