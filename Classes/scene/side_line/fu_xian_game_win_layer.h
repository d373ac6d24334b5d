#pragma once

#include <memory>

#include "Classes/scene/common/base_dialog.h"

class BaseGameLayer;
class RankDock;

// All three stages of a side-line map are won. Making it is what records the progress. Both ways out lead to
// the side line's map, after the ceremony for a new medal.
class FuXianGameWinLayer : public BaseDialog {
 public:
  static FuXianGameWinLayer* create(BaseGameLayer* level);
  FuXianGameWinLayer();
  ~FuXianGameWinLayer() override;
  using BaseDialog::init;
  virtual bool init(BaseGameLayer* level);

 private:
  bool showXunZhang();  // false when no ceremony is due; each medal has one on a device
  void leave(bool playsOn);

  int map_ = 1;
  Ui ui_;
  std::unique_ptr<RankDock> ranks_;
};
