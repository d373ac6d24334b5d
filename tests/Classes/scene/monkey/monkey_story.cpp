#include "tests/Classes/scene/monkey/monkey.h"

#include "tests/Classes/scene/monkey/leaks.h"
#include "tests/Classes/scene/monkey/setting.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

// By hand, for longer and with other luck: MONKEY_GESTURES=5000 MONKEY_SEED=7 build/test/monkey_stories

namespace {

void letLoose(Start start) {
  constexpr unsigned kGesturesOfARound = 250;
  start.seed = setting("MONKEY_SEED", 1);
  start.neighbours = true;
  play(start, [&start](Player& player) {
    if (!start.atTitle) main_screen::arrive(player);
    Monkey monkey(player, start.seed + player.isEnglish());
    for (unsigned done = 1; done <= setting("MONKEY_GESTURES", 2 * kGesturesOfARound); ++done) {
      monkey.gesture();
      if (done % kGesturesOfARound == 0) monkey.findMainScreen();
    }
    EXPECT_FALSE(hasLeaked());
  });
}

TEST(Monkey, BreaksNothingAsANewcomer) { letLoose({.atTitle = true}); }
TEST(Monkey, BreaksNothingWithAllThatIsOpen) { letLoose({.passed = 40, .diamonds = 3000, .fruit = 50000}); }

}  // namespace
