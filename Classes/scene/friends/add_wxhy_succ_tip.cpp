/*
 * Picks the new friends out of Logic's list and shows them in the shared grid, without the parts
 * meant for asking. The search comes first in init(), so with nobody to show it fails before a
 * dialog is built, and show() adds nothing to the scene.
 */
#include "Classes/scene/friends/add_wxhy_succ_tip.h"

#include "Classes/scene/friends/friend_grid.h"
#include "logic/logic.h"

AddWxhySuccTip* AddWxhySuccTip::show() {
  AddWxhySuccTip* tip = create();
  if (tip) addToScene(tip, 0, 0);
  return tip;
}

bool AddWxhySuccTip::init() {
  const Logic& logic = *Logic::getInstance();
  // Borrowed from Logic and used only until the grid is filled, within init().
  std::vector<const PlayerInfo*> newcomers;
  for (const std::string& id : logic.friends.starOrder) {
    const PlayerInfo* person = logic.getHyById(id);
    if (person && person->getIsNewFriend() != 0 && !person->getWxId().empty() && id != logic.player.getId())
      newcomers.push_back(person);
  }
  if (newcomers.empty() || !BaseDialog::init()) return false;

  const Ui ui = loadContent("ui/hy_mftl");
  ui.setText("txt_title", getzhstr("hy_new_title"));
  for (const char* ofAsking : {"Image_9", "Image_9_0", "btn_fs", "yq"}) ui.hide(ofAsking);
  for (const char* button : {"close", "btn_zdl"}) ui.onClick(button, [this] { closeLayer(); });
  fillFriendGrid(ui, newcomers, [](const Ui& row, const std::string& slot, const PlayerInfo& person) {
    row.hide("select" + slot);
    setTxtName(row.text("name" + slot), person.getName(), person.getId(), 5);
    showHead(row.image("person" + slot), person.getId(), static_cast<unsigned>(person.getIdHash()), 70);
  });
  return true;
}
