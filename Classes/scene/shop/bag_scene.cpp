/*
 * Lists the held items in rows of four and opens a bubble for a tapped one. updateItems() rebuilds
 * the whole list from Logic, both at the start and at each event listened to, so rows are thrown
 * away rather than changed. fillSlot() fills one place and gives it a click handler, which leads
 * to openDetail(). The bubble hangs on the scene and not on the list, so it survives a rebuild
 * caused by its own use button.
 */
#include "Classes/scene/shop/bag_scene.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/shop/bag_item_detail.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/stage/scene.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

constexpr size_t kInRow = 4;
constexpr int kLastListed = 49;  // beyond it are marks, currencies and decorations
constexpr int kDetailTag = 9900;

bool isUsedFromBag(int id) {
  return (id >= Item::smallEnergyDrink && id <= Item::largeEnergyDrink) ||
         (id >= Item::fruitBasket && id <= Item::unlimitedEnergy24h);
}

}  // namespace

bool BagScene::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/bbag");
  ui_.onClick("close", [this] { closeLayer(); });
  itemList_ = ui_.find<engine::ListView>("bg_up_0/listview");
  updateItems();
  return true;
}

void BagScene::initEvt() { listenTo({Event::bagChanged, Event::goodsGranted}); }

int BagScene::evtListener(int eventId, int, int, const std::string&) {
  if (eventId == Event::goodsGranted) engine::log("BagScene::evtListener EVT_FLUSH_GOODS");
  updateItems();
  return 0;
}

void BagScene::updateItems() {
  logic().checkLimitTool();
  logic().gettools().delNumbzero();
  std::vector<Tool> listed;
  for (const auto& entry : logic().gettools().list)
    if (entry->id <= kLastListed) listed.push_back(*entry);

  itemList_->removeAllRows();
  const Ui cell = Ui::load("ui/bbag_cell");
  // Nine items give rows starting at 0, 4 and 8; in the last, three slots stay hidden.
  for (size_t first = 0; first < listed.size(); first += kInRow) {
    const Ui row = copyOf(cell);
    for (size_t column = 0; column < kInRow; ++column) {
      const Ui slot = row.part(engine::fillText("btn_t%d", {column + 1}));
      // Hidden first; fillSlot() shows it again if the item is in the table, so an unknown id
      // leaves a gap.
      slot.root()->setVisible(false);
      if (first + column < listed.size()) fillSlot(slot, listed[first + column], column);
    }
    itemList_->append(row.root());
  }
  ui_.show("no_items", listed.empty());
}

void BagScene::fillSlot(const Ui& slot, const Tool& entry, size_t column) {
  auto* button = static_cast<engine::Widget*>(slot.root());
  button->setTag(entry.id);
  const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(entry.id);
  if (!item) return;
  button->setVisible(true);
  slot.setPicture("img_wp", item->getPath());
  slot.setText("txt", timesText(entry.num));
  slot.setText("name", item->getName());
  if (engine::Sprite* badge = Tools::isTimed(entry.id) ? engine::Sprite::create("ui/limit.png") : nullptr) {
    badge->setPosition(button->size().width / 2, button->size().height / 2 + 40);
    button->addChild(badge, 5);
  }
  // Captures the entry by value, since the vector that updateItems() filled is gone by the time of
  // a tap.
  button->setClickHandler(
      [this, entry, column](engine::Widget* tapped) { openDetail(*tapped, entry, column); });
}

void BagScene::openDetail(const engine::Node& slot, const Tool& entry, size_t column) {
  // The entry is a copy from when the row was filled, so the count is asked for again.
  if (logic().gettoolnum(entry.id) < 1) return;
  // Removes the bubble opened before, found by its tag, so that a second one does not pile up on
  // it.
  SceneManager::getInstance()->getRunningScene()->removeChildByTag(kDetailTag);

  const engine::Vec2 middle = slot.parent()->worldPoint(slot.position());
  // In a list 600 high, a slot whose middle is at 150 opens its bubble upward and one at 250
  // downward.
  const bool opensUpward = itemList_->ownPoint(middle).y < itemList_->size().height / 3;
  const float toEdge = slot.size().height / 2 - 10;
  const int64_t secondsLeft = int64_t{entry.time} + Tools::kTimedToolLife - logic().currentTime();
  addToScene(
      BagItemDetail::create({.itemId = entry.id,
                             .usable = isUsedFromBag(entry.id),
                             .leftSeconds = Tools::isTimed(entry.id) ? static_cast<int>(secondsLeft) : -1,
                             .detailPos = {middle.x, middle.y + (opensUpward ? toEdge : -toEdge)},
                             .bgFlipX = column == 2,
                             .bgFlipY = opensUpward}),
      0, kDetailTag);
}
