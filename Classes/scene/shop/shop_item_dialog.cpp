/*
 * Shows one of three faces, chosen by kind in init(): an item, a gift pack, or a prompt to get
 * more diamonds. The two purchases compare the player's diamonds with the price, take the price,
 * grant the goods and end in finishPurchase(), after which the reward is shown. With too few
 * diamonds they lead to the prompt or to a pack for money, and the prompt leads to the shop. Click
 * handlers hold references to the tables' records, which must outlive the dialog.
 */
#include "Classes/scene/shop/shop_item_dialog.h"

#include "Classes/audio/audio.h"
#include "Classes/config/config_shop.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/game_add_tool.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/shop/shop_parts.h"
#include "Classes/scene/skins/skins.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/skeleton/skeleton.h"
#include "framework/game_tj.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "source/pelora/pay/pay_manager.h"

using engine::fillText;

namespace {

constexpr float kOfferLower = 170;
constexpr int kOfferMaskAlpha = 50;
constexpr int kBulk = 3;
constexpr double kShareOfPriceInBulk = 0.8;
// Added to a gift's id in the ledger: gift 2 is booked as 82.
constexpr int kFirstGiftInLedger = 80;

// A "%d" is the fruit skin on show.
constexpr std::pair<int, const char*> kItemAnimations[] = {
    {Item::smallEnergyDrink, "xptl"},    {Item::energyDrink, "zptl"},
    {Item::largeEnergyDrink, "dptl"},    {Item::hammer, "chuizi"},
    {Item::shuffle, "chongpai"},         {Item::crossBomb, "zhadan"},
    {Item::magicWand, "mofabang"},       {Item::threeMoves, "+3bu"},
    {Item::fiveMoves, "+5bu"},           {Item::fruitBasket, "gs_1k"},
    {Item::fruitCrate, "gs%d_3k"},       {Item::fruitCart, "gs%d_8k"},
    {Item::unlimitedEnergyCard, "wxtl"}, {Item::unlimitedEnergy1h, "wxtl_1"}};
// Of the gift packs 1 to 3: a group of the screen file, and an animation
constexpr const char* kGiftNames[] = {"xslb", "cglb", "cwlb"};

// Names without a "%d" come out unchanged; with fruit skin 2, "gs%d_3k" becomes "gs2_3k". An
// unlisted item is logged and borrows the animation of the energy drink, so the dialog still has a
// picture.
std::string animationOf(int item) {
  for (const auto& [id, name] : kItemAnimations)
    if (id == item) return fillText(name, {Skins::getInstance()->fruit_id});
  engine::log(fillText(" toolid  error  toolid = %d", {item}));
  return "zptl";
}

void addPicture(const Ui& ui, const std::string& animation, float y) {
  engine::Skeleton* picture = addSkeleton(*ui.root(), "spine/djgm_export/djgm", {0, y});
  picture->setName("picture");
  picture->setSkin("shop");
  picture->play(0, animation, true);
}

// The meaning of id depends on source: from 1 on it is an item's own id, below that the id of
// goods in the shop, whose record leads to the item. Null makes init() fail.
const CfgToolInfo* findItem(int id, int source) {
  if (source >= 1) return ConfigTool::getInstance()->getToolInfoById(id);
  const CfgShopinfo* goods = ConfigShop::getInstance()->getShopinfo(id, false);
  return goods ? goods->getCfgToolInfo() : nullptr;
}

// The kind of GameAddTool that the sales channel offers in place of the shop, or 0.
int packForMoney() {
  constexpr int kGiftPosition = 7;
  // The flags aren't consecutive though the packs are: 5, like other values not listed, offers no
  // pack.
  switch (pelora::pay::PayManager::getGiftCtrlFlagUse(kGiftPosition)) {
    case 4:
      return GameAddTool::kFirstPack;
    case 6:
      return GameAddTool::kFirstPack + 1;
    case 7:
      return GameAddTool::kFirstPack + 2;
    default:
      return 0;
  }
}

}  // namespace

// The prompt needs no record, so it can't fail once the base is set up. The other two kinds return
// false when their record isn't found. The id is kept for offerOtherWays().
bool ShopItemDialog::init(int kind, int id, int source) {
  id_ = id;
  if (kind != kDiamondPrompt) setMaskAlpha(kOfferMaskAlpha);
  if (!BaseDialog::init()) return false;
  setTouchEnabled(true);
  if (kind == kDiamondPrompt) {
    showDiamondPrompt();
    return true;
  }
  if (kind == kGiftPack) {
    const CfgShopGift* gift = ConfigShop::getInstance()->getShopGiftinfo(id);
    if (gift) showGift(*gift);
    return gift != nullptr;
  }
  const CfgToolInfo* item = findItem(id, source);
  if (item) showItem(*item);
  return item != nullptr;
}

Ui ShopItemDialog::loadFace(const char* file, float lower) {
  const Ui ui = loadContent(file);
  const engine::Size face = ui.root()->size();
  // Centres the face by its lower left corner. A face of 500 by 400 in a window with its middle at
  // (320, 568), lowered by 170, is placed at (70, 198).
  ui.root()->setPosition(windowCentre() - engine::Vec2{face.width / 2, face.height / 2 + lower});
  return ui;
}

// --- An item

void ShopItemDialog::showItem(const CfgToolInfo& item) {
  const Ui ui = loadFace("ui/buy_1", kOfferLower);
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
  ui.onClick("btn_left", [this, &item] { buyItem(item, 1); });
  ui.onClick("btn_right", [this, &item] { buyItem(item, kBulk); });
  ui.setText("btn_left/num_zuanshi", item.getDiamondInt());
  // At 10 diamonds apiece this shows 10 * 3 * 0.8 = 24, and the line below the full 30.
  ui.setText("btn_right/num_zuanshi", static_cast<int>(item.getDiamond() * kBulk * kShareOfPriceInBulk));
  ui.setText("btn_right/num_dazhe", item.getDiamondInt() * kBulk);
  ui.setText("txt_shuoming", item.getMess());
  // An item without a title picture keeps the one in the screen file.
  if (const std::string title = fillText("ui/zksc/txt_%d.png", {item.getId()}); engine::files().exists(title))
    ui.setPicture("1", title);
  // Relies on the ids from hammer to threeMoves lying together; a new item numbered between them
  // would get the higher position too.
  const bool isBooster = item.getId() >= Item::hammer && item.getId() <= Item::threeMoves;
  addPicture(ui, animationOf(item.getId()), isBooster ? -95 : -225);
}

void ShopItemDialog::buyItem(const CfgToolInfo& item, int count) {
  // Fractions are cut off, not rounded. Three items at 10 diamonds come to 30 and then to 24; a
  // single one costs its full price.
  int price = static_cast<int>(static_cast<float>(count) * item.getDiamond());
  if (count >= kBulk) price = static_cast<int>(price * kShareOfPriceInBulk);
  // Nothing has been changed yet at this point, so leaving here costs the player nothing.
  if (logic().player.getDiamond() < price) return closeWhenNeedDiamond_ ? askForDiamonds() : offerOtherWays();

  // Created before the first change and alive until the function returns, so the payment, the
  // grant and finishPurchase() lie within its lifetime.
  const OneSave whole(logic());
  logic().addcoin(Item::diamond, -price);
  logic().addFeeTool(FeeTool::props, Item::diamond, price, item.getId(), count);
  logic().addtool(item.getId(), count, true, 0);
  logic().up_buytool(item.getItemid(), "normal tool", count, static_cast<float>(price),
                     GameCurrencyType::COIN);
  finishPurchase();
  CommonRewardLayer::create(item.getId(), count);
}

// --- A gift pack

void ShopItemDialog::showGift(const CfgShopGift& gift) {
  const Ui ui = loadFace("ui/buy_2", kOfferLower);
  const char* animation = kGiftNames[0];
  // Counts along with the names, so gift 1 matches the first. For an id outside 1 to 3 the groups
  // stay hidden and the first animation is used.
  int id = 0;
  for (const char* name : kGiftNames) {
    ui.show(name, ++id == gift.getId());
    ui.part(name).setText("txt_shuoming", gift.getMess());
    if (id == gift.getId()) animation = name;
  }
  addPicture(ui, animation, -225);
  ui.setText("txt_title", gift.getName());
  showPackSlots(ui, pairItems(gift.getIds(), gift.getCounts()));
  ui.setText("btn_right/num_zuanshi", priceText(gift.getPrice()));
  ui.setText("btn_right/num_dazhe", priceText(gift.getOldPrice()));
  ui.onClick("btn_right", [this, &gift] { buyGift(gift); });
  ui.onClick("btn_guanbi", [this] { closeLayer(); });
}

void ShopItemDialog::buyGift(const CfgShopGift& gift) {
  // Unlike buyItem(), this goes straight to the prompt and doesn't offer a pack for money.
  if (static_cast<float>(logic().player.getDiamond()) < gift.getPrice()) return askForDiamonds();
  const int price = static_cast<int>(gift.getPrice());
  const ItemList items = pairItems(gift.getIds(), gift.getCounts());
  const OneSave whole(logic());
  logic().addcoin(Item::diamond, -price);
  logic().addFeeTool(FeeTool::props, Item::diamond, price, kFirstGiftInLedger + gift.getId(), 1);
  logic().up_buytool(gift.getItemid(), "normal tool", 1, gift.getPrice(), GameCurrencyType::COIN);
  logic().up_use(gift.getItemid(), 1, gift.getPrice(), "use gift");
  grantItems(logic(), items);
  logic().saveplayer();
  finishPurchase();
  showItems(items);
}

// Both purchases call this after granting, so that whoever hears the event finds the goods already
// there. It closes the dialog last, and its callers then use just the record or local values.
void ShopItemDialog::finishPurchase() {
  audio_tool();
  logic().dispatchEventDelay(Event::itemBought, 0);
  closeLayer();
}

// --- Too few diamonds

void ShopItemDialog::askForDiamonds() {
  // Inside a shop the dialog's own z counts among the shop's children, so the prompt takes the
  // shop's z plus one to lie above it. Elsewhere the dialog's z will do.
  addToScene(createDiamondPrompt(), dynamic_cast<ShopLayer*>(parent()) ? parent()->z() + 1 : z(), 0);
  if (closeWhenNeedDiamond_) removeFromParent();
}

void ShopItemDialog::offerOtherWays() {
  const int kind = packForMoney();
  BaseDialog* pack = kind != 0 ? GameAddTool::create(id_, kind) : nullptr;
  // Captures nothing, because this dialog is removed below while the pack stays open.
  if (pack) pack->setExitCallback([] { logic().dispatchEventDelay(Event::itemBought, 0); });
  // If the pack can't be made, the prompt takes its place.
  addToScene(pack ? pack : createDiamondPrompt(), z(), 0);
  // Goes by the kind, not by the pack: the dialog leaves even when the prompt had to stand in.
  // With kind 0 it stays beneath the prompt.
  if (kind != 0) removeFromParent();
}

void ShopItemDialog::showDiamondPrompt() {
  const Ui ui = loadFace("ui/sc_qmzs", 0);
  ui.onClick("btn_guanbi", [this] { removeFromParent(); });
  ui.onClick("btn_qmzs", [this] { goToShop(); });
}

void ShopItemDialog::goToShop() {
  // A shop already open beside the prompt is turned to its diamonds, so that no second one is
  // stacked on it.
  if (auto* open = dynamic_cast<ShopLayer*>(parent()->childByName(ShopLayer::kName))) {
    open->refreshItems(ShopLayer::kDiamondPage);
  } else if (ShopLayer* shop = ShopLayer::create(ShopLayer::kDiamondPage)) {
    if (shopExitFunc) shop->setExitCallback(shopExitFunc);
    // At least 6, and above this prompt: from z 3 it becomes 6, from z 8 it becomes 9.
    addToScene(shop, std::max(z() + 1, 6), 0);
  }
  // Comes last, as the steps above still need the prompt's parent and z.
  closeLayer();
}
