/*
 * Brings a story to the main screen and works its two sliding panels, mostly by taps of the
 * player. enter() builds on arrive(), gives the popups time to come and then clears them, while
 * jumpTo() and tapInSideMenu() first open their panel through slideOut().
 */
#include "tests/story/main_screen.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/hub/slide_left_menu.h"
#include "Classes/scene/hub/star_reward_scene.h"
#include "framework/names/child_tags.h"

namespace main_screen {
namespace {

template <class Panel>
void slideOut(Player& player, const char* toggle) {
  Panel* panel = player.waitFor<Panel>();
  // isOut() is asked only when no slide is under way. A panel that is out already is left alone,
  // as the tap is on a toggle.
  player.waitUntil("the panel rests", [panel] { return panel->runningActions() == 0; });
  if (panel->isOut()) return;
  player.tap(Ui(panel).find(toggle));
  player.waitUntil("the panel is open", [panel] { return panel->isOut(); });
}

}  // namespace

MainScene& arrive(Player& player) {
  showMainScene();
  player.frame();
  player.waitUntil("the main screen shows", [&player] { return player.showing<MainScene>() != nullptr; });
  return *player.showing<MainScene>();
}

MainScene& enter(Player& player) {
  constexpr float kUntilLastPopupOfLogin = 2.5f, kUntilTurntable = 0.4f;
  // Read before arrive(), so that it tells of the time before the new screen is made.
  const bool isFirst = MainScene::is_first_entry;
  MainScene& screen = arrive(player);
  player.wait(isFirst ? kUntilLastPopupOfLogin : kUntilTurntable);
  clearPopups(player);
  return screen;
}

void clearPopups(Player& player) {
  PopWindowManager::getInstance()->clearWindows();
  MainScene* screen = player.waitFor<MainScene>();
  for (const auto& child : screen->parent()->children()) {
    if (child == screen || child->tag() == ChildTag::tutorial) continue;
    // Without its callback the child can be removed here and not set off what its normal exit
    // would.
    child->setExitCallback(nullptr);
    child->removeFromParent();
  }
  for (const auto& child : screen->children())
    if (child->tag() == ChildTag::signIn || child->tag() == ChildTag::bulletComments)
      child->removeFromParent();
  player.frame();
}

void openSideMenu(Player& player) {
  slideOut<SlideLeftMenu>(player, "btn");
  player.wait(0.6f);  // its buttons pop in
}

void tapInSideMenu(Player& player, const char* buttonId) {
  openSideMenu(player);
  player.tap(buttonId);
}

void openStarPanel(Player& player) { slideOut<StarRewardScene>(player, "btn_xx"); }

void jumpTo(Player& player, const char* place) {
  openStarPanel(player);
  player.tap(Ui(player.showing<StarRewardScene>()).find(place));
  player.wait(0.6f);
}

}  // namespace main_screen
