/*
 * Fills the dialog once, as it opens, from the player's record and the limits that Logic gives for
 * the tree's level.
 */
#include "Classes/scene/tree/tree_info_layer.h"

#include "logic/logic.h"

bool TreeInfoLayer::init() {
  if (!BaseDialog::init()) return false;
  Logic& logic = *Logic::getInstance();
  PlayerInfo& player = logic.player;
  // Stored in the shared record as well, where the tree house's bubble reads the age too.
  player.setTreeage(logic.getTreeAgeNow());

  const Ui ui = loadContent("ui/wdhls");
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  ui.fill("treeht", {player.getTreelength()});
  ui.fill("treeage", {player.getTreeage()});
  ui.setText("treelv2", player.getTreeLv());
  ui.setText("hysx/txt_gs", logic.get_hy_limit(player.getTreeLv()));
  ui.setText("scsd/txt_gs", logic.get_fruit_speed(player.getTreeLv()));
  ui.setText("zdgss_0/txt_gs", player.getTreeFruitMax());
  return true;
}
