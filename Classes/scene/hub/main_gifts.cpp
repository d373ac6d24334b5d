// The main screen's four buttons for gift windows, and their countdowns.
#include "Classes/scene/common/display_cycle.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "framework/names/child_tags.h"
#include "logic/logic.h"

namespace {

// Each slot has one timer name, such as schedule_gift_2 for slot 2. Starting and stopping a
// countdown must both go through it.
std::string timerOf(int slot) { return engine::fillText("schedule_gift_%d", {slot}); }

}  // namespace

void MainScene::loadGifts() {
  // All slots are hidden and their timers stopped first, so a second call leaves no button or
  // countdown of a window that is no longer offered.
  for (int slot = 0; slot < kGiftSlots; ++slot) {
    giftButtons_[slot]->parent()->setVisible(false);
    unschedule(timerOf(slot));
  }
  // The table counts places from 1, the array from 0: a window with getShow() 2 goes to
  // giftButtons_[1]. Windows with 0 or a number above kGiftSlots have no button here.
  for (const engine::Held<CfgWindowItem>& window : PWManager::getInstance()->getMainCfgs())
    if (window->getShow() >= 1 && window->getShow() <= kGiftSlots) offerGift(window->getShow() - 1, window);
}

void MainScene::offerGift(int slot, const engine::Held<CfgWindowItem>& window) {
  const engine::Held<UseWindowItem> use = PWManager::getInstance()->getUseCfgById(window->getId());
  // The slot stays hidden, as loadGifts left it, when the window has no use record or its icon
  // isn't on the device.
  if (!use || !engine::files().exists(window->getIconPath())) return;
  engine::Button* button = giftButtons_[slot];
  // withdrawGift finds the button again by this id.
  button->setTag(window->getId());
  button->load(engine::Button::State::normal, window->getIconPath());
  button->parent()->setVisible(true);
  button->setClickHandler([window](engine::Widget*) {
    if (!isBtnCanTouch()) return;
    addToScene(PopupWindowLayer::create(window.get()), 0, ChildTag::giftWindow);
    Logic::getInstance()->up_click("gift_click_times", std::to_string(window->getId()));
  });

  const bool isTimed = window->getTime() >= 1;
  const Ui holder(button->parent());
  holder.show("su_zj", isTimed);
  // A window without a time limit gets neither a text nor a timer, and stays until it is withdrawn
  // or the gifts are loaded anew.
  if (!isTimed) return;
  // The first text is held at zero, as the time may have run out already. The timer then takes the
  // button away at its first tick.
  holder.setText("su_zj", clockText(std::max(secondsLeftToShow(*use, engine::wallSeconds()), 0), '/'));
  schedule(timerOf(slot), engine::TimerPlan::every(1),
           [this, slot, use](float) { countGiftDown(slot, *use); });
}

void MainScene::countGiftDown(int slot, const UseWindowItem& use) {
  engine::Node* holder = giftButtons_[slot]->parent();
  const int left = secondsLeftToShow(use, engine::wallSeconds());
  // Zero seconds are still shown; the button goes at the first tick below zero.
  if (left >= 0) return Ui(holder).setText("su_zj", clockText(left, '/'));
  // The use record is held by the timer's own callback, which may go with the timer, so don't read
  // it below this line.
  unschedule(timerOf(slot));
  holder->setVisible(false);
  resetButtonPos();
}

void MainScene::withdrawGift(int windowId) {
  for (const engine::Button* button : giftButtons_)
    if (button->tag() == windowId) button->parent()->setVisible(false);
  resetButtonPos();
}
