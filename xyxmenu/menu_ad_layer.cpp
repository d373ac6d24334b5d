/*
 * Fills a row with promotion entries drawn at random and reports what happens to them. Items send
 * their events back through a callback; a click also schedules a switch to an entry that isn't in
 * the row. Draws are made from copies of the configuration's list, so that list itself stays
 * complete.
 */
#include "xyxmenu/menu_ad_layer.h"

#include <algorithm>

#include "engine/stage/stage.h"
#include "source/pelora/core/random.h"
#include "source/pelora/promotion/xyx_manager.h"

namespace {

using Entries = std::vector<const pelora::XYXItem*>;

constexpr int kMostItems = 4;
constexpr float kItemSide = 100;
constexpr float kRowY = 100;

const pelora::XYXItem* takeAny(Entries& entries) {
  // The list must not be empty. The drawn entry is taken out of it, so the next draw can't return
  // it.
  const auto chosen = entries.begin() + pelora::randomBelow(static_cast<int>(entries.size()));
  const pelora::XYXItem* entry = *chosen;
  entries.erase(chosen);
  return entry;
}

}  // namespace

MenuADLayer* MenuADLayer::create(const pelora::XYXConfig* config, const std::string& position) {
  return engine::createWith<MenuADLayer>(config, position);
}

bool MenuADLayer::init(const pelora::XYXConfig* config, const std::string& position) {
  if (!Layer::init() || !config || !config->loaded || config->adList.empty()) return false;
  config_ = config;
  menu_ = engine::Menu::create();

  Entries entries = config->adList;
  const int count = std::min(static_cast<int>(entries.size()), kMostItems);
  // Equal gaps between the items and at both edges: four items in a width of 640 leave (640 - 400)
  // / 5 = 48. A window too narrow for them gives 0, not a negative gap.
  const float gap =
      std::max((engine::Stage::get().windowSize().width - count * kItemSide) / (count + 1), 0.f);
  for (int i = 0; i < count; ++i) {
    MenuItemAD* item = MenuItemAD::create(takeAny(entries), {kItemSide, kItemSide}, position);
    if (!item) continue;
    item->setFrameEnabled(true);
    item->eventCallback = [this, item](MenuItemAdEvent event) { onItemEvent(*item, event); };
    // Counts the items added so far instead of using i, so one that was left out makes no hole.
    item->setPosition(gap + kItemSide / 2 + menu_->childCount() * (gap + kItemSide), kRowY);
    menu_->addChild(item);
  }
  addChild(menu_, 0, "menu");
  return true;
}

void MenuADLayer::onItemEvent(MenuItemAD& item, MenuItemAdEvent event) {
  pelora::XYXManager::exposure(event == ON_CLICK ? config_->getAdClick() : config_->getAdShow(),
                               item.entry()->getIcon());
  // Of two clicks within this time, the later one gets its switch.
  if (event == ON_CLICK) scheduleOnce("switchXYXItem", 0.5f, [this, &item] { switchEntry(item); });
}

void MenuADLayer::switchEntry(MenuItemAD& item) {
  Entries others = config_->adList;
  for (const auto& child : menu_->children()) {
    // The clicked item's own entry is struck out too, so it can't be drawn again. When the row
    // shows the whole list, nothing is left and the item keeps its entry.
    if (const auto* shown = dynamic_cast<MenuItemAD*>(child.get())) std::erase(others, shown->entry());
  }
  if (!others.empty()) item.loadXYXItem(takeAny(others));
}

void MenuADLayer::setVisible(bool visible) {
  Layer::setVisible(visible);
  if (!menu_) return;
  // Passed on to the items because their own setVisible() also raises ON_PRESENT, which counts as
  // another show.
  for (const auto& item : menu_->children()) item->setVisible(visible);
}
