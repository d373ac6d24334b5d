#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

class PlayerInfo;

// A bubble that hangs under a seat of the tree house and tells of the tree of whoever sits there. Any tap
// closes it, and does nothing else.
class TreeHyDetail : public EvtLayer {
 public:
  // The seat is 1 to 3, and the point is the arrow's tip. The id is the player's own or a friend's.
  static TreeHyDetail* create(const std::string& id, int seat, engine::Vec2 point);
  static TreeHyDetail* create(const PlayerInfo* record, int seat, engine::Vec2 point) {
    return engine::createWith<TreeHyDetail>(record, seat, point);
  }
  using EvtLayer::init;
  bool init(const PlayerInfo* record, int seat, engine::Vec2 point);

  void onTouchEnded(const engine::Touch&) override { removeFromParent(); }
  bool onTouchBegan(const engine::Touch&) override { return true; }
};
