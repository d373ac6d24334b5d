#pragma once

#include "Classes/scene/tree/tree_map.h"
#include "net/records/player_info.h"

// The tree of the visited friend, as it was when the visit began. Nothing on it can be played: its heads and
// seats tell who is there, and its crown can be grabbed from.
class VisitTreeLayer : public TreeMap {
 public:
  static VisitTreeLayer* create() { return engine::createWith<VisitTreeLayer>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int event, int value, int param, const std::string& text) override;

 private:
  const PlayerInfo& owner() const override { return hyInfo_; }
  std::optional<int> starsOf(int stage) const override;
  void initTreehy() override;

  void addFriends();
  engine::Node* createBubble(const std::string& id) const;

  PlayerInfo hyInfo_;
  bool friendHeadsBuilt_ = false;
};
