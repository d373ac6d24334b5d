/*
 * Builds the shop over one loaded layout and switches it between the goods page and the diamond
 * page. init() sets up the lasting parts, chiefly the gift carousel, and then refreshItems()
 * empties and refills what differs between the pages. A tap on a gift pack or a goods cell goes
 * through openOffer(), which notes the tapped node in flyAnchor_ and puts a ShopItemDialog on top.
 * showanim() later starts the flight of the bought items from that same node. Touches that no
 * button takes drive the carousel.
 */
#include "Classes/scene/shop/shop_layer.h"

#include "Classes/config/config_shop.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/shop/charge_record_layer.h"
#include "Classes/scene/shop/double_offer.h"
#include "Classes/scene/shop/gift_carousel.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "engine/widgets/scroll_view.h"
#include "framework/names/child_tags.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

namespace {

constexpr int kRootTag = 999999;
constexpr int kOfferTag = 111;
// Of the gift packs 1 to 3 (li bao): xin shou, for novices; chuang guan, for hard levels; chang wan, for long
// play
constexpr const char* kGiftPages[] = {"Image_xslb", "Image_cglb", "Image_cwlb"};

}  // namespace

engine::Scene* ShopLayer::createScene(int page) {
  engine::Scene* scene = engine::Scene::create();
  // When the shop can't be made the caller still gets a scene, only an empty one, and not null.
  if (ShopLayer* shop = create(page)) scene->addChild(shop);
  return scene;
}

bool ShopLayer::init(int page, bool) {
  if (!BaseDialog::init()) return false;
  setTag(ChildTag::shopScene);
  setName(kName);
  firstChargeDouble_ = double_offer::isOpen();

  ui_ = loadContent("ui/sc");
  ui_.root()->setTag(kRootTag);
  pinToTop(*ui_.find("btn/Panel_115"), {-centringOffset().x, centringOffset().y});
  ui_.setText("zsnum_0", logic().player.getDiamond());
  ui_.onClick("close_0", [this] { closeLayer(); });
  ui_.onClick("btn_hyxj_0", [this] { refreshItems(kGoodsPage); });
  for (const char* name : {"btn_tjhy_0", "but_zsjia_0"})
    ui_.onClick(name, [this] { refreshItems(kDiamondPage); });
  ui_.onClick("btn_zfjl", [this] { parent()->addChild(ChargeRecordLayer::create(), z() + 1); });
  // This has to come before refreshItems(), which uses carousel_ without a check.
  buildCarousel();
  showNoAdsHint();
  refreshItems(page);
  addListener(this, true);
  return true;
}

void ShopLayer::initEvt() {
  for (const int event : {Event::goodsChanged, Event::goodsGranted})
    onEvent(event, [this](int) { ui_.setText("zsnum_0", logic().player.getDiamond()); });
}

void ShopLayer::showNoAdsHint() {
  using namespace engine;
  Node* hint = ui_.find("qcgg");
  // The hint is removed, not hidden, so it can't come back while this layer lives, even if the
  // switch opens later.
  if (logic().getRechagePrice() >= 1 || !logic().buttonControl.isOpen(Switch::removeAdsHint))
    return hint->removeFromParent();
  // The second scale undoes the first exactly, so the endless repetition doesn't let the node
  // grow. One round is 3 seconds of rest and three beats of 0.6 seconds, 4.8 in all.
  Action* beat = sequence({scaleBy(0.3f, 1.15f), scaleBy(0.3f, 1 / 1.15f)});
  hint->run(repeatForEver(sequence({wait(3), repeat(beat, 3)})));
}

void ShopLayer::refreshItems(int page) {
  const bool showsGoods = page == kGoodsPage;
  // The button of the page on show is disabled. "but_zsjia_0" stays enabled on both pages, so a
  // tap on it while the diamonds are shown builds that page again.
  ui_.widget("btn_hyxj_0")->setEnabled(!showsGoods);
  ui_.widget("btn_tjhy_0")->setEnabled(showsGoods);
  for (const char* name : {"ScrollView", "xuxian", "dian"}) ui_.show(name, showsGoods);
  carousel_->setVisible(showsGoods);
  carousel_->restartTicks();
  ui_.show("Image_8_1_0", !showsGoods);
  ui_.show("btn_zfjl", !showsGoods && !Logic::isEn());

  // Both pages are cleared whichever comes next. Without this a second call for the goods page
  // would lay new cells over the old ones.
  removeDiamondPage();
  ui_.find<engine::ScrollView>("ScrollView")->inner()->removeAllChildren();
  showsGoods ? addGoods() : addDiamondPage();
}

// --- The gift packs

void ShopLayer::buildCarousel() {
  GiftCarousel::Nodes pages, dots;
  for (size_t i = 0; i < pages.size(); ++i) {
    // The carousel gets copies, while the originals stay hidden in the layout; the first of them
    // still gives the carousel its position below. Pages count from 0 and gift ids from 1, so page
    // 0 shows gift 1.
    const Ui page = copyOf(ui_.part(kGiftPages[i]));
    refreshGift(page, static_cast<int>(i) + 1);
    pages[i] = page.root();
    dots[i] = ui_.find(engine::fillText("dian/andian%d", {i + 1}));
    ui_.hide(kGiftPages[i]);
  }
  carousel_ = GiftCarousel::create(pages, dots);
  carousel_->setPosition(ui_.find(kGiftPages[0])->position() + centringOffset());
  carousel_->onTap = [this](int page) { offerGift(page + 1, carousel_->page(page)); };
  ui_.root()->addChild(carousel_, 2);
  // The carousel ticks every 2 seconds, but stands still while an offer is open, which is
  // recognised by its tag.
  schedule("schedule_update_gift", engine::TimerPlan::every(2), [this](float) {
    if (!childByTag(kOfferTag)) carousel_->tick();
  });
}

void ShopLayer::refreshGift(const Ui& page, int giftId) {
  const CfgShopGift* gift = ConfigShop::getInstance()->getShopGiftinfo(giftId);
  // A pack that the table lacks loses its button and both prices, and the rest of its page stays
  // as the layout has it.
  for (const char* name : {"Button_58", "jg", "yj"}) page.show(name, gift != nullptr);
  if (!gift) return;
  page.setText("title", gift->getName());
  page.setText("jg/AtlasLabel_93", priceText(gift->getPrice()));
  page.setText("yj/AtlasLabel_92", priceText(gift->getOldPrice()));
  showPackSlots(page, pairItems(gift->getIds(), gift->getCounts()));
  page.onClick("Button_58", [this, giftId, button = page.find("Button_58")] { offerGift(giftId, button); });
}

void ShopLayer::offerGift(int giftId, engine::Node* tapped) {
  openOffer(ShopItemDialog::create(ShopItemDialog::kGiftPack, giftId, 0), tapped);
  // The tap is reported even when no dialog could be made for the pack.
  logic().up_click("tap_propshop", engine::fillText("gift%d", {giftId}));
}

bool ShopLayer::onTouchBegan(const engine::Touch& touch) {
  carousel_->press(touch.start);
  return true;
}

// The carousel gets the whole way from where the touch began, not the step since the last move.
void ShopLayer::onTouchMoved(const engine::Touch& touch) { carousel_->drag(touch.point - touch.start); }

void ShopLayer::onTouchEnded(const engine::Touch&) { carousel_->release(); }

// --- The goods

void ShopLayer::addGoods() {
  constexpr int kInRow = 3;
  constexpr engine::Vec2 kFirstCell{50, 190}, kStep{180, 155};
  auto* list = ui_.find<engine::ScrollView>("ScrollView");
  const auto& goods = ConfigShop::getInstance()->items.records();
  // Rounds up, so that a last row that isn't full counts too: 7 goods give (7 + 2) / 3 = 3 rows,
  // and 3 * 155 = 465 of height.
  const size_t rows = (goods.size() + kInRow - 1) / kInRow;
  list->setInnerSize({list->size().width, static_cast<float>(rows) * kStep.y});
  // Cells are placed from the bottom of the inner node, so the first row must be raised by what
  // exceeds the view. With 65 hidden, the cell of index 4 is in column 1 and row 1, at x 50 + 180
  // = 230 and y 190 + 65 - 155 = 100.
  const float hidden = list->innerSize().height - list->size().height;

  const Ui pattern = Ui::load("ui/sc_dj");
  int index = 0;
  for (const auto& [id, row] : goods) {
    const Ui cell = copyOf(pattern);
    const CfgToolInfo* item = row.getCfgToolInfo();
    if (item) cell.setPicture("img_wp", item->getPath());
    cell.setText("name", item && Logic::isEn() ? item->getName() : row.getName());  // the row's is Chinese
    cell.setText("txt_jg", row.getPrice());
    cell.onClick("dj_1", [this, goodsId = id, icon = cell.find("img_wp")] {
      logic().up_click_shop(goodsId, 0);
      openOffer(ShopItemDialog::create(ShopItemDialog::kGoods, goodsId, 0), icon);
    });
    cell.root()->setPosition(kFirstCell.x + static_cast<float>(index % kInRow) * kStep.x,
                             kFirstCell.y + hidden - static_cast<float>(index / kInRow) * kStep.y);
    list->inner()->addChild(cell.root());
    ++index;
  }
}

void ShopLayer::openOffer(ShopItemDialog* offer, engine::Node* tapped) {
  // The anchor changes even if there is no offer to open, so it is the last tapped node and not
  // the last one with a dialog.
  flyAnchor_ = tapped;
  carousel_->restartTicks();
  if (!offer) return;
  offer->setCloseWhenNeedDiamond(true);
  // The tag is what stops the carousel's timer, so an offer added without it would let the pages
  // move on behind the dialog.
  addChild(offer, 1000, kOfferTag);
}

void ShopLayer::showanim(int kind, int id, int count) {
  // Before the first tap on an offer there is no place to fly from, and the call does nothing,
  // reports included.
  if (!flyAnchor_) return;
  if (kind == ShopItemDialog::kGoods) {
    const CfgShopinfo* goods = ConfigShop::getInstance()->getShopinfo(id, false);
    if (goods) get_anim(goods->getEnId(), count, middleInWorld(*flyAnchor_), FlightTo::bag, 0, 0, false, 2);
  } else if (const CfgShopGift* gift = ConfigShop::getInstance()->getShopGiftinfo(id);
             gift && kind == ShopItemDialog::kGiftPack) {
    const ItemList items = pairItems(gift->getIds(), gift->getCounts());
    // The flights start 0.1 seconds apart. For three items the delays are 0, 0.1 and 0.2, and the
    // first flight gets 0.1 * (3 - 1) = 0.2 as the bag's extra time.
    for (size_t i = 0; i < items.size(); ++i) {
      // The first brings the bag, which waits for the last.
      const float bagStays = i == 0 ? 0.1f * static_cast<float>(items.size() - 1) : 0;
      get_anim(items[i].id, items[i].count, flyAnchor_->worldPoint({90, 90}), FlightTo::bag,
               0.1f * static_cast<float>(i), bagStays, i > 0);
      // The contents of a pack are reported here, item by item, so a second call for one purchase
      // would report them twice.
      logic().up_bonus_tool(items[i].id, items[i].count, 2, "");
    }
  }
}
