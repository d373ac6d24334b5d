/*
 * Sorts the grab ranking in place and appends a row per entry, numbered from 1. The player's row
 * is built from his own record, the others from the friends' records. A friend's row can also
 * carry a visit button and a beckoning hand, which depend on feature switches and, for the hand,
 * on the state of his tree.
 */
#include "Classes/scene/visit/grab_rank.h"

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/visit/board_rows.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

namespace {

void showRank(const Ui& row, int rank, bool isMe) {
  // Ranks 1 to 3 show a medal. From 4 on the number shows instead, in "idn_zj" for the player and
  // in "idn" for others.
  for (int medal = 1; medal <= 3; ++medal) row.show("id" + std::to_string(medal), rank == medal);
  row.show("idn", rank > 3 && !isMe);
  row.show("idn_zj", rank > 3 && isMe);
  row.setText(isMe ? "idn_zj" : "idn", rank);
}

// A hand beckons for as long as the friend's tree is ripe.
void showRipeMark(const Ui& row, const std::string& id) {
  using namespace engine;
  constexpr int kRipe = 1;
  const TreeTime* timer = logic().treeTime.getItem(id);
  Node* mark = row.find("frame_zaiqu");
  mark->setVisible(id != logic().player.getId() && timer && timer->state == kRipe &&
                   logic().buttonControl.isOpen(Switch::grabFruit));
  if (!mark->isVisible()) return;
  // Runs after each beat of 1.6 seconds, so the mark goes within about a beat of the tree no
  // longer being ripe. The timer is looked up anew by id each time; while there is none, the hand
  // goes on.
  const auto check = callWithNode([mark, id](Node* hand) {
    const TreeTime* now = logic().treeTime.getItem(id);
    if (!now || now->state == kRipe) return;
    mark->setVisible(false);
    hand->stopAllActions();
  });
  row.find("shou")->run(repeatForEver(sequence({scaleTo(0.8f, 0.72f), scaleTo(0.8f, 0.6f), check})));
}

}  // namespace

void fillGrabRank(engine::ListView& list) {
  logic().grabRank.sort();
  int rank = 0;
  for (const GrabItem& entry : logic().grabRank.entries) {
    const bool isMe = entry.id == logic().player.getId();
    const PlayerInfo* record = isMe ? &logic().player : logic().friends.get(entry.id);
    if (!record) return;

    const Ui row = Ui::load("ui/liuyanban_cell_5");
    showRank(row, ++rank, isMe);
    row.setPicture("di", isMe ? "ui/haoy/ty_tiao4.png" : "ui/haoy/ty_tiao5.png");
    EvtLayer::showHead(row.image("head"), entry.id, static_cast<unsigned>(genIdHash(entry.id)), 98);
    EvtLayer::setTxtName(row.text("name"), record->getName(), entry.id, 5);
    row.setText("gk", entry.numb);
    showRipeMark(row, entry.id);
    row.show("btn_zaofang_0", !isMe && logic().buttonControl.isOpen(Switch::visitFriends));
    // The id is copied, because the button may be pressed long after the loop's entry is out of
    // reach.
    row.onClick("btn_zaofang_0", [id = entry.id] { askForVisit(id); });
    list.append(row.root());
  }
}
