/*
 * Small helpers that fill and place the widgets of shop cells, packs and badges; they keep no
 * state of their own.
 */
#include "Classes/scene/shop/shop_parts.h"

#include <cstdio>

#include "Classes/config/config_tool.h"
#include "logic/logic.h"

// The cast is unchecked, so the root of the cell must be a widget.
Ui copyOf(const Ui& cell) { return Ui(static_cast<engine::Widget*>(cell.root())->clone()); }

std::string timesText(int count) { return engine::fillText("/%d", {count}); }

std::string priceText(float diamonds) {
  // "%g" drops trailing zeros and keeps six significant digits, so a price of 1000000 would read
  // "1e+06".
  char text[32];
  std::snprintf(text, sizeof text, "%g", static_cast<double>(diamonds));
  return text;
}

void showItemPicture(const Ui& ui, const std::string& name, int item) {
  if (const CfgToolInfo* row = ConfigTool::getInstance()->getToolInfoById(item))
    ui.setPicture(name, row->getPath());
}

void showPackSlots(const Ui& pack, const ItemList& items) {
  constexpr size_t kSlots = 5, kFirstName = 51;
  // Items after the fifth are not shown. A hidden slot keeps its old picture and count.
  for (size_t i = 0; i < kSlots; ++i) {
    const Ui slot = pack.part(engine::fillText("Image_%d", {kFirstName + i}));
    slot.root()->setVisible(i < items.size());
    if (i >= items.size()) continue;
    showItemPicture(slot, "wp_1", items[i].id);
    slot.setText("sl_1", timesText(items[i].count));
  }
}

void showOwnedBadge(const Ui& row, int count, bool visible) {
  row.setText("numb", count);
  row.show("numb", visible);
  // The badge changes with the third digit: 99 is on the narrow one, 100 on the wide one.
  row.show("green", visible && count < 100);
  row.show("green_0", visible && count >= 100);
}

void pinToTop(const engine::Node& bar, engine::Vec2 shift) {
  // The shift adds to the present positions, so a second call would move the bar again.
  shift.y -= Logic::getInstance()->getBangHeight();
  for (const engine::Held<engine::Node>& child : bar.children())
    child->setPosition(child->position() + shift);
}

engine::Vec2 middleInWorld(const engine::Node& node) { return node.worldBox().center(); }
