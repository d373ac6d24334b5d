/*
 * Fills a bubble from one player's record and hangs it by its top edge from the given point. The
 * seat chooses which of three arrows is shown and where along the width the bubble is anchored.
 * The create() that takes an id finds the record, the player's own or a friend's, and hands it to
 * the other. With a null record the bubble still opens, but no figures are filled in.
 */
#include "Classes/scene/tree/tree_hy_detail.h"

#include "logic/logic.h"

namespace {

constexpr float kArrowShares[] = {0.24f, 0.5f, 0.76f};  // of the bubble's width, by seat

// The number is set first, because its new width decides where the unit goes. Anchoring the unit
// at its left edge keeps the gap at 4.
void showWithUnit(const Ui& ui, const char* number, const char* unitName, int value) {
  ui.setText(number, value);
  engine::Node* unit = ui.find(unitName);
  unit->setAnchor({0, 0.5f});
  unit->setX(ui.find(number)->size().width + 4);
}

void showFigures(const Ui& ui, const PlayerInfo& record) {
  showWithUnit(ui, "treeht2", "treeht_2", record.getTreelength());
  showWithUnit(ui, "treeage2", "treeage_2", record.getTreeage());
  ui.setText("treelv2", record.getTreeLv());
  ui.setText("gk_2", record.getToplv());
  ui.setText("gk_3", record.getStar());
  ui.setText("star", record.getStar());
  EvtLayer::setTxtName(ui.text("name"), record.getName().empty() ? record.getId() : record.getName(), "", 5);
  EvtLayer::showHead(ui.image("head"), record.getId(), static_cast<unsigned>(record.getIdHash()), 98);
}

}  // namespace

TreeHyDetail* TreeHyDetail::create(const std::string& id, int seat, engine::Vec2 point) {
  const Logic& logic = *Logic::getInstance();
  return create(id == logic.player.getId() ? &logic.player : logic.getHyById(id), seat, point);
}

bool TreeHyDetail::init(const PlayerInfo* record, int seat, engine::Vec2 point) {
  if (!EvtLayer::init()) return false;
  setTouchDefault(true);
  const Ui ui = Ui::load("ui/main_cell", this);
  for (int arrow = 1; arrow <= 3; ++arrow) ui.show("id" + std::to_string(arrow), arrow == seat);
  // Keeps the index below within the three shares: seat 1 reads 0.24, seat 3 reads 0.76. Any other
  // seat shows no arrow and stays unfilled.
  if (seat < 1 || seat > 3) return true;
  ui.root()->setAnchor({kArrowShares[seat - 1], 1});
  ui.root()->setPosition(point);
  if (record) showFigures(ui, *record);
  return true;
}
