#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

class PlayerInfo;

// The card that slides out beside a head on a tree: name, stars and, for a stranger, a button that asks him
// to be friends. It stays until its tree dismisses it.
class HeadDetail : public EvtLayer {
 public:
  // On a visited tree the record is the one in the host's list of friends. It is not kept.
  static HeadDetail* create(const std::string& id, const PlayerInfo* record = nullptr) {
    return engine::createWith<HeadDetail>(id, record);
  }
  using EvtLayer::init;
  bool init(const std::string& id, const PlayerInfo* record);
  void dissmiss();

 private:
  void slideIn(float width);
  void askToBeFriends();
  void showAsked(bool isAsked) const;

  std::string headId_;
  Ui ui_;
};
