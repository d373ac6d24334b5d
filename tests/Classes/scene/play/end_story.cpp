// How levels end. What the dialogs then show and do is told in their own stories.

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/play/level_modes.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/treeup_tip.h"
#include "engine/stage/stage.h"
#include "framework/names/events.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "framework/views/toast.h"
#include "tests/Classes/scene/play/level_setting.h"
#include "tests/story/main_screen.h"

namespace {

void waitForEnd(Player& player) {
  // A frozen level has only stopped playing; the time added below leaves room for what follows
  // before results are read.
  player.waitUntil(
      "the level has stopped", [&] { return levels::current(player).isFrozen(); }, levels::kUntilDialog);
  player.wait(3.1f);
}

void fillWith(Player& player, const std::string& type) {
  // Covers all 64 cells with one type. With an obstacle this leaves no swap, which the stories use
  // to bring about a dead end.
  for (int x = 0; x < 8; ++x)
    for (int y = 0; y < 8; ++y) levels::put(player, {x, y}, type);
}

TEST(LevelWin, TheMovesLeftBecomeLinePiecesAndThePassIsKept) {
  play([](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::enter(player, levels::mainLine(1));
    // Read before the win, because the pass is expected to add exactly one voucher.
    const int vouchers = logic().gettoolnum(Item::firstRescue);
    // Wins with 5 moves left, which gives the bonus something to convert.
    levels::win(player, 0, 5);
    player.wait(0.9f);
    player.picture("level_passed");
    // Caught in the middle of the bonus: 5 - 4 = 1 move is left.
    player.waitUntil("four moves are converted", [&] { return level.getSteps() == 1; });
    player.wait(0.22f);
    // The four converted moves are worth 14000 together. The sum is checked now, before the line
    // pieces go off and add their own points.
    EXPECT_EQ(level.getScore(), 2000 + 3000 + 4000 + 5000);
    player.picture("level_bonus");
    waitForEnd(player);

    // The number of moves left at the win is kept, though the bonus has since used them up.
    EXPECT_EQ(level.getWinStep(), 5);
    EXPECT_EQ(piecesThat(player, fruit::isPlain), 49);
    // The ending must hand the clock back at normal speed, or everything after the level would run
    // at the wrong pace.
    EXPECT_EQ(engine::Stage::get().timeScale(), 1);
    const PassRec* pass = logic().passList.findPassrec(1);
    ASSERT_TRUE(pass);
    EXPECT_EQ(pass->getScore(), level.getScore());
    EXPECT_EQ(pass->getStar(), level.getStars());
    EXPECT_EQ(logic().gettoolnum(Item::firstRescue), vouchers + 1);
  });
}

TEST(LevelWin, OnlyNewStarsArePaidFor) {
  play([](Player& player) {
    levels::useStandInMode();
    const std::vector<int> rewards = levels::mainLine(1).getReward();
    // The three wins build on each other. One star pays the first reward, three stars then pay the
    // second and third, and two stars pay nothing because three are already held. Another order
    // would need other sums.
    for (const auto& [stars, fruit] : {std::pair{1, rewards[0]}, {3, rewards[1] + rewards[2]}, {2, 0}}) {
      BaseGameLayer& level = levels::enter(player, levels::mainLine(1));
      const int before = logic().getStageFruit();
      levels::win(player, stars);
      // Taken after entering and before winning, so the difference holds the reward of this win
      // alone.
      waitForEnd(player);
      EXPECT_EQ(logic().getStageFruit() - before, fruit) << stars;
      level.backToMain();
      player.waitUntilGone<BaseGameLayer>();
    }
  });
}

TEST(LevelWin, AGoalReachedWithTheLastMoveWins) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // The moves are gone and the offer of more is due, but not yet answered. A goal reached in
    // this gap must still count as a win.
    levels::runOutOfMoves(player);
    player.waitUntil(
        "the offer is due", [&] { return level.getGameState() == GameState::offerDue; }, 20);
    player.wait(1);
    levels::win(player, 1);
    waitForEnd(player);
    EXPECT_TRUE(logic().passList.findPassrec(7));
  });
}

TEST(LevelWin, AGoalReachedJustBeforeTheOfferWinsOnTheSideLineToo) {
  play({.passed = 30}, [](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::enter(player, levels::sideLine(1, 3));
    levels::runOutOfMoves(player);
    player.waitUntil(
        "the level has stopped", [&] { return level.isFrozen(); }, 20);
    // Only the level's own win flag is set here, after it has stopped. The win has to be noticed
    // within the short wait that follows, before the offer takes over.
    level.setWillWin();
    player.waitUntil(
        "the map is passed", [] { return logic().fxLvData.levels.contains(1); }, 2);
  });
}

TEST(LevelWin, NextNamesTheFollowingLevelToTheMapOnlyWhenTheTreeHasIt) {
  play({.passed = 11}, [](Player& player) {
    levels::useStandInMode();
    // Starts at -1, a value no case expects, so an event that never comes can't pass for "no next
    // level".
    int next = -1;
    logic().addEventListener(Event::backFromLevel, 0, "", &next,
                             [&next](int, int, int level, const std::string&) {
                               next = level;
                               return 0;
                             });
    // After level 3 the map is told 4. Level 12 is the last the tree has at this point, so it is
    // told 0.
    for (const auto& [number, expected] : {std::pair{3, 4}, {12, 0}}) {
      BaseGameLayer& level = levels::enter(player, levels::mainLine(number));
      levels::win(player);
      waitForEnd(player);
      level.nextLevel();
      player.waitUntilGone<BaseGameLayer>();
      player.frame(3);
      EXPECT_EQ(next, expected);
    }
  });
}

TEST(LevelWin, AtTheTreesLastLevelTheMapAloneTellsWhyThereIsNoNext) {
  for (const bool growsOn : {true, false}) {
    play({.passed = 11}, [growsOn](Player& player) {
      // Every passed level gets a star and the reward for 12 is marked, so that the limit set
      // below is what makes the two runs differ.
      for (const auto& [number, result] : logic().passList.records) result->setStar(1);
      logic().stageReward.set(12, 1);
      // With this limit the tree can't grow on, and the map answers with the tip "up_limit" where
      // it would otherwise show the dialog for growing.
      if (!growsOn) logic().setLvLimit(1);
      main_screen::enter(player);
      levels::useStandInMode();
      BaseGameLayer& level = levels::enter(player, levels::mainLine(12));
      // The tree's current level is set by hand to match the level entered above.
      TreeLayer::m_currentLevel = 12;
      levels::win(player, 1);
      waitForEnd(player);
      level.nextLevel();
      player.waitFor<MainScene>();
      player.frame(3);
      // Neither run may show a message at once on arrival; the explanation comes from the map
      // afterwards.
      EXPECT_FALSE(player.showing<Toast>());
      if (growsOn) {
        player.waitFor<TreeupTip>();
      } else {
        player.waitForTip("up_limit");
      }
    });
  }
}

TEST(LevelWin, ALevelWithoutAGoalIsWonWhenItsMovesRunOut) {
  play([](Player& player) {
    // Without modes the level has no goal to miss, so the end of its moves must lead to a pass and
    // not to a loss.
    levelModes().clear();
    levels::enter(player, levels::mainLine(1));
    levels::runOutOfMoves(player);
    waitForEnd(player);
    EXPECT_TRUE(logic().passList.findPassrec(1));
  });
}

TEST(LevelWin, NeitherADeadEndNorALackOfFruitsHoldsAWinUp) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // Nothing on this board can be swapped. The tip shows that the dead end was noticed, and the
    // win then has to go through in spite of it.
    fillWith(player, "obstacle_01_01");
    level.board().touchChess();
    player.waitForTip("cannotmove");
    levels::win(player, 1, 3);
    waitForEnd(player);
    EXPECT_TRUE(logic().passList.findPassrec(7));
  });
}

TEST(LevelWin, TeamAndActivityLevelsDoNotPassForThoseOfTheMainLine) {
  play([](Player& player) {
    levels::useStandInMode();
    // Both levels have the number 1, like the first of the main line, so a mix-up would leave a
    // record in passList.
    for (const BaseLevelInfo* info : {&levels::teamTask(1), &levels::activity(1)}) {
      levels::enter(player, *info);
      levels::win(player);
      waitForEnd(player);
      EXPECT_TRUE(logic().passList.records.empty());
      SceneManager::getInstance()->popScene();
      player.frame(2);
    }
  });
}

TEST(LevelWin, ASideMapIsPassedWithItsThirdLevel) {
  play({.passed = 30}, [](Player& player) {
    levels::useStandInMode();
    for (const int place : {2, 3}) {
      BaseGameLayer& level = levels::enter(player, levels::sideLine(1, place));
      EXPECT_FALSE(player.sees("progress"));
      levels::win(player);
      waitForEnd(player);
      // The second level leaves the map open, and the third marks it as passed. Both run in one
      // story, so the check after place 2 shows that nothing was entered too early.
      EXPECT_EQ(logic().fxLvData.levels.contains(1), place == 3);
      if (place == 3) {
        EXPECT_EQ(logic().fxLvData.levels[1].score, level.getScore());
      }
      SceneManager::getInstance()->popScene();
      player.frame(2);
    }
  });
}

TEST(LevelWin, AJuiceStageLeadsToTheNext) {
  play([](Player& player) {
    levels::useStandInMode();
    levels::enter(player, levels::juiceStage(2));
    levels::win(player);
    waitForEnd(player);
    EXPECT_EQ(logic().getCurrentLevel(), 3);
  });
}

TEST(LevelLoss, ADeadEndEndsTheLevelAndTheRunOfPasses) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // A run of 4 passes is set up, so that falling to 0 shows the loss and not just a run that was
    // empty anyway.
    logic().setNewPassCounts(4);
    fillWith(player, "obstacle_01_01");
    level.board().touchChess();
    player.waitForTip("cannotmove");
    player.wait(1.6f);
    EXPECT_TRUE(level.isFrozen());
    EXPECT_EQ(logic().getNewPassCounts(), 0);
    EXPECT_FALSE(logic().passList.findPassrec(7));
  });
}

TEST(LevelLoss, LevelsWithoutAStartDialogAreLeftInPlaceOfARetry) {
  play([](Player& player) {
    levels::useStandInMode();
    // A team level can't be started again from a dialog, so asking for a retry closes it and leads
    // to the main scene.
    levels::enter(player, levels::teamTask(1)).restartLevel();
    player.waitUntilGone<BaseGameLayer>(0.2f);
    EXPECT_EQ(SceneManager::getInstance()->getRunningSceneTag(), kSceneMain);
  });
}

TEST(LevelLoss, AnActivityWithoutRevivesSetsItsSpecialFruitsOffBeforeTheResult) {
  play([](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::enter(player, levels::activity(1));
    EXPECT_FALSE(player.sees("booster_4"));
    level.setAllFailCounts(99);
    levels::runOutOfMoves(player);
    player.waitUntil(
        "the offer is due", [&] { return level.getGameState() == GameState::offerDue; }, 20);
    // The special fruit is put down when play is over but the level is not yet lost. Since no more
    // moves are made, a higher score at the loss shows that it was set off.
    levels::put(player, {3, 3}, "fruit_06_02");
    const int score = level.getScore();
    player.waitUntil(
        "it is lost", [&] { return level.getGameState() == GameState::lost; }, 20);
    EXPECT_GT(level.getScore(), score);
    waitForEnd(player);
  });
}

}  // namespace
