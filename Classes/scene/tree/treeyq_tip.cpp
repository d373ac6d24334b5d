/*
 * Shows who invites and sends the player's yes or no, then stays open until the reply to it
 * arrives.
 */
#include "Classes/scene/tree/treeyq_tip.h"

#include "logic/logic.h"

void TreeyqTip::initUI() {
  const Ui ui = Ui::load("ui/treeyqtip", this);
  ui.setText("name", optid_);
  ui.onClick("close", [this] { removeFromParent(); });
  ui.onClick("pass", [this] { answer(Msg::accept); });
  ui.onClick("refuse", [this] { answer(Msg::refuse); });
}

void TreeyqTip::answer(int answer) {
  // Set up before the request goes out, so that the reply finds it.
  onEvent(Command::answerMail, [this](int) { removeFromParent(); });
  Logic::getInstance()->nt_handlemsg(msgid_, answer);
}
