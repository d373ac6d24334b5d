// By hand, for longer and with other luck: MONKEY_GESTURES=5000 MONKEY_SEED=7 build/test/stories monkey

#include "tests/Classes/scene/monkey/monkey.h"

#include "Classes/scene/entry/update_page_layer.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/offers/tip_ad.h"
#include "Classes/scene/offers/tool_explain.h"
#include "Classes/scene/shop/gift_pack_dialogs.h"
#include "Classes/scene/tasks/game_task.h"
#include "Classes/scene/tree/treeyq.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/Classes/scene/monkey/leaks.h"
#include "tests/Classes/scene/monkey/setting.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

namespace {

unsigned seed() { return setting("MONKEY_SEED", 1); }

// He tells how far he has come, also when he fails.
struct ReportingMonkey : Monkey {
  using Monkey::Monkey;
  ~ReportingMonkey() { std::printf("%s\n", report().c_str()); }
};

template <class Screen>
void open() {
  EvtLayer::addToScene(Screen::create(), 1, 0);
}

void openTeamTasks() { Logic::getInstance()->nt_tasklist(); }

// The screens that no button leads to, or none that he ever finds. The team's are many, and come up oftener.
constexpr void (*kDetours[])() = {open<GameTask>,
                                  open<TipAd>,
                                  open<NoviceGift>,
                                  open<PreferentialGiftLayer>,
                                  open<TimeLimitGiftLayer>,
                                  open<MCommentLayer>,
                                  open<ToolExplain>,
                                  open<Treeyq>,
                                  open<UpdatePageLayer>,
                                  open<ActionGetLife>,
                                  openTeamTasks,
                                  openTeamTasks,
                                  openTeamTasks};

// With all stars the tree would grow by itself, and never ask for fruit or for the help of friends.
void leaveOneStarALevel() {
  Logic& logic = *Logic::getInstance();
  for (const auto& [level, result] : logic.passList.records) result->setStar(1);
  logic.player.setStar(logic.genstarnumb(0));
}

void fillBag() {
  for (int item = Item::hammer; item <= Item::fiveMoves; ++item)
    Logic::getInstance()->addtool(item, 5, true, 0);
}

void letLoose(Start start) {
  constexpr unsigned kGesturesOfARound = 250;
  start.seed = seed();
  start.neighbours = true;
  play(start, [&start](Player& player) {
    if (!start.atTitle) {
      if (start.seed % 2 == 0) leaveOneStarALevel();
      if (start.diamonds > 0) fillBag();
      main_screen::arrive(player);
    }
    Luck luck(start.seed);
    ReportingMonkey monkey(player, start.seed + player.isEnglish());
    for (unsigned done = 1; done <= setting("MONKEY_GESTURES", 2 * kGesturesOfARound); ++done) {
      monkey.gesture();
      if (done % kGesturesOfARound != 0) continue;
      monkey.findMainScreen();
      if (!start.atTitle) luck.anyOf(kDetours)();
    }
    EXPECT_FALSE(hasLeaked());
  });
}

TEST(Monkey, BreaksNothingAsANewcomer) { letLoose({.atTitle = true}); }

// The levels within his reach are those near his last one, and after each twelfth the tree wants to grow.
TEST(Monkey, BreaksNothingWithAllThatIsOpen) {
  constexpr int kPassed[] = {36, 40, 24, 48, 12, 44, 32};
  const bool isPoor = seed() % 5 == 0;
  letLoose({.passed = kPassed[seed() % std::size(kPassed)],
            .diamonds = isPoor ? 0 : 3000,
            .fruit = isPoor ? 0 : 50000});
}

}  // namespace
