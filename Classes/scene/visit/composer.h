#pragma once

#include <functional>
#include <string>

#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/visit/quick_messages.h"

class LybItem;

// The panel in which a message is picked or typed. It counts against the day's quota and goes to the server,
// whose answer nobody waits for. A touch beside the panel closes it.
class Composer : public BaseDialog {
 public:
  enum class Kind { quick, typed };
  using Sent = std::function<void(const LybItem& copy)>;  // as the board is to show it

  // The family says whose board it is: the player's or the visited friend's.
  static Composer* create(Kind kind, QuickFamily family, std::string ownerId, Sent sent) {
    return engine::createWith<Composer>(kind, family, std::move(ownerId), std::move(sent));
  }
  using BaseDialog::init;
  bool init(Kind kind, QuickFamily family, std::string ownerId, Sent sent);

 private:
  Ui addPanel(const std::string& file, float y);
  void showQuick();
  void showInput();
  void send(const std::string& onTheWire, const std::string& shown, bool isPrivate);

  QuickFamily family_ = QuickFamily::ownBoard;
  std::string ownerId_;
  Sent sent_;
};
