/*
 * Lists the ways to another life that the offer allows at present and carries out the one tapped.
 * take() sends diamonds and fruit to buy(), where a confirmed change takes the price and applies
 * the life. A share or a video ends in the callback from granting(), which works on copies because
 * the dialog may be gone by then. Both paths meet in finish().
 */
#include "Classes/scene/lives/event_lives_dialog.h"

#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

constexpr LifeWay kWays[] = {LifeWay::diamonds, LifeWay::fruit, LifeWay::share, LifeWay::video};
constexpr engine::Vec2 kFirstRow{320, 780};
constexpr float kRowStep = 135;

// The enum's numbers are part of the node names: fruit gives "tool2". Renumbering LifeWay would
// break the lookup of the rows.
std::string rowName(LifeWay way) { return "tool" + std::to_string(static_cast<int>(way)); }
bool costs(LifeWay way) { return way == LifeWay::diamonds || way == LifeWay::fruit; }

void pay(LifeWay way, int price) {
  if (way == LifeWay::diamonds) {
    // The balance gets the negated price, the usage record the positive one.
    logic().addcoin(Item::diamond, -price);
    logic().up_use_tool(Item::diamond, price, "get life");
  } else {
    logic().addfruit(-price, false);
    logic().up_use_tool(Item::fruit, price, "fruit buy");
  }
}

}  // namespace

bool EventLivesDialog::init(LifeOffer offer) {
  // Stored before anything else, as the screen file, the rows and the click handlers all read it.
  offer_ = std::move(offer);
  if (!BaseDialog::init()) return false;
  ui_ = loadContent(offer_.screenFile);
  ui_.onClick("btn_guanbi", [this] { closeLayer(); });
  for (LifeWay way : kWays) ui_.onClick(rowName(way) + "/btn_go", [this, way] { take(way); });
  updateList();
  update(0);
  scheduleUpdate();
  return true;
}

void EventLivesDialog::update(float) {
  // Despite the similar names, txt_zs is the fruit total and txt_zs2 the diamonds. Both are read
  // anew at each update, so they follow a purchase made elsewhere.
  ui_.setText("txt_zs", diamondTotalText(logic().player.getFruit()));
  ui_.setText("txt_zs2", diamondTotalText(logic().player.getDiamond()));
}

bool EventLivesDialog::offers(LifeWay way) const {
  // A way that the player can't afford stays listed; buy() then opens the fruit dialog or the
  // shop.
  if (offer_.usesLeft(way) < 1) return false;
  if (way == LifeWay::share) return logic().is_share();
  return way != LifeWay::video || logic().isVedioAdReady(offer_.videoPosition);
}

void EventLivesDialog::updateList() {
  engine::Vec2 place = kFirstRow;
  for (LifeWay way : kWays) {
    const Ui row = ui_.part(rowName(way));
    row.setText("txt_cishu", engine::fillText(getzhstr("activity_buy_tip"), {offer_.usesLeft(way)}));
    row.root()->setVisible(offers(way));
    if (!row.root()->isVisible()) continue;
    if (costs(way)) row.setText("num", offer_.price(way));
    row.root()->setPosition(place);
    // Only a shown row moves the place on, so hidden ones leave no gap. Without fruit, diamonds
    // stand at 780, share at 645 and video at 510.
    place.y -= kRowStep;
  }
}

void EventLivesDialog::take(LifeWay way) {
  // Checked again at the tap, because the list may have been built some time before.
  if (!Logic::ifHaveNet() || offer_.usesLeft(way) < 1) return;
  if (costs(way)) return buy(way);
  if (way == LifeWay::share) return share();
  if (offer_.videoStarts) offer_.videoStarts();
  logic().showVedioAd(offer_.videoPosition, "0", granting(LifeWay::video));
}

void EventLivesDialog::buy(LifeWay way) {
  const int price = offer_.price(way);
  if (way == LifeWay::fruit && logic().player.getFruit() < price) return openFruitDialog(price);
  if (way == LifeWay::diamonds && logic().player.getDiamond() < price) {
    return openDiamondShop(whileOpen([this] {
      if (offer_.pricesFollowRecord) updateList();
    }));
  }
  const auto apply = [this, way, price] {
    // Paying comes before offer_.apply(), which changes the record that the price may be read
    // from.
    pay(way, offer_.pricesFollowRecord ? offer_.price(way) : price);
    offer_.apply(way);
    finish();
  };
  confirmChange(
      offer_.awaitedState, [this, way] { offer_.submit(way); }, apply, this);
}

// The busy page goes on the scene, so that the life is also granted when the dialog has closed meanwhile.
void EventLivesDialog::share() {
  // Takes copies of the offer's parts and not the dialog, which may have closed before the share
  // returns.
  const auto shared = [state = offer_.awaitedState, submit = offer_.submit,
                       apply = granting(LifeWay::share)] {
    if (Logic::ifHaveNet())
      confirmChange(
          state, [&submit] { submit(LifeWay::share); }, apply);
  };
  logic().nt_wxshare(offer_.shareTag, offer_.shareKind, shared, false);
}

std::function<void()> EventLivesDialog::granting(LifeWay way) {
  // The life is applied in any case; only finish() is bound to the open dialog.
  return [apply = offer_.apply, way, finish = whileOpen([this] { finish(); })] {
    apply(way);
    finish();
  };
}

void EventLivesDialog::finish() {
  updateLifeShow();
  if (isOpen()) closeLayer();
}
