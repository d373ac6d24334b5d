// The offer of more moves on the main line and in an activity.

#include "Classes/config/config_tool.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/level_dialogs/more_moves.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/shop/recharge_succ_tip.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "logic/config_revive.h"
#include "logic/grants.h"
#include "logic/logic.h"

using engine::fillText;
using engine::Held;

namespace {

enum class PaidBy { ownItem = 0, diamonds = 1, money = 2, pack = 3 };  // as CfgReviveItem::getAdd5step()
constexpr int kLostLevelOffers = 3;
constexpr int kLastTool = 99;  // currencies and lives follow

const CfgToolInfo* toolInfo(int id) { return ConfigTool::getInstance()->getToolInfoById(id); }

PaidBy wayToPay(const CfgReviveItem& offer) {
  // Kind 0 stands for the player's own item, which an offer can't mean, so values are forced into
  // 1 to 3: 0 becomes diamonds and 7 becomes a pack.
  return static_cast<PaidBy>(std::clamp(offer.getAdd5step(), 1, 3));
}

// The server may send any pack.
Held<CfgReviveItem> findOffer() {
  Held<CfgReviveItem> offer =
      ConfigRevive::getInstance()->getCanShowCfg(kLostLevelOffers, more_moves::canPayDiamonds());
  if (!offer || wayToPay(*offer) != PaidBy::pack) return offer;
  // showPack() and grantPack() read the first item and the config of each item without checking,
  // so a pack must have items, a count for each and known ids. Three ids with two counts, for
  // example, make the whole offer drop out.
  const bool isWhole = !offer->toolIds.empty() && offer->counts.size() >= offer->toolIds.size() &&
                       std::ranges::all_of(offer->toolIds, &toolInfo);
  return isWhole ? offer : nullptr;
}

// Gives the items of a paid pack and reports its worth in diamonds: three items at 10 and one at
// 20 make 50. The five moves that go with the pack are only reported here; the caller grants them.
void grantPack(const CfgReviveItem& offer) {
  int worth = 0;
  for (const auto [item, count] : pairItems(offer.toolIds, offer.counts)) {
    logic().addtool(item, count, false, 0);
    worth = static_cast<int>(worth + toolInfo(item)->getDiamond() * count);
    logic().up_bonus_tool(item, count, 2, "");
  }
  logic().saveplayer();
  const std::string name = fillText("gift_%d", {offer.getId()});
  logic().up_paytool(name, Logic::getPriceById(offer.getFee_id(), 0), static_cast<float>(worth));
  logic().up_use(name, 1, static_cast<float>(worth), "use gift");
  logic().up_bonus_tool(Item::fiveMoves, 1, 2, "");
}

void showPackBought(engine::Node& level, const CfgReviveItem& offer) {
  RechargeSuccTip::show(level, offer.toolIds, offer.counts, RechargeSuccTip::kStraight);
}

}  // namespace

// Picks one way to pay in a fixed order: the player's own item or voucher, then a configured
// offer, then diamonds, then money. Returns false when the chosen way has no price to show.
bool GameStateLayer::buildOffer() {
  const int owned = logic().gettoolnum(Item::fiveMoves);
  const bool hasOwn = owned > 0 || more_moves::hasVoucher();
  // With an own item or voucher no offer is looked up, so no free way shows either.
  const Held<CfgReviveItem> offer = hasOwn ? nullptr : findOffer();
  const PaidBy way = hasOwn                         ? PaidBy::ownItem
                     : offer                        ? wayToPay(*offer)
                     : more_moves::canPayDiamonds() ? PaidBy::diamonds
                                                    : PaidBy::money;
  const bool hasFreeWay = offer && isFreeWayOpen(*offer);
  if (way == PaidBy::pack)
    load(hasFreeWay ? "ui/yxjm_lb_2" : "ui/yxjm_lb_1");
  else
    load(hasFreeWay ? "ui/yxjm_bcewbs_1" : "ui/yxjm_bcewbs");

  if (hasFreeWay) {
    showFreeWay(*offer);
    // The id is copied so that the handler doesn't depend on offer, which is local to this method.
    ui_.onClick("btn_share", [this, id = offer->getId()] {
      const std::string key = fillText("revive%d", {levelNumber()});
      logic().up_click("share", key);
      shareForMoves(key, id);
    });
  }
  if (way == PaidBy::pack) return showPack(offer);

  ui_.show("btn_jxyx", way == PaidBy::ownItem);
  ui_.show("btn_jixuyouxi", way == PaidBy::diamonds);
  ui_.show("btn_jixuyouxi_0", way == PaidBy::money);
  ui_.show("Image_42", way != PaidBy::money);
  ui_.setText("txt_zs", logic().player.getDiamond());
  ui_.show("scmf", more_moves::hasVoucher());
  ui_.show("tishi_yj_1", !more_moves::hasVoucher());
  ui_.setText("tishi_yj_1/txt", owned);
  ui_.setText("btn_jixuyouxi/txt_jg", fillText("/%d", {more_moves::item().getDiamondInt()}));
  if (way != PaidBy::money) return true;
  ui_.setText("btn_jixuyouxi_0/txt_jg", Logic::getPriceMessById(more_moves::kPricePoint, 0, "%s"));
  // A negative price means that the price point can't be sold, and money was the last way left.
  return Logic::getPriceById(more_moves::kPricePoint, 0) >= 0;
}

// Beside the five moves there are two slots: one for a currency, which must come first, and one for a tool.
bool GameStateLayer::showPack(const Held<CfgReviveItem>& offer) {
  const ItemList items = pairItems(offer->toolIds, offer->counts);
  // findOffer() has made sure that there is a first item. Ids up to 99 are tools, so 99 goes to
  // the second slot and 100 to the first.
  const bool isSingle = items.size() == 1, leadsWithCurrency = items[0].id > kLastTool;
  ui_.find(isSingle ? "free_1" : "free_2")->removeFromParent();
  const auto fillSlot = [this](const char* name, bool shows, CountedItem item) {
    ui_.show(name, shows);
    // A hidden slot is left unfilled.
    if (!shows) return;
    ui_.part(name).setPicture("icon", toolInfo(item.id)->getPath());
    ui_.part(name).setText("txt_sl", fillText("/%d", {item.count}));
  };
  const bool showsSecond = !isSingle || !leadsWithCurrency;
  fillSlot("dj_1", leadsWithCurrency, items[0]);
  // A single tool fills the second slot alone, so it is taken from index 0; in a pair the second
  // slot takes index 1.
  fillSlot("dj_2", showsSecond, items[isSingle ? 0 : 1]);
  ui_.setText("txt_dj", more_moves::item().getName());

  const int pricePoint = offer->getFee_id();
  const bool isSold = Logic::getPriceById(pricePoint, 0) >= 0;
  if (showsSecond && !isSold) return false;
  if (isSold) ui_.setText("txt_1", Logic::getPriceMessById(pricePoint, 0, translated(offer->getText())));

  // The payment may arrive after the dialog has closed, so the callback holds the offer itself and
  // touches the game layer only through whileOpen().
  const auto onPaid = [offer, show = whileOpen([this, offer] { showPackBought(*gameLayer_, *offer); }),
                       grantMoves = grantingPaidMoves()](int paid) {
    if (paid != offer->getFee_id()) return;
    grantPack(*offer);
    // This must come before grantMoves(), which closes the dialog through goOn(); after that the
    // whileOpen() callback would no longer show the purchase.
    show();
    grantMoves();
  };
  ui_.onClick("btn_ljgm",
              [pricePoint, onPaid, order = fillText("%d_%d", {kOrderOfReviveOffer, offer->getId()})] {
                logic().orderPay(pricePoint, onPaid, order, 0);
              });
  ui_.onClick("close", [this] {
    closeLayer();
    gameLayer_->showGameFailedLayer();
  });
  return true;
}

// Tells whether the offer's free way can be used now. A share is open while its uses are below the
// limit: 2 of 3 is open, 3 of 3 is not. Other positive kinds have no condition, and 0 or less
// means no free way.
bool GameStateLayer::isFreeWayOpen(const CfgReviveItem& offer) const {
  if (offer.getAdd3step() == more_moves::kForVideo) return checkVideo();
  if (offer.getAdd3step() == more_moves::kForShare)
    return offer.getShare_limit_use() < offer.getShare_limit();
  return offer.getAdd3step() > 0;
}

void GameStateLayer::showFreeWay(const CfgReviveItem& offer) {
  ui_.show("down");
  ui_.show("down/btn_shiping", offer.getAdd3step() == more_moves::kForVideo);
  // Kinds other than the video, including ones without a constant, get the share button.
  ui_.show("down/btn_share", offer.getAdd3step() != more_moves::kForVideo);
}

void GameStateLayer::shareForMoves(const std::string& key, int offerId) {
  // The share is counted against its limit only when it succeeds, not on the tap. If the dialog
  // has closed by then, neither the count nor the moves follow.
  const auto onShared = whileOpen([this, offerId] {
    ConfigRevive::getInstance()->shareOneTimes(offerId);
    logic().up_bonus_tool(Item::threeMoves, 1, 1, "");
    goOn(more_moves::kFree);
  });
  logic().nt_wxshare(key, ShareKind::forGoods, onShared, false);
}
