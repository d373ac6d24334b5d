#pragma once

#include "Classes/scene/friends/friend_picker.h"

// Asks friends for lives, each once a day. When it leaves after a request, Event::friendsAskedForLives
// follows.
class EnegyHelp : public FriendPicker {
 public:
  static EnegyHelp* create() { return engine::createWith<EnegyHelp>(); }
  bool init() override;
  void onExit() override;

 private:
  bool mayAsk(const std::string& id) const override;
  void ask(const std::vector<std::string>& ids) override;

  bool asked_ = false;
};

// Opens it on the running scene; for a player without friends, the dialog in which he finds some.
void askForLivesOrAddFriends(int z);
