#pragma once

#include <string>
#include <vector>

#include "Classes/scene/common/base_dialog.h"

namespace engine {
class CheckBox;
}

// A dialog in which the player asks friends for something. It lists those who may be asked, all ticked, and
// closes with the reply; without anybody to list it closes at once, with a tip.
class FriendPicker : public BaseDialog {
 protected:
  struct Errand {
    int command;             // of the request
    const char* title;       // this and the next two are keys of texts
    const char* allAsked;    // the tip when nobody is left to ask
    const char* sent;        // and after the reply
    const char* hiddenNote;  // "Image_9" tells of lives, "Image_9_0" of the tree: the one that does not apply
  };

  using BaseDialog::init;
  bool init(const Errand& errand);
  virtual bool mayAsk(const std::string& id) const = 0;
  virtual void ask(const std::vector<std::string>& ids) = 0;

 private:
  void fillList(const Ui& ui);
  void send();
  void findFriends();

  std::vector<std::pair<engine::CheckBox*, std::string>> ticks_;  // each with its friend's id
};
