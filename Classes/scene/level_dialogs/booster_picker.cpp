/*
 * Lets the player choose start boosters and settles the bill at the end. Each cell has a slot with
 * the stock as it was last read; taps change the choice and the slot's charge, then redraw the
 * cell. fruitCost() and pay() both work from those slots, so a charged booster is settled either
 * from the bag or in fruit. pay() does not test the balance itself, so checkFruit() has to have
 * agreed before it.
 */
#include "Classes/scene/level_dialogs/booster_picker.h"

#include "Classes/config/config_param.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/play/start_boosters.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/skeleton/skeleton.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

struct Booster {
  int item;
  // A pointer to the member keeps the table constant, while priceOf() reads the price from the
  // config at each call.
  int ConfigParam::*price;
  const char* animation;
  const char* reportOfChoice;
  const char* reportOfUse;
};
// In the order of the StartBooster kinds, since booster() uses a kind's distance from kFirst as
// the index.
constexpr Booster kStartBoosters[] = {
    {Item::startMoves, &ConfigParam::price1, "2bu", "morestep", "zq add 2 step"},
    {Item::startSpecialFruit, &ConfigParam::price2, "suiji", "tornado", "zq rand blast"},
    {Item::startRainbowFruit, &ConfigParam::price3, "jialiangb", "line", "zq rainbow"}};

constexpr int kFirst = StartBooster::twoMoves, kLast = StartBooster::rainbowFruit;

const Booster& booster(int kind) { return kStartBoosters[kind - kFirst]; }
int priceOf(int kind) { return ConfigParam::getInstance()->*booster(kind).price; }

}  // namespace

BoosterPicker::BoosterPicker(const Ui& cells, int failures, std::function<void()> watchVideo)
    : variant_(failures > 2 ? 2 : 1), watchVideo_(std::move(watchVideo)) {
  for (int kind = kFirst; kind <= kLast; ++kind) {
    const std::string name = engine::fillText("tool%d", {kind});
    const Ui cell = slot(kind).cell = cells.part(name);
    slot(kind).picture = addSkeleton(*cell.root(), "spine/ksyx/ksyx_tb", middleOf(*cell.root()));
    cell.setText("txt_jinbi", priceOf(kind));
    cells.onClick(name, [this, kind] { onTap(kind); });
    // Has to come before draw(), which shows the stock and the video offer found here.
    takeStock(kind);
    draw(kind);
  }
}

bool BoosterPicker::isChosen(int kind) const { return std::ranges::count(chosen_, kind) > 0; }

void BoosterPicker::takeStock(int kind) {
  slot(kind).owned = logic().gettoolnum(booster(kind).item);
  // One owned booster is enough to end the video offer, and so is an ad that is not ready.
  slot(kind).isForVideo = watchVideo_ && kind == kFirst && slot(kind).owned < 1 &&
                          logic().isVedioAdReady(AdPosition::startBoosterVideo);
}

void BoosterPicker::draw(int kind) {
  const auto& [cell, picture, owned, isForVideo, isCharged] = slot(kind);
  const bool chosen = isChosen(kind);
  const bool showsPrice = owned < 1 && !isForVideo && !chosen;
  cell.show("img_yixuanze", chosen);
  cell.show("img_xz", chosen);
  cell.show("img_mianfei", owned > 0 && !chosen);
  cell.show("ad", isForVideo && !chosen);
  cell.show("taozi", showsPrice);
  cell.show("txt_jinbi", showsPrice);
  cell.show("numb", owned > 0);
  cell.show("green", owned > 0 && owned < 100);
  cell.show("green_0", owned >= 100);
  cell.setText("numb", owned);
  // Gives names such as "2bu_dj1" for the first booster when chosen, or "2bu_stand2" when not
  // chosen after three failures.
  picture->play(0, engine::fillText("%s_%s%d", {booster(kind).animation, chosen ? "dj" : "stand", variant_}),
                true);
}

void BoosterPicker::onTap(int kind) {
  if (isPaid_) return;
  FTUEManager& tutorial = *FTUEManager::getInstance();
  // Read before finishFTUE(), so that the state at the moment of the tap decides whether the
  // booster is a gift.
  const bool isGift = tutorial.isDoingFTUE();
  if (isGift) tutorial.finishFTUE(false);

  if (isChosen(kind)) {
    std::erase(chosen_, kind);
    slot(kind).isCharged = false;
  } else if (slot(kind).isForVideo && !isGift) {
    // The tap starts the video and chooses nothing yet; that is left to chooseEarned().
    return watchVideo_();
  } else {
    chosen_.push_back(kind);
    slot(kind).isCharged = !isGift;
    logic().up_click("tap_start", booster(kind).reportOfChoice);
  }
  draw(kind);
}

void BoosterPicker::chooseEarned() {
  if (isPaid_) return;  // it stays in the bag
  // The stock is read anew, so that pay() takes the earned booster from the bag instead of
  // charging fruit.
  takeStock(kFirst);
  if (!isChosen(kFirst)) {
    chosen_.push_back(kFirst);
    slot(kFirst).isCharged = true;
  }
  draw(kFirst);
}

int BoosterPicker::fruitCost() const {
  int cost = 0, kind = kFirst;
  for (const Slot& each : slots_) {
    // With prices of 10, 20 and 30, a charged second booster that is not owned and a charged third
    // one that is owned cost 20 together.
    if (each.isCharged && each.owned < 1) cost += priceOf(kind);
    ++kind;
  }
  return cost;
}

bool BoosterPicker::checkFruit() const {
  if (logic().player.getFruit() >= fruitCost()) return true;
  openFruitDialog(fruitCost());
  return false;
}

void BoosterPicker::pay(const std::string& reason) {
  // From here on neither a tap nor a late video changes the choice, so it stays what was paid for.
  isPaid_ = true;
  if (const int fruit = fruitCost(); fruit > 0) {
    logic().addfruit(-fruit, false);
    logic().up_use_tool(Item::fruit, fruit, reason);
  }
  // The reports cover the tutorial's gifts too, whereas the bag below gives up charged boosters
  // only.
  for (const int kind : chosen_) {
    logic().up_bonus_tool(booster(kind).item, 1, 5, "");
    logic().up_use_tool(booster(kind).item, 1, booster(kind).reportOfUse);
  }
  for (int kind = kFirst; kind <= kLast; ++kind)
    if (slot(kind).isCharged && slot(kind).owned > 0) logic().usetool(booster(kind).item, 1, nullptr, 0);
}
