/*
 * Runs one kind of request to friends from list to reply; the derived class supplies the texts,
 * the filter and the sending. fillList() asks mayAsk() about each friend and notes the box of each
 * one listed in ticks_, from which send() later gathers the ids for ask(). The dialog then stays
 * until the event of errand.command arrives.
 */
#include "Classes/scene/friends/friend_picker.h"

#include "Classes/scene/friends/friend_grid.h"
#include "Classes/scene/tree/tree_screens.h"
#include "engine/widgets/check_box.h"
#include "logic/logic.h"

bool FriendPicker::init(const Errand& errand) {
  if (!BaseDialog::init()) return false;
  setTouchEnabled(true);
  const Ui ui = loadContent("ui/hy_mftl");
  ui.setText("txt_title", getzhstr(errand.title));
  for (const char* unused : {"wxhy_wz", "Image_34", "btn_zdl", errand.hiddenNote}) ui.hide(unused);
  ui.onClick("close", [this] { closeLayer(); });
  ui.onClick("btn_fs", [this] { send(); });
  ui.onClick("yq", [this] { findFriends(); });
  // errand is only a reference, so the handler copies the pointer to the key; the text behind it
  // must outlast the dialog.
  onEvent(errand.command, [this, tip = errand.sent](int) {
    showtipShortTime(tip);
    removeFromParent();
  });

  fillList(ui);
  const bool hasFriends = !Logic::getInstance()->friends.playerMap.empty();
  ui.show("btn_fs", hasFriends);
  ui.show("yq", !hasFriends);
  ui.show("no_friends", !hasFriends);
  // Having friends but none to ask differs from having no friends, where the dialog stays open and
  // offers "yq". init() still returns true here, so the closing goes its usual way.
  if (hasFriends && ticks_.empty()) {
    showtip(errand.allAsked);
    setVisible(false);
    closeLayer();
  }
  return true;
}

void FriendPicker::fillList(const Ui& ui) {
  std::vector<const PlayerInfo*> listed;
  for (const auto& [id, record] : Logic::getInstance()->friends.playerMap)
    if (mayAsk(id)) listed.push_back(record.get());

  fillFriendGrid(ui, listed, [this](const Ui& row, const std::string& slot, const PlayerInfo& record) {
    setTxtName(row.text("name" + slot), record.getName(), record.getId(), 2);
    showHead(row.image("person" + slot), record.getId(), static_cast<unsigned>(record.getIdHash()), 70);
    auto* tick = row.find<engine::CheckBox>("select" + slot);
    row.onClick("kuang" + slot, [tick] { tick->setTicked(!tick->isTicked()); });
    tick->setTicked(true);
    ticks_.emplace_back(tick, record.getId());
  });
}

void FriendPicker::send() {
  std::vector<std::string> ids;
  for (const auto& [tick, id] : ticks_)
    if (tick->isTicked()) ids.push_back(id);
  // With every box unticked nothing is sent and the dialog stays open.
  if (!ids.empty()) ask(ids);
}

void FriendPicker::findFriends() {
  // The dialog may be gone after this, so the lines below use none of its members.
  removeFromParent();
  addToScene(treeScreens::addFriends(), 0, 0);
  Logic::getInstance()->nt_autofriendlist({}, false);
}
