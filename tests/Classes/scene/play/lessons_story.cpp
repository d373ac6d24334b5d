// The tutorial's sequences in levels, on the maps for which they are written.

#include "Classes/scene/play/boosters.h"
#include "Classes/scene/tutorial/ft_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/ftui_manager.h"
#include "framework/scene_manager.h"
#include "tests/Classes/scene/play/level_setting.h"

namespace {

FTUEManager& tutorial() { return *FTUEManager::getInstance(); }

// Does what the running step shows.
void follow(Player& player) {
  // The id is kept because the current step changes once it is answered. At the end it is used to
  // make sure that this very step is over.
  const int id = tutorial().currentStep()->id;
  const FTUIData step = player.waitFor<FTLayer>()->step();
  player.tapAt({620, 300});  // brings the whole speech
  player.wait(0.35f);
  player.picture("lesson_" + std::to_string(id));
  // Only cells marked touchEnable may be used. The others in the step's map are merely lit, but
  // they too must exist on the board.
  std::vector<Cell> movable;
  for (const auto& [touchEnable, cell] : step.touchMap) {
    const Cell at{static_cast<int>(cell.x), static_cast<int>(cell.y)};
    EXPECT_TRUE(levels::current(player).board().getConveyorOf(at)) << id;
    if (touchEnable) movable.push_back(at);
  }
  const auto button =
      std::ranges::find_if(step.widgets, [](const FTWidgetData& widget) { return widget.r > 0; });
  // A board that is still moving takes no touches, so the action waits for it to come to rest.
  player.waitUntil(
      "the board rests", [&] { return levels::current(player).board().isTouchAble(); }, 20);
  // The order decides. The button "btn_zdl" comes first, then a widget with a radius above 0, then
  // the cells: two are swapped, one is tapped. A step with none of these only wants a touch, which
  // goes to the centre.
  if (player.sees("btn_zdl")) {
    player.tap("btn_zdl");
  } else if (button != step.widgets.end()) {
    player.tapAt({button->x, button->y});
  } else if (movable.size() == 2) {
    levels::swap(player, movable[0], movable[1]);
  } else if (movable.size() == 1) {
    levels::tapCell(player, movable[0]);
  } else {
    player.tapAt(windowCentre());
  }
  player.waitUntil(
      "step " + std::to_string(id) + " has ended", [id] { return !tutorial().isDoingFTUE(id); }, 1);
}

void goThrough(Player& player, const BaseLevelInfo& info) {
  SCOPED_TRACE(info.getId());
  // The lessons let the player use a hammer or a shuffle for nothing, so the sum of both must be
  // the same at the end.
  const int stock = logic().gettoolnum(Item::hammer) + logic().gettoolnum(Item::shuffle);
  BaseGameLayer& level = levels::open(player, info);
  player.waitUntil("its lesson begins", [] { return tutorial().isDoingFTUE(); });
  player.wait(0.6f);
  // Each round follows steps until no lesson is running. In a level without a second part the
  // second round finds nothing to do.
  for (int round = 0; round < 2; ++round) {  // some have a word after the first free move
    while (tutorial().isDoingFTUE()) follow(player);
    // Only main line levels 4 and 9 go on from here, and only in the first round. The hint plays
    // the free move, after which their second part must be running.
    if (round > 0 || (info.getNum() != 4 && info.getNum() != 9) || !level.isMainLine()) continue;
    levels::settle(player);
    levels::playHint(player);
    EXPECT_TRUE(tutorial().isDoingFTUE());
  }
  EXPECT_TRUE(levels::settle(player));
  EXPECT_EQ(logic().gettoolnum(Item::hammer) + logic().gettoolnum(Item::shuffle), stock);
  // The level is taken off again, so the next one in the list starts from the scene beneath.
  SceneManager::getInstance()->popScene();
  player.frame(2);
}

void playLessons(std::vector<int> numbers) {
  play({.tutorial = true}, [numbers](Player& player) {
    // The lesson data has to be read before a level opens, because the steps take their cells and
    // widgets from it.
    FTUIManager::getInstance()->parse();
    for (const int number : numbers) goThrough(player, levels::mainLine(number));
  });
}

TEST(Lessons, OfMatchesAndSpecialFruits) { playLessons({2, 3, 4, 5, 6, 7, 10}); }
TEST(Lessons, OfBoostersWhoseFirstUseIsFree) { playLessons({8, 14, 17, 23}); }
TEST(Lessons, OfNewPieces) { playLessons({9, 13, 16, 22, 25, 30, 32, 37, 42}); }

TEST(Lessons, TheFirstAllowsOnlyItsOwnSwapAndFillsAnOrder) {
  play({.tutorial = true}, [](Player& player) {
    FTUIManager::getInstance()->parse();
    BaseGameLayer& level = levels::open(player, levels::mainLine(1));
    player.waitUntil("its lesson begins", [] { return tutorial().isDoingFTUE(); });
    follow(player);
    player.wait(1);
    EXPECT_FALSE(level.isObjectBeHandled(level.board().getObjectOf({2, 3})));  // it is only lit
    // A cell outside the lesson must refuse touches as well, or the player could make another move
    // than the one shown.
    EXPECT_FALSE(level.isObjectBeHandled(level.board().getObjectOf({0, 0})));
    // The back key must not break the lesson off: the next follow() still has to find its step.
    player.pressBack();
    follow(player);
    // The swap made in the lesson is a real move and costs one.
    EXPECT_EQ(level.getSteps(), level.getLevelInfo().getStep() - 1);
    player.waitUntil(
        "the guest has left", [] { return tutorial().isDoingFTUE(TutorialStep::firstCustomerLeft); }, 15);
    follow(player);
  });
}

TEST(Lessons, OfTheSideLineAndTheActivity) {
  play({.tutorial = true}, [](Player& player) {
    FTUIManager::getInstance()->parse();
    // Five levels over two side maps: index 0 to 2 are places 1 to 3 of map 1, and index 4 gives
    // map 4 / 3 + 1 = 2, place 4 % 3 + 1 = 2.
    for (int index = 0; index < 5; ++index) {
      logic().player.setFxtoplv(index / 3 + 1);
      goThrough(player, levels::sideLine(index / 3 + 1, index % 3 + 1));
    }
    goThrough(player, levels::activity(1));
  });
}

}  // namespace
