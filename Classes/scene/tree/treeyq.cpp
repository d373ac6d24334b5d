/*
 * Lists the friends who can be invited to a seat and sends the invitation when a row's button is
 * tapped. The rows are built from scratch by each friend list that arrives, not by init().
 */
#include "Classes/scene/tree/treeyq.h"

#include "engine/widgets/list_view.h"
#include "logic/logic.h"

bool Treeyq::init() {
  if (!EvtLayer::init()) return false;
  const Ui ui = Ui::load("ui/treeyq", this);
  ui.onClick("close", [this] { removeFromParent(); });
  list_ = ui.find<engine::ListView>("list");
  return true;
}

void Treeyq::initEvt() { listenTo({Command::friendList}); }

int Treeyq::evtListener(int, int, int, const std::string&) {
  updataList();
  return 1;
}

void Treeyq::updataList() {
  const Logic& logic = *Logic::getInstance();
  list_->removeAllRows();
  int nextTag = 100;
  for (const auto& [id, record] : logic.friends.playerMap) {
    const int tag = nextTag++;
    if (logic.isSwhy(id) || record->ishousefull()) continue;
    const Ui row = Ui::load("ui/treeyqcell");
    row.root()->setTag(tag);
    row.setText("name", id);
    // The id is copied into the handler, but the seat is read at the tap.
    row.onClick("add", [this, invited = id] { Logic::getInstance()->nt_treeyq(invited, pos_); });
    list_->append(row.root());
  }
}
