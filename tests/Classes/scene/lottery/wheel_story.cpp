/*
 * Checks the prize wheel from the draw of a cell to the reward. The draw and the run of the marker
 * are tested alone with plain numbers; the dialog is tested by tapping its paid and free buttons.
 * Chances are set in the shared turntable entries before the dialog opens, so that the prize is
 * known in advance. Loading of ads and watching of videos are answered by the simulated phone,
 * which decides whether a free turn is possible.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/lottery/turn_table_layer.h"
#include "Classes/scene/lottery/turn_table_reward_tip.h"
#include "Classes/scene/lottery/wheel_run.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

// A free turn gives the wand of cell 6, a paid one the hammer of cell 2.
void openRiggedWheel(Player& player) {
  // The main screen is entered first, then the entries are changed, and only then is the wheel
  // opened, so it starts with the rigged chances. One item holds the whole weight for each kind of
  // turn.
  main_screen::enter(player);
  for (DzpItem& prize : logic().turntable.entries) {
    prize.prob_free = prize.item == Item::magicWand ? 100 : 0;
    prize.prob_diamond = prize.item == Item::hammer ? 100 : 0;
  }
  main_screen::tapInSideMenu(player, ButtonId::turntable);
  player.waitFor<TurnTableLayer>();
}

TEST(WheelRun, DrawsTheFirstCellThatReachesTheLot) {
  const int weights[] = {10, 20, 30, 30};
  // The weights add up to 10, 30, 60 and 90. A lot of 30 still belongs to cell 1, while 30.5 is
  // the first step into cell 2. 95 is reached by no cell and gives cell 2.
  for (auto [lot, cell] : {std::pair{0.0, 0}, {30, 1}, {30.5, 2}, {90, 3}, {95, 2}})
    EXPECT_EQ(drawWheelCell(weights, lot), cell) << lot;
}

TEST(WheelRun, TheFirstTurnToCellZeroTakes64StepsIn272Ticks) {
  WheelRun run(1, 0);
  int ticks = 0, steps = 0;
  // tick returns the steps taken in that tick, which may be none, so steps and ticks are counted
  // apart. The limit of 1000 makes an endless run fail instead of hanging the test.
  for (; !run.isOver() && ticks < 1000; ++ticks) steps += run.tick();
  EXPECT_EQ(steps, 64);
  EXPECT_EQ(ticks, 272);
}

TEST(TurnTableLayer, APaidTurnStopsOnItsPrizeAndCannotBeLeftOrPaidTwice) {
  play({.passed = 30, .diamonds = 55, .phone = [] { phone::answerAdLoads(phone::Answer::failure); }},
       [](Player& player) {
         openRiggedWheel(player);
         player.picture("wheel");
         const int hammers = logic().gettoolnum(Item::hammer);
         player.tapAt(Player::middleOf(player.node("btn_zscj")));
         player.wait(1);
         // A turn costs 25, and 55 would pay for two. Only the running turn keeps this second tap
         // from paying, so 30 must be left and not 5.
         player.tapAt(Player::middleOf(player.node("btn_zscj")));
         player.tap("close");
         player.waitForTip("close_error_dzp");
         EXPECT_EQ(player.text("zsnum"), "30");
         player.waitFor<CommonRewardLayer>(12);
         // img_9 marks the chosen cell, so after the turn it has to lie exactly on the cell of the
         // hammer.
         EXPECT_EQ(player.node("img_9")->position(), player.node("img_2")->position());
         EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 1);
         player.waitUntilGone<CommonRewardLayer>();
         player.tap("close");
         player.waitUntilGone<TurnTableLayer>();

         // One entry with an unknown item is enough for the wheel not to be created.
         logic().turntable.entries.back().item = 9999;
         EXPECT_EQ(TurnTableLayer::create(), nullptr);
       });
}

TEST(TurnTableLayer, APrizeIsKeptWhenTheGameEndsDuringTheShow) {
  const Start start{
      .passed = 30, .diamonds = 25, .phone = [] { phone::answerAdLoads(phone::Answer::failure); }};
  Story story;
  story.play(start, [](Player& player) {
    main_screen::enter(player);
    // Every cell gives the same 100 diamonds, so the result does not depend on the draw.
    for (DzpItem& prize : logic().turntable.entries) {
      prize.item = Item::diamond;
      prize.num = 100;
    }
    player.open(TurnTableLayer::create());
    player.tap("btn_zscj");
    player.wait(1);
    // The 25 diamonds have paid for the turn and the display says 0, although the prize is already
    // recorded. After the game is ended and started again, 25 - 25 + 100 = 100 must be there.
    EXPECT_EQ(player.text("zsnum"), "0") << "it is still a secret";
    player.kill();
  });
  story.play([](Player&) { EXPECT_EQ(logic().player.getDiamond(), 100); });
}

TEST(TurnTableLayer, OnlyAVideoThatWasWatchedTurnsForFree) {
  // 10 diamonds are too few for a paid turn, so a turn can only come from the video.
  play({.passed = 30, .diamonds = 10}, [](Player& player) {
    openRiggedWheel(player);
    player.picture("wheel_free");
    const int wands = logic().gettoolnum(Item::magicWand);
    phone::answerVideos(phone::Answer::cancel);
    player.tapAt(Player::middleOf(player.node("btn_cpcj")));
    player.wait(4);
    // After a cancelled video the marker must still be on its first cell.
    EXPECT_EQ(player.node("img_9")->position(), player.node("img_1")->position());
    phone::answerVideos(phone::Answer::success);
    player.tapAt(Player::middleOf(player.node("btn_cpcj")));
    player.waitFor<CommonRewardLayer>(12);
    EXPECT_EQ(logic().gettoolnum(Item::magicWand), wands + 1);
    EXPECT_EQ(logic().player.getDiamond(), 10);
  });
}

TEST(TurnTableRewardTip, ShowsOneOrSeveralPrizesAndLeavesOnATap) {
  play([](Player& player) {
    using List = std::vector<int>;
    const auto make = [](List ids, List counts) {
      return engine::createWith<TurnTableRewardTip>(ids, counts, true);
    };
    for (const List& ids :
         {List{Item::diamond}, {Item::timedHammer}, {Item::fruit, Item::timedShuffle, Item::crossBomb}}) {
      player.open(make(ids, List(ids.size(), 120)));
      player.picture("wheel_tip_" + std::to_string(ids.front()));
      player.tapAt(windowCentre());
      player.waitUntilGone<TurnTableRewardTip>();
    }
    // Refused in turn: an unknown item, two prizes with one count, and four prizes, one more than
    // the largest set shown above.
    EXPECT_EQ(make({9999}, {1}), nullptr);
    EXPECT_EQ(make({1, 2}, {1}), nullptr);
    EXPECT_EQ(make({1, 2, 3, 4}, {1, 1, 1, 1}), nullptr);
  });
}

}  // namespace
