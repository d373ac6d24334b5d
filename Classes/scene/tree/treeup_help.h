#pragma once

#include "Classes/scene/friends/friend_picker.h"

// Asks friends to help the tree to its next level: each once a day, and none who has helped already.
class TreeupHelp : public FriendPicker {
 public:
  static TreeupHelp* create() { return engine::createWith<TreeupHelp>(); }
  bool init() override;

 private:
  bool mayAsk(const std::string& id) const override;
  void ask(const std::vector<std::string>& ids) override;
};
