// The shop's page of diamonds: the packs for money, and ten for a video.
#include "Classes/config/config_shop.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/shop/choose_recharge_layer.h"
#include "Classes/scene/shop/double_offer.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/widgets/scroll_view.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "source/pelora/pay/pay_manager.h"

using engine::fillText;

namespace {

constexpr int kPageZ = 5;
// Also given to the notice that replaces the page when no pay type is enabled, so
// removeDiamondPage() clears either.
constexpr int kPageTag = 666;
// Needs a tag of its own, because this notice lies beside the empty page and both have to be
// removed.
constexpr int kNothingOnSaleTag = 999;
constexpr float kFirstCellY = 485, kCellHeight = 110;
constexpr int kDiamondsForVideo = 10;
constexpr const char* kFreePicture = "ui/sc/btn_mflq.png";   // mian fei ling qu: take it for free
constexpr const char* kTakenPicture = "ui/sc/btn_mtlq.png";  // ming tian ling qu: again tomorrow

const auto& allPacks() { return ConfigShop::getInstance()->diamonds.records(); }

// The first enabled record in the table's order decides, and the page then lists packs of that
// mode alone. No value means that nothing can be sold.
std::optional<int> firstEnabledPayType() {
  for (const auto& [id, pack] : allPacks())
    if (Logic::isModelEnable(pack.getMode())) return pack.getMode();
  return std::nullopt;
}

void logMissingPayType() {
  engine::log("----------------- error: no pay type start");
  for (const int payType : pelora::pay::PayManager::getDefaultPayTypes())
    engine::log(fillText("defaultpaytypes = %d ", {payType}));
  engine::log("----------------- error: no pay type  end");
}

// Those with a price, the cheapest first.
std::vector<CfgShopDiamond> packsOf(int payType) {
  std::vector<CfgShopDiamond> packs;
  for (const auto& [id, pack] : allPacks())
    if (pack.getMode() == payType &&
        Logic::getPriceById(pack.getFeeId(), Logic::fixPayType(pack.getPayMode())) >= 0)
      packs.push_back(pack);
  // Stable, so packs of equal price keep the order of the table.
  std::ranges::stable_sort(packs, {}, &CfgShopDiamond::price);
  return packs;
}

// False for no channel as well as for several; buyPack() then turns to ChooseRechargeLayer.
bool hasOneChannel(int feeId) {
  const auto sells = [](const auto& row) { return isOnSale(row.second); };
  return std::ranges::count_if(ConfigShop::getInstance()->getDiamondCfgByFeeid(feeId), sells) == 1;
}

// The digits draw a diamond for "./".
void showAmount(const Ui& cell, const char* name, int diamonds, bool doubled) {
  engine::AnyText* label = cell.text(name);
  engine::Node* mark = label->childByName("scsb_1");
  // With a mark beside the number, the mark tells of the doubling and the number stays plain.
  // Without one the English version doubles the number itself: 60 becomes "120./".
  label->setText(fillText("%d./", {doubled && !mark && Logic::isEn() ? 2 * diamonds : diamonds}));
  // Comes after setText(), because the mark stands 10 to the right of the new text's width.
  if (mark) doubled ? mark->setX(label->size().width + 10) : mark->removeFromParent();
}

}  // namespace

void ShopLayer::removeDiamondPage() {
  content()->removeChildByTag(kNothingOnSaleTag);
  content()->removeChildByTag(kPageTag);
}

void ShopLayer::addDiamondPage() {
  const std::optional<int> payType = firstEnabledPayType();
  if (!payType) {
    logMissingPayType();
    return addNotice("shop_fee_error", kPageTag);
  }
  const Ui page = Ui::load("ui/sc_zs_2");
  page.root()->setPosition(engine::Vec2{32, 0} + centringOffset());
  content()->addChild(page.root(), kPageZ, kPageTag);
  addDiamondItems(*payType, *page.find<engine::ScrollView>("ScrollView"));
}

void ShopLayer::addNotice(const char* key, int tag) {
  engine::Text* notice = engine::Text::create(getzhstr(key), "黑体", 24);
  notice->setTextColor({120, 60, 25, 255});
  notice->setPosition(engine::Vec2{320, 600} + centringOffset());
  engine::Node* speaker = Ui::load("ui/sc_notice").root();
  speaker->setPosition(notice->size().width / 2, notice->size().height / 2);
  notice->addChild(speaker, -1);
  content()->addChild(notice, kPageZ, tag);
}

// The two cell files are loaded once and copied for the cells. The cells are gathered before any
// is placed, as the height of the list depends on their number.
void ShopLayer::addDiamondItems(int payType, engine::ScrollView& list) {
  const Ui plain = Ui::load("ui/sc_sz_cell_fee"), withBonus = Ui::load("ui/sc_sz_cell_wx_2");
  std::vector<Ui> cells;
  // Cleared on a rebuild, as the button of the earlier list goes with its page and this one may
  // have no free offer.
  freeDiamondButton_ = nullptr;
  if (logic().isVedioAdReady(AdPosition::shopVideo) && engine::files().exists(kFreePicture))
    fillFreeOffer(cells.emplace_back(copyOf(plain)));
  for (const CfgShopDiamond& pack : packsOf(payType))
    fillPack(cells.emplace_back(copyOf(pack.getGCounts() >= 1 ? withBonus : plain)), pack);
  if (cells.empty()) return addNotice("nopay", kNothingOnSaleTag);

  list.setInnerSize({list.size().width, static_cast<float>(cells.size()) * kCellHeight});
  // Puts the first cell kFirstCellY above the lower edge of the view when the list is scrolled to
  // its top. Seven cells in a view 600 high give 770 - 600 + 485 = 655, and the next cell lies at
  // 545.
  float y = list.innerSize().height - list.size().height + kFirstCellY;
  for (const Ui& cell : cells) {
    cell.root()->setPosition(0, y);
    list.inner()->addChild(cell.root());
    y -= kCellHeight;
  }
}

void ShopLayer::fillFreeOffer(const Ui& cell) {
  cell.root()->setName("free_diamonds");
  cell.setPicture("img_lb", "ui/zksc/TB_ZUANSHI_1.png");
  cell.find("scsb")->removeFromParent();
  showAmount(cell, "txt_zsl", kDiamondsForVideo, false);
  freeDiamondButton_ = cell.button("btn_jg");
  freeDiamondButton_->removeAllChildren();
  freeDiamondButton_->setScale(1.15f);
  freeDiamondButton_->load(engine::Button::State::normal, kFreePicture);
  cell.onClick("btn_jg", [this] {
    // The diamonds are granted even if the shop has closed during the video; just the change to
    // the button depends on the open layer.
    logic().showVedioAd(AdPosition::shopVideo, "0", [mark = whileOpen([this] { markVideoAsWatched(); })] {
      logic().addcoin(Item::diamond, kDiamondsForVideo);
      mark();
    });
  });
}

void ShopLayer::markVideoAsWatched() {
  // The list may have been rebuilt without the free offer while the video ran.
  if (!freeDiamondButton_) return;
  freeDiamondButton_->setEnabled(false);
  freeDiamondButton_->load(engine::Button::State::normal, kTakenPicture);
}

void ShopLayer::fillPack(const Ui& cell, const CfgShopDiamond& pack) {
  cell.root()->setName(fillText("pack_%d", {pack.getFeeId()}));
  cell.setPicture("img_lb", pack.getIcon());
  if (!firstChargeDouble_) cell.find("scsb")->removeFromParent();
  showAmount(cell, "txt_zsl", pack.getBCounts(), firstChargeDouble_);
  // The same condition chose the cell file in addDiamondItems(); the plain cell is not asked for
  // "txt_zsl2".
  if (pack.getGCounts() >= 1) showAmount(cell, "txt_zsl2", pack.getGCounts(), firstChargeDouble_);
  cell.setText("btn_jg/txt_jg", Logic::getPriceMessById(pack.getFeeId(), pack.getPayMode(), "%s"));
  // Copies the pack, since the list from packsOf() is a temporary that ends with the loop that
  // fills the cells.
  cell.onClick("btn_jg", [this, pack] { buyPack(pack); });
}

void ShopLayer::buyPack(const CfgShopDiamond& pack) {
  const int feeId = pack.getFeeId(), total = pack.getBCounts() + pack.getGCounts();
  // Fixed at the click, so the buyer gets what the page promised even if the flag changes before
  // the payment. A pack of 60 + 6 gives 66 diamonds, or 132 when doubled; up_paycoin() is told 66
  // in both cases.
  const bool doubled = firstChargeDouble_;
  const int diamonds = doubled ? 2 * total : total;
  logic().up_click_shop_diamond(feeId, 0);

  // Rebuilds the cells without their double marks, but not when the player has moved on to another
  // page of the shop.
  const auto endDoubling = whileOpen([this] {
    firstChargeDouble_ = false;
    if (content()->childByTag(kPageTag)) refreshItems(kDiamondPage);
  });
  // Touches the shop through endDoubling() alone, so it can run after the shop has closed. The
  // default argument lets it be called with one number or two.
  const auto onPaid = [=, price = static_cast<int>(pack.getPrice())](int, int = 0) {
    logic().up_paycoin(fillText("coin_%d", {feeId}), price, total);
    logic().addcoin(Item::diamond, diamonds);
    CommonRewardLayer::create({Item::diamond}, {diamonds}, CommonRewardLayer::kAroundDiamonds);
    // useUp() is asked only for a doubled purchase, and the marks go only if it returns true.
    if (doubled && double_offer::useUp()) endDoubling();
  };

  const std::string goods = fillText("%d_%d", {Item::diamond, diamonds});
  // With a single channel the order starts at once. Otherwise the player chooses first, and the
  // layer is handed the same callback and goods; if it can't be made, nothing is ordered.
  if (hasOneChannel(feeId)) {
    logic().orderPay(feeId, onPaid, goods, pack.getPayMode());
  } else if (ChooseRechargeLayer* choice = ChooseRechargeLayer::create(feeId, doubled)) {
    choice->m_payCallback = onPaid;
    choice->setUserData(goods);
    addChild(choice, 3);
  }
}
