/*
 * Shows the lives with their countdown, and a row for each drink whose buttons depend on how many
 * the player owns. updataUI() refreshes the rows and then the lives, while a one-second timer
 * refreshes only the lives. Taps lead to gotouse() or gotobuy(); bought or granted goods come back
 * as events that call updataUI(). A use that leaves the lives full closes the dialog.
 */
#include "Classes/scene/lives/enegy_tip.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/shop/offer_strip.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/stage/actions.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

constexpr int kDrinks[] = {Item::smallEnergyDrink, Item::energyDrink, Item::largeEnergyDrink};
// With none owned, this drink's row leads to the friends and not to the shop.
constexpr int kFromFriends = Item::smallEnergyDrink;
constexpr int kDialogsAboveZ = 10;
constexpr OfferStripRules kOffers{.window = 5,
                                  .videoPosition = AdPosition::addEnergyVideo,
                                  .shareLabel = "add_energy_share",
                                  .countsEnergy = false,
                                  .movesWithoutRecord = false};

}  // namespace

bool EnegyTip::init() {
  setCountsAsOpen(false);
  if (!BaseDialog::init()) return false;
  closeNativeAd();  // of the dialog before a level, which would lie over this one
  setTouchEnabled(true);
  ui_ = loadContent("ui/enegytip");
  ui_.onClick("close", [this] { closeLayer(); });
  ui_.setText("numb_b", logic().getEnegyMax());
  ui_.fill("cost", {logic().getEnegyCost()});
  if (Logic::isEn()) ui_.setText("time1", "Fill Up");
  for (const int drink : kDrinks) {
    const Ui row = rowOf(drink);
    // A drink without a config entry keeps its yield text unfilled, but its buttons are still
    // connected.
    if (const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(drink))
      row.fill("yield", {item->getEffect()});
    row.onClick("btn_sy", [this, drink] { gotouse(drink); });
    row.onClick("img", [this, drink] { gotoclick(drink); });
    // Both buttons share one handler, since gotobuy() itself chooses between friends and shop by
    // the drink.
    for (const char* button : {"btn_gm", "btn_mf"}) row.onClick(button, [this, drink] { gotobuy(drink); });
  }
  updataUI();
  schedule("updataEnegy", engine::TimerPlan::every(1), [this](float) { updataEnegy(); });
  setUpOfferStrip(*this, ui_, kOffers, [this] { updataUI(); });
  return true;
}

void EnegyTip::initEvt() {
  for (const int event : {Event::itemBought, Event::goodsGranted})
    onEvent(event, [this](int) { updataUI(); });
}

Ui EnegyTip::rowOf(int drink) const { return ui_.part(engine::fillText("bg%d", {drink})); }

void EnegyTip::updataUI() {
  for (const int drink : kDrinks) {
    const Ui row = rowOf(drink);
    // A negative count becomes 0; otherwise neither the test for none nor the test for some would
    // hold, and the row would have no button.
    const int owned = std::max(logic().gettoolnum(drink), 0);
    // With none owned, the small drink shows btn_mf and a large one btn_gm with the red mark. With
    // two owned, either shows btn_sy alone.
    const bool isToBeBought = owned == 0 && drink != kFromFriends;
    showOwnedBadge(row, owned, !isToBeBought);
    row.show("btn_sy", owned > 0);
    row.show("btn_mf", owned == 0 && drink == kFromFriends);
    row.show("btn_gm", isToBeBought);
    row.show("red", isToBeBought);
  }
  updataEnegy();
}

void EnegyTip::updataEnegy() {
  const bool isFull = logic().player.isfullEnegy();
  ui_.setText("lives/numba", logic().player.getEnegy());
  ui_.show("time1", isFull);
  ui_.show("time", !isFull);
  if (!isFull) ui_.setText("time", enegytimetip(1));
}

void EnegyTip::gotouse(int drink) {
  using namespace engine;
  constexpr int kStraightToPoint = 10;
  Node* heart = ui_.find("aa");
  // When the use fails, nothing is recorded or refreshed, but the check for full lives below still
  // runs, so a tap with full lives also closes the dialog.
  if (logic().usetool(drink, 1, nullptr, 0)) {
    logic().addFeeTool(FeeTool::props, drink, logic().getCurrentLevel(), 0, 0);
    updataUI();
    // One flight for the small drink, three for the others, starting after 0, 0.05 and 0.1 s.
    for (int i = 0; i < (drink == kFromFriends ? 1 : 3); ++i)
      get_anim(Item::energyFlight, 1, middleInWorld(*rowOf(drink).root()), kStraightToPoint,
               0.05f * static_cast<float>(i), 0, false, 2, middleInWorld(*heart));
  }
  if (!logic().player.isfullEnegy()) return;
  // The swing takes 0.15 s in all, so it has ended when the dialog closes after 0.2 s.
  heart->run(
      sequence({rotateTo(0.025f, -30), rotateTo(0.05f, 30), rotateTo(0.05f, -30), rotateTo(0.025f, 0)}));
  run(sequence({wait(0.2f), call([this] { closeLayer(); })}));
}

void EnegyTip::gotobuy(int drink) {
  if (drink == kFromFriends) return askForLivesOrAddFriends(kDialogsAboveZ);
  addToScene(ShopItemDialog::createForItem(drink), kDialogsAboveZ, 0);
}

// The count is read at the tap, so the picture uses a drink that was bought while the dialog stood
// open.
void EnegyTip::gotoclick(int drink) { logic().gettoolnum(drink) > 0 ? gotouse(drink) : gotobuy(drink); }
