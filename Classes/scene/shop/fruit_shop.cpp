/*
 * Lists the offers of Logic's fruit shop and trades fruit for them. updatalist() builds the rows
 * and gives each its own copy of the offer and its position, which buy() works from. After a trade
 * the row is changed in place; the list is rebuilt when Command::fruitShop arrives. Separately,
 * update() shows the time until the next stock, and goods events refresh the fruit total.
 */
#include "Classes/scene/shop/fruit_shop.h"

#include "Classes/audio/audio.h"
#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/one_save.h"

namespace {

constexpr int64_t kLongestCountdown = 7 * 86400;

const CfgToolInfo* itemRow(int id) { return ConfigTool::getInstance()->getToolInfoById(id); }

void showBought(const Ui& row, bool isBought) {
  row.show("hasbuy", isBought);
  row.show("btn_buy", !isBought);
  row.widget("btn_buy")->setEnabled(!isBought);
}

// The unlimited energy items are used at once instead of making a sound here, so buy() must add
// the goods before it calls this.
void soundOrUse(int id) {
  if (id == Item::diamond) {
    audio_diamond();
  } else if (id == Item::gold) {
    audio_coin();
  } else if (id >= Item::unlimitedEnergyCard && id <= Item::unlimitedEnergy24h) {
    logic().usetool(id, 1, nullptr, 0);
  } else {
    audio_tool();
  }
}

}  // namespace

bool FruitShop::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/sgsc");
  ui_.root()->setPosition(centringOffset());
  pinToTop(*ui_.find("btn/btn"), centringOffset());
  ui_.onClick("close_0_1", [this] { closeLayer(); });
  ui_.onClick("but_sgjia_0", [] { addToScene(AddFruit::create(), 0, 0); });
  engine::Node* countdown = ui_.find("txt_time");
  countdown->setX(countdown->x() + 8);
  showFruit();
  updatalist();
  update(0);
  scheduleUpdate(0, 1);
  return true;
}

void FruitShop::initEvt() {
  onEvent(Command::fruitShop, [this](int) { updatalist(); });
  for (const int event : {Event::goodsChanged, Event::goodsGranted})
    onEvent(event, [this](int) { showFruit(); });
}

void FruitShop::showFruit() { ui_.setText("sgnum_0", diamondTotalText(logic().player.getFruit())); }

void FruitShop::update(float) {
  // Signed 64-bit values let a reset time that has passed come out negative, which is then shown
  // as zero.
  const int64_t left =
      static_cast<int64_t>(logic().getShopresettime()) - static_cast<int64_t>(logic().getAutotime());
  // Not logged in, or more than a week ahead, counts as unknown: 8 days left shows question marks,
  // 7 days is still counted down.
  const bool isKnown = logic().getIsLogin() && left <= kLongestCountdown;
  ui_.setText("txt_time",
              isKnown ? totimestr_dhms(static_cast<unsigned>(std::max<int64_t>(left, 0))) : "????");
}

void FruitShop::updatalist() {
  auto* list = ui_.find<engine::ListView>("list");
  list->removeAllRows();
  const Ui cell = Ui::load("ui/sgsc_cell");
  int index = 0;
  for (const FruitShopCft& offer : logic().fruitShop.entries) {
    const Ui row = copyOf(cell);
    showItemPicture(row, "img", offer.getid());
    if (const CfgToolInfo* item = itemRow(offer.getid())) row.setText("name", item->getName());
    row.setText("numb", timesText(offer.getnumb()));
    row.setText("price", offer.getprice());
    // The handler holds a copy of the offer, so it does not depend on the entry staying in Logic's
    // list.
    row.onClick("btn_buy", [this, offer, index, row] { buy(offer, index, row); });
    showBought(row, offer.getisbuy() != 0);
    list->append(row.root());
    ++index;
  }
  ui_.show("no_stock", index == 0);
}

void FruitShop::buy(const FruitShopCft& offer, int index, const Ui& row) {
  const int id = offer.getid(), count = offer.getnumb(), price = offer.getprice();
  // Having exactly the price is enough. With too little, AddFruit opens for that price and nothing
  // has been spent yet.
  if (logic().player.getFruit() < price) return addToScene(AddFruit::create(price), 0, 0);

  logic().up_click_fruitshop(id, count, price);
  // Lives until buy() returns, so it spans each change and save below.
  const OneSave whole(logic());
  logic().addfruit(-price, false);
  logic().up_use_tool(Item::fruit, price, "fruit shop use");
  logic().addtool(id, count, false, 0);
  if (const CfgToolInfo* item = itemRow(id)) logic().up_bonus(item->getItemid(), count, 0, 5, "");
  CommonRewardLayer::create(id, count);
  logic().addFeeTool(FeeTool::goodsOfShop, id, count, price, 1);
  // Marked before savefruitshop(), so that the saved stock has the offer as bought.
  logic().fruitShop.setBuy(index);
  showBought(row, true);
  logic().savefruitshop();
  logic().saveplayer();
  soundOrUse(id);
  logic().up_fruitshop(id, count);
  logic().dailyTaskCout(1, 12, "");
}
