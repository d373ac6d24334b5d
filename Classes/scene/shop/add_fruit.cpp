/*
 * Offers three kinds of fruit item, one per row, each with a button to use it while some are held
 * and buttons to buy it while none are. itemOf() ties a row to its item, and the handlers pass on
 * just the row number. Using an item, an event about goods and the offer strip's callback all lead
 * to updateUI(), which asks Logic for the counts anew, so no count is stored here. Besides the
 * layout, the state is need_, the price to reach, which picks the panel that showNeed() draws.
 */
#include "Classes/scene/shop/add_fruit.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/shop/offer_strip.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/base/log.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

constexpr int kRows = 3;
constexpr int kMarketWithoutBaskets = 7;
constexpr OfferStripRules kOffers{.window = 6,
                                  .videoPosition = AdPosition::addFruitVideo,
                                  .shareLabel = "addfruit",
                                  .countsEnergy = true,
                                  .movesWithoutRecord = true};

// Rows count from 1, so row 1 is the basket itself and row 3 is two ids further; the three ids
// must stay consecutive.
int itemOf(int row) { return Item::fruitBasket + row - 1; }

}  // namespace

bool AddFruit::init(int need) {
  // Set before initUI(), whose updateUI() already chooses the panel by it.
  setNeed(need);
  if (!BaseDialog::init()) return false;
  initUI();
  return true;
}

void AddFruit::initUI() {
  setTouchEnabled(true);
  ui_ = loadContent("ui/addfruit");
  ui_.onClick("close", [this] { closeLayer(); });
  for (int row = 1; row <= kRows; ++row) {
    rowOf(row).onClick("btn_sy", [this, row] { useTool(row); });
    for (const char* button : {"add", "btn_gm"}) {
      rowOf(row).onClick(button, [this, row] { buy(row); });
      // A scale of 0 rather than hiding, because updateUI() sets the visibility of these buttons
      // again at each refresh.
      if (itemOf(row) == Item::fruitBasket) rowOf(row).find(button)->setScale(0);  // baskets are only given
    }
  }
  if (pelora::pay::PayManager::getMarketType() == kMarketWithoutBaskets) {
    rowOf(1).root()->setVisible(false);
    rowOf(2).root()->setX(220);
    rowOf(3).root()->setX(420);
  }
  updateUI();
  setUpOfferStrip(*this, ui_, kOffers, [this] { updateUI(); });
}

Ui AddFruit::rowOf(int row) const { return ui_.part(engine::fillText("item%d", {row})); }

void AddFruit::updateUI() {
  showNeed();
  for (int number = 1; number <= kRows; ++number) {
    const Ui row = rowOf(number);
    const int owned = logic().gettoolnum(itemOf(number));
    showItemPicture(row, "img", itemOf(number));
    if (const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(itemOf(number)))
      row.fill("yield", {item->getEffect()});
    showOwnedBadge(row, owned, owned > 0);
    row.show("btn_sy", owned > 0);
    row.show("add", owned <= 0);
    row.show("btn_gm", owned <= 0);
  }
}

void AddFruit::showNeed() {
  for (const char* name : {"mupan_0", "bgstar_0", "numb_star1_0", "numb_star2_0", "Image_1"})
    ui_.show(name, need_ != 0);
  ui_.show("mupan", need_ == 0);
  const Ui words = ui_.part(need_ != 0 ? "mupan_0" : "mupan");
  words.show("mess2", !Logic::isEn());
  words.show("mess2_en", Logic::isEn());

  const int fruit = logic().player.getFruit();
  ui_.setText("numb_star1_0", fruit);
  ui_.setText("numb_star2_0", need_);
  // Without a price the divisor is 1, which avoids a division by zero; with 30 fruit of 40 needed
  // the bar gets 75.
  ui_.find<engine::LoadingBar>("bgstar_0/bar")
      ->setPercent(static_cast<float>(fruit) * 100 / static_cast<float>(need_ != 0 ? need_ : 1));
}

void AddFruit::useTool(int row) {
  const int item = itemOf(row);
  if (!logic().usetool(item, 1, nullptr, 0)) return;
  logic().addFeeTool(FeeTool::props, item, logic().getCurrentLevel(), 0, 0);
  logic().up_bonus_tool(Item::fruit, ConfigTool::getInstance()->getToolInfoById(item)->getEffect(), 1, "");
  // Once the price is covered the target is dropped, so updateUI() goes over to the plain panel
  // and buy() passes false to setFromMap().
  if (need_ >= 2 && logic().player.getFruit() >= need_) setNeed(0);
  updateUI();

  const engine::Vec2 from = middleInWorld(*rowOf(row).find("img"));
  for (const auto& [delay, curve] : {std::pair{0.f, 1}, {0.05f, 2}, {0.1f, 1}})
    get_anim(Item::fruit, 1, from, 1, delay, 0, false, curve);
}

void AddFruit::buy(int row) {
  ShopItemDialog* offer = ShopItemDialog::createForItem(itemOf(row));
  if (!offer) return;
  offer->setFromMap(need_ != 0);
  addToScene(offer, z(), 0);
}

void AddFruit::initEvt() { listenTo({Event::itemBought, Event::goodsGranted}); }

int AddFruit::evtListener(int eventId, int, int, const std::string&) {
  if (eventId == Event::goodsGranted) engine::log("AddFruit::evtListener EVT_FLUSH_GOODS");
  updateUI();
  return 0;
}
