/*
 * Sets up the strip below a dialog with the offer that ConfigRevive names for the dialog's window.
 * The offer's getAddlives() chooses the way: a video, a share or a payment, each with its own
 * button and callback. If none can be shown, the dialog may move down instead. The callbacks carry
 * the offer or its items themselves and grant them without the dialog; whatever touches the dialog
 * or its strip goes through whileOpen().
 */
#include "Classes/scene/shop/offer_strip.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/shop/shop_parts.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "logic/config_revive.h"
#include "logic/grants.h"
#include "logic/logic.h"

namespace {

using Offer = engine::Held<CfgReviveItem>;
// Compared with getAddlives() of the offers' records, so the numbers must stay in step with that
// table.
enum Way { kVideo = 1, kShare = 2, kPack = 3 };
constexpr float kRoomOfStrip = 100;

ItemList itemsOf(const Offer& offer) { return pairItems(offer->getItem(), offer->getNum()); }

void showItem(const Ui& ui, const std::string& picture, const std::string& count, CountedItem item) {
  showItemPicture(ui, picture, item.id);
  ui.setText(count, timesText(item.count));
  ui.show(count, !Item::isUnlimitedEnergy(item.id));
}

// Free offers give the first item of the record, the same one that showFreeOffer() displays. An
// empty list grants nothing and saves nothing.
void grantFirstItem(const Offer& offer) {
  const ItemList items = itemsOf(offer);
  if (items.empty()) return;
  grantItems(logic(), {items.front()});
  CommonRewardLayer::create(items.front().id, items.front().count);
  logic().saveplayer();
}

// Serves both free ways: of the two buttons it leaves visible the one that fits the offer, and the
// caller attaches the click.
Ui showFreeOffer(const Ui& ui, const Offer& offer, const OfferStripRules& rules) {
  const Ui strip = ui.part("down");
  strip.root()->setVisible(true);
  strip.show("btn_shiping", offer->getAddlives() == kVideo);
  strip.show("btn_share", offer->getAddlives() == kShare);
  if (const ItemList items = itemsOf(offer); !items.empty()) {
    showItem(strip, "img_j3b", "txt_sl", items.front());
    if (items.front().id == Item::energy && !rules.countsEnergy) strip.hide("txt_sl");
  }
  return strip;
}

// The strip is removed before the reward is given, so the same offer can't be clicked again. The
// reward itself doesn't depend on the dialog.
void offerVideo(EvtLayer& dialog, const Ui& strip, const Offer& offer, const std::string& position,
                const std::function<void()>& granted) {
  const auto onWatched = [offer, granted,
                          remove = dialog.whileOpen([strip] { strip.root()->removeFromParent(); })] {
    remove();
    grantFirstItem(offer);
    granted();
  };
  strip.onClick("btn_shiping", [position, onWatched] { logic().showVedioAd(position, "0", onWatched); });
}

void offerShare(EvtLayer& dialog, const Ui& strip, const Offer& offer, const std::string& label,
                const std::function<void()>& granted) {
  const auto onShared = [offer, granted,
                         hide = dialog.whileOpen([strip] { strip.root()->setVisible(false); })] {
    // Reported outside hide(), so that a share counts even if the dialog has closed meanwhile.
    ConfigRevive::getInstance()->shareOneTimes(offer->getId());
    grantFirstItem(offer);
    hide();
    granted();
  };
  strip.onClick("btn_share", [label, onShared] {
    logic().up_click("share", label);
    logic().nt_wxshare(label, ShareKind::forGoods, onShared, false);
  });
}

// One item uses the group "xialadil1", several use "xialadil2", which has room for two pictures.
// After the payment the strip is left as it is, unlike with the free offers.
void offerPack(const Ui& strip, const Offer& offer, const std::function<void()>& granted) {
  const ItemList items = itemsOf(offer);
  strip.root()->setVisible(true);
  strip.show("xialadil1", items.size() == 1);
  strip.show("xialadil2", items.size() > 1);
  for (size_t i = 0; i < items.size() && i < 2; ++i) {
    const std::string picture = engine::fillText("pic_%d", {i + 1});
    showItem(strip.part(items.size() == 1 ? "xialadil1" : "xialadil2"), picture, picture + "/numba",
             items[i]);
  }
  strip.setText("jiage", Logic::getPriceMessById(offer->getFee_id(), 0, "%s"));

  // The items are paired once, at setup, so the purchase grants the list that the strip was filled
  // from.
  const auto onPaid = [offer, items, granted](int pricePoint) {
    if (pricePoint != offer->getFee_id()) return;
    grantItems(logic(), items);
    showItems(items);
    granted();
  };
  strip.onClick("btn_go", [offer, onPaid] {
    logic().orderPay(offer->getFee_id(), onPaid,
                     engine::fillText("%d_%d", {kOrderOfReviveOffer, offer->getId()}), 0);
  });
}

}  // namespace

void setUpOfferStrip(EvtLayer& dialog, const Ui& ui, const OfferStripRules& rules,
                     const std::function<void()>& onGranted) {
  ui.hide("down");
  ui.hide("down_1");
  const int id = ConfigRevive::getInstance()->getCanShowId(rules.window, 0);
  // An id below 1 means that there is no offer. A valid id may still find no record; both give a
  // null offer and way 0, which matches none of the three.
  const Offer offer = id >= 1 ? ConfigRevive::getInstance()->getCfgById(id) : nullptr;
  const int way = offer ? offer->getAddlives() : 0;
  const std::function<void()> granted = dialog.whileOpen(onGranted);

  if (way == kVideo && logic().isAd(rules.videoPosition, -1, 1)) {
    offerVideo(dialog, showFreeOffer(ui, offer, rules), offer, rules.videoPosition, granted);
  } else if (way == kShare) {
    offerShare(dialog, showFreeOffer(ui, offer, rules), offer, rules.shareLabel, granted);
  } else if (way == kPack) {
    offerPack(ui.part("down_1"), offer, granted);
  } else if (offer || id < 1 || rules.movesWithoutRecord) {
    // Reached with no id, with a video offer for which isAd() says no, or with an unknown way. An
    // id without a record gets here only if the rules ask for it; otherwise the dialog stays where
    // it is.
    ui.root()->setY(ui.root()->y() - kRoomOfStrip);
  }
}
