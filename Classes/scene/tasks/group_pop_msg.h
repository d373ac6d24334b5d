#pragma once

#include "Classes/scene/common/evt_layer.h"

// The popups of the team tasks. Each lies over the scene to which it is added, and takes itself off.
class GroupPopMsg : public EvtLayer {
 public:
  enum Kind {
    kInvitation = 0,  // the one that Logic holds
    kGroupInfo = 1,   // with the way out of the group
    kReward = 2,
    // Notices that no screen opens yet
    kGroupFull,
    kMemberInfo,
    kTaskStarted,
    kLeftGroup,
  };

  static GroupPopMsg* create(Kind kind) { return engine::createWith<GroupPopMsg>(kind); }
  using EvtLayer::init;
  bool init(Kind kind);

 private:
  void initUI_yq(const Ui& ui);
  void initUI_reward(const Ui& ui);
};
