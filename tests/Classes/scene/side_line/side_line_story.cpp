/*
 * Stories of the side line: its map, its lives, chests, medals and rankings, played against a test
 * server that can refuse, hold or lose what it is sent. Most begin with enterMap, which fetches
 * the record from the server before the scene opens. Those about lives and chests compare the
 * count on the device with the one after another exchange with the server, since a life or a prize
 * may only change hands when both agree. Trouble is caused before the tap it should hit, and mend
 * lets held messages go on.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/medal_ceremony.h"
#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/side_line/fu_xian_about.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/side_line/fu_xian_game_win_layer.h"
#include "Classes/scene/side_line/fu_xian_lv_rank_layer.h"
#include "Classes/scene/side_line/fu_xian_next_map.h"
#include "Classes/scene/side_line/fu_xian_play_layer.h"
#include "Classes/scene/side_line/fu_xian_scene.h"
#include "Classes/scene/side_line/fu_xian_xun_zhang.h"
#include "Classes/scene/side_line/fx_rank_layer.h"
#include "Classes/scene/side_line/side_progress.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using Trouble = host::TestServer::Trouble;

int lives() { return logic().fxBase.getLife(); }

// The highest open map is set before the record is fetched and the scene is created, so that the
// map is built for it. A top of 6 means that maps 1 to 5 are passed.
void enterMap(Player& player, int top = 1) {
  levels::useStandInMode();
  logic().player.setFxtoplv(top);
  logic().nt_FxDataGet();
  player.wait(0.2f);
  SceneManager::getInstance()->pushScene(FuXianScene::createScene(), kSceneFuXian);
  player.waitFor<FuXianScene>();
  player.wait(0.2f);
}

// A failed assertion here leaves only this helper, not the story that called it.
void openStart(Player& player, int map) {
  player.tap("Button_Level_" + std::to_string(map));
  ASSERT_EQ(player.waitFor<FuXianPlayLayer>()->map(), map);
}

// Differs from lives() by first exchanging records with the server, so it shows what is left once
// both sides have settled.
int livesAtNextVisit(Player& player) {
  logic().nt_FxDataGet();
  player.wait(0.5f);
  return lives();
}

// To whom nobody offers a video.
Start shopper() {
  return {.passed = 12, .diamonds = 100, .phone = [] { phone::answerAdLoads(phone::Answer::failure); }};
}

TEST(SideLine, TheServersResultsJoinThoseOfTheDevice) {
  play([](Player& player) {
    for (const auto& [map, score] : {std::pair{1, 5000}, {2, 3000}}) logic().nt_FxPassSubmit(map, score);
    // The results are sent, then wiped on the device, and map 2 gets a better score there. Joining
    // must bring back the 5000 of map 1 and keep 4000 over the server's 3000.
    player.frame(20);
    auto& results = logic().fxLvData.levels;
    results.clear();
    results[2].lv = 2;
    results[2].score = 4000;
    logic().nt_FxPassGet();
    player.frame(20);
    EXPECT_EQ(results[1].score, 5000);
    EXPECT_EQ(results[2].score, 4000);
  });
}

TEST(SideLine, IsReachedFromTheMainScreenAndLeftForIt) {
  play({.passed = 12}, [](Player& player) {
    main_screen::enter(player);
    player.tap(ButtonId::sideLine);
    player.waitFor<FuXianScene>();
    EXPECT_EQ(player.text("Image_tl/sz"), "5");
    player.tap("colus");
    player.waitFor<MainScene>();
  });
}

TEST(SideLine, ThreeStagesMakeOneScoreAMedalAndTheNextMap) {
  play({.passed = 12, .neighbours = true}, [](Player& player) {
    enterMap(player);
    player.picture("map");
    const int before = lives();
    openStart(player, 1);
    player.picture("start");
    player.tap("btn_kaishi");

    int score = 0;
    for (int stage = 1; stage <= 3; ++stage) {
      // Held keeps the finished level alive, because its score is read only after the dialog
      // between the stages has come and gone.
      const engine::Held<BaseGameLayer> level = &levels::waitForStart(player);
      EXPECT_EQ(level->getLevelInfo().getNum(), stage);
      // A stage starts with the score of the one before it; the first starts with 0.
      EXPECT_EQ(level->getScore(), score);
      levels::win(player);
      if (stage == 3) {
        player.waitFor<FuXianGameWinLayer>(levels::kUntilDialog);
      } else {
        player.waitFor<FuXianNextMap>(levels::kUntilDialog);
        player.wait(0.9f);
        player.picture("next_stage_" + std::to_string(stage));
        player.waitUntilGone<FuXianNextMap>();
      }
      score = level->getScore();
    }
    // Three stages cost one life together, not one each.
    EXPECT_EQ(lives(), before - 1);
    EXPECT_EQ(player.text("df_sz"), std::to_string(score));
    EXPECT_EQ(side_line::topMap(), 2);

    player.waitFor<MedalCeremony>();
    player.wait(1);
    player.picture("ceremony");
    player.tap("btn_xyyx_0");
    player.waitUntilGone<MedalCeremony>();
    player.picture("won");
    player.tap("btn_qgph");
    player.wait(1.2f);
    EXPECT_TRUE(player.reads(EvtLayer::getzhstr("hy_myself")));
    player.picture("won_nation");
    player.tap("btn_xy");
    player.waitFor<FuXianScene>();
    // The start dialog of map 2 opens by itself on the way back; no map button is tapped here.
    EXPECT_EQ(player.waitFor<FuXianPlayLayer>()->map(), 2);
    // The server gets the sum over the three stages, not the score of the last.
    EXPECT_EQ(player.server().arrivals(Command::submitSideLevel).back().body.number("score"), score);
  });
}

TEST(SideLine, NoLifeIsTakenWithoutTheServerAndOnlyOneWithIt) {
  play({.passed = 12}, [](Player& player) {
    enterMap(player);
    const int before = lives();
    openStart(player, 1);
    // A refused start keeps the life. The later answer to another submission must not be mistaken
    // for the one this start was waiting for.
    player.server().cause(Trouble::refused, Command::submitSideLineData, 1);
    player.tap("btn_kaishi");
    player.wait(4);
    logic().nt_FxDataSubmit(false);  // an answer that nobody waits for
    player.wait(2);
    EXPECT_EQ(lives(), before);

    // While the start is held, a fetch crosses it. Once both have gone through, exactly one life
    // may be gone: neither none nor two.
    player.server().cause(Trouble::held, Command::submitSideLineData, 1);
    player.tap("btn_kaishi");
    logic().nt_FxDataGet();  // the record goes out first, still with that life
    player.server().mend();
    levels::waitForStart(player);
    EXPECT_EQ(livesAtNextVisit(player), before - 1);

    // Leaving the start dialog after giving up a level leads back to the map, not into the level.
    player.pressBack();
    player.tap("btn_chongwan");
    player.waitFor<FuXianPlayLayer>();
    player.tap("btn_guanbi");
    player.waitFor<FuXianScene>();
  });
}

TEST(SideLine, TheServerLearnsOfTheLivesThatThePlayerHas) {
  play({.passed = 12}, [](Player& player) {
    player.letPass(40);  // the login's own questions
    enterMap(player);
    const int before = lives();
    // The video's life is earned at once, even though the server cannot be reached. The device
    // keeps it and sends it again later, until no change is left waiting.
    player.server().cause(Trouble::unreachable, Command::submitSideLineData, 2);
    player.tap("btn_add");
    player.tap("btn_video");
    player.wait(2);
    EXPECT_EQ(livesAtNextVisit(player), before + 1) << "it was earned";
    player.letPass(70);
    EXPECT_EQ(player.server().arrivals(Command::submitSideLineData).back().body.number("life"), before + 1);
    EXPECT_FALSE(logic().fxBase.getDataChange()) << "also without a visit";
    player.waitUntilGone<FuXianEnergyTip>();

    openStart(player, 1);
    // Here the server may have counted the start, but its reply never comes. As no level began,
    // the device's count must win at the next exchange.
    player.server().cause(Trouble::replyLost, Command::submitSideLineData, 1);
    player.tap("btn_kaishi");
    player.wait(1);
    EXPECT_EQ(livesAtNextVisit(player), before + 1) << "no level began";
  });
}

// Four kinds of trouble look alike to the player at first: a message that the net is busy, and
// neither life nor diamonds changed. Only the held order can still come through later; after the
// other three the player has to buy again.
TEST(SideLine, ALifeIsPaidForOnceTheServerHasIt) {
  for (const Trouble trouble : {Trouble::refused, Trouble::unreachable, Trouble::replyLost, Trouble::held}) {
    SCOPED_TRACE(static_cast<int>(trouble));
    play(shopper(), [trouble](Player& player) {
      enterMap(player);
      const int before = lives(), diamonds = logic().player.getDiamond();
      player.tap("btn_add");
      const int price = std::stoi(player.text("num_zs"));
      player.server().cause(trouble, Command::submitSideLineData, 1);
      player.tap("btn_hq");
      player.wait(9);
      player.waitForTip("net_busy");
      EXPECT_EQ(lives(), before);
      EXPECT_EQ(logic().player.getDiamond(), diamonds);

      const bool isOnItsWay = trouble == Trouble::held;
      if (isOnItsWay) {
        // The order still waiting must cover this second tap, and it must survive the closing of
        // the dialog.
        player.tap("btn_hq");  // it is not bought twice
        player.tap("btn_guanbi");
        player.waitUntilGone<FuXianEnergyTip>();
      }
      player.server().mend();
      player.wait(1);
      // The flag counts as 1 or 0: a held order brings one life for one price after mending, the
      // others bring nothing and cost nothing.
      EXPECT_EQ(livesAtNextVisit(player), before + isOnItsWay);
      EXPECT_EQ(logic().player.getDiamond(), diamonds - isOnItsWay * price);
      // Ends only this play; the loop goes on with the next trouble.
      if (isOnItsWay) return;

      player.tap("btn_hq");
      player.waitUntilGone<FuXianEnergyTip>();
      EXPECT_EQ(livesAtNextVisit(player), before + 1);
      EXPECT_EQ(logic().player.getDiamond(), diamonds - price);
    });
  }
}

TEST(SideLine, ALateLifeIsOnlyForWhoCanStillPayForIt) {
  for (const bool isAnother : {false, true}) {
    play(shopper(), [isAnother](Player& player) {
      enterMap(player);
      const int before = lives();
      player.server().cause(Trouble::held, Command::submitSideLineData, 1);
      player.tap("btn_add");
      player.tap("btn_hq");
      // By now the wait for the server has been given up, as the story above shows after 9
      // seconds, so the answer really comes late.
      player.wait(11);
      // Either another player is logged in or the diamonds no longer suffice. The balance is read
      // after this change, because that is the one the late answer must leave alone.
      isAnother ? logic().player.setId("another") : logic().player.setDiamond(10);
      const int diamonds = logic().player.getDiamond();
      player.server().mend();
      player.wait(1);
      EXPECT_EQ(logic().player.getDiamond(), diamonds);
      EXPECT_EQ(lives(), before);
      // Checked only for the same player: the server had already counted the life, and the next
      // exchange has to undo that.
      if (!isAnother) EXPECT_EQ(livesAtNextVisit(player), before) << "the server takes it back";
    });
  }
}

TEST(SideLine, SellsLivesForAVideoAShareAndDiamonds) {
  play({.passed = 12, .diamonds = 100}, [](Player& player) {
    enterMap(player);
    const int before = lives();
    // The video and the share bring one life each, hence two more on the label.
    for (const char* way : {"btn_video", "btn_fz"}) {
      player.tap("btn_add");
      player.waitFor<FuXianEnergyTip>();
      player.picture(std::string("lives_") + way);
      player.tap(way);
      player.waitUntilGone<FuXianEnergyTip>();
    }
    EXPECT_EQ(player.text("Image_tl/sz"), std::to_string(before + 2));
    player.wait(4);

    // Without a life the start leads to the offer, where only diamonds are left as a way. The
    // bought life is spent at once by the start that was waiting, so the count is 0 again while
    // the price is gone.
    logic().fxBase.setLife(0);
    const int diamonds = logic().player.getDiamond();
    openStart(player, 1);
    player.tap("btn_kaishi");
    player.waitFor<FuXianEnergyTip>();
    EXPECT_FALSE(player.sees("btn_video") || player.sees("btn_fz"));
    const int price = std::stoi(player.text("num_zs"));
    player.tap("btn_hq");
    levels::waitForStart(player);
    EXPECT_EQ(lives(), 0);
    EXPECT_EQ(logic().player.getDiamond(), diamonds - price);
  });
}

TEST(SideLine, AShareThatEndsLateStillBringsItsLife) {
  play({.passed = 12}, [](Player& player) {
    enterMap(player);
    // Starts from 0 lives, so the record sent at the end can show 1 only through the share.
    logic().fxBase.setLife(0);
    logic().fxBase.setVideoLife(0);
    openStart(player, 1);
    player.tap("btn_kaishi");
    phone::answerShares(phone::Answer::held);
    player.tap("btn_fz");
    // Closing the offer also gives up the start. The late share therefore brings a life to keep:
    // the map is still showing, and the server is told of 1 life, not 0.
    player.tap("btn_guanbi");
    player.waitUntilGone<FuXianEnergyTip>();
    ASSERT_TRUE(phone::releaseAnswer());
    player.wait(3);
    EXPECT_NE(player.showing<FuXianScene>(), nullptr);
    EXPECT_EQ(player.server().arrivals(Command::submitSideLineData).back().body.number("life"), 1);
  });
}

TEST(SideLine, AChestOpensOnceTheServerHasIt) {
  play({.passed = 12}, [](Player& player) {
    // With map 6 open, the chest after map 5 can be taken while the one after map 10 only shows
    // its contents.
    enterMap(player, 6);
    player.picture("map_chest");
    const int diamonds = logic().player.getDiamond();
    // A refusal must leave the chest closed but not used up, since the same chest is opened
    // further down.
    player.server().cause(Trouble::refused, Command::submitSideLineData, 1);
    player.tap("Button_Bonus5");
    player.wait(4);
    EXPECT_EQ(logic().player.getDiamond(), diamonds);

    player.tap("Button_Bonus10");
    player.wait(0.4f);
    EXPECT_THAT(player.text("ItemTab/caption"), testing::HasSubstr("10"));
    player.picture("chest_contents");
    // The refused chest must not open on the success of an unrelated submission; it takes another
    // tap.
    logic().nt_FxDataSubmit(false);  // an answer to something else
    player.wait(1);
    EXPECT_EQ(logic().player.getDiamond(), diamonds);
    player.tap("Button_Bonus5");
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(logic().player.getDiamond(), diamonds + 20);

    logic().nt_FxDataGet();
    player.wait(0.5f);
    // After a fetch the chest is still taken, so it cannot be emptied twice.
    EXPECT_FALSE(static_cast<engine::Button*>(player.node("Button_Bonus5"))->isEnabled());
  });
}

TEST(SideLine, TheMapFollowsAFingerAndSpringsBack) {
  play({.passed = 12}, [](Player& player) {
    enterMap(player);
    const engine::Node* holder = player.node("holder");
    // The map is already at its lower end. A finger that goes from 300 to 430 moves it by a mere
    // 10, and it returns to 0 when let go.
    player.press({320, 300});
    for (const float y : {320, 430}) player.moveTo({320, y});
    EXPECT_NEAR(holder->y(), 10, 0.1);
    player.lift();
    player.wait(0.3f);
    EXPECT_EQ(holder->y(), 0);

    // The press begins on a map button but turns into a drag, so it must not open that map. At
    // -310 the map lies within its range and stays where it was left.
    player.press(Player::middleOf(player.node("Button_Level_1")));
    for (const float y : {190, 180}) player.moveTo({200, y});
    player.lift();
    player.wait(0.3f);
    EXPECT_NEAR(holder->y(), -310, 0.1);
    EXPECT_EQ(player.showing<FuXianPlayLayer>(), nullptr);

    player.drag({320, 900}, {320, 100});
    player.wait(1.5f);
    // The far end is the window's height less the map's 2075: a window of 960 would give -1115.
    // The tolerance of 60 leaves room for where the swing comes to rest.
    EXPECT_NEAR(holder->y(), windowSize().height - 2075, 60);
    player.picture("map_top");
  });
}

TEST(SideLine, TheLastMapEndsAsFinished) {
  play({.passed = 12}, [](Player& player) {
    enterMap(player, 16);
    // Map 16 is the last. Passing it raises the top to 17, and passing 17 must not raise it
    // further, nor may moving on from 16 open a start dialog.
    side_line::passMap(16);
    side_line::passMap(17);
    EXPECT_EQ(side_line::topMap(), 17);
    player.showing<FuXianScene>()->moveToNext(16, true);
    player.wait(2);
    EXPECT_EQ(player.showing<FuXianPlayLayer>(), nullptr);
    EXPECT_THAT(
        static_cast<engine::Button*>(player.node("Button_Level_16"))->file(engine::Button::State::normal),
        testing::HasSubstr("finish"));
    for (const int map : {3, 4, 16}) {
      player.open(FuXianPlayLayer::create(map));
      player.picture("start_" + std::to_string(map));
      player.tap("btn_guanbi");
      player.waitUntilGone<FuXianPlayLayer>();
    }
  });
}

TEST(SideLine, MedalsAndRules) {
  play({.passed = 12}, [](Player& player) {
    enterMap(player);
    // The second number is the goal of the next medal, at 1, 5, 10 or 15 maps. With 7 passed the
    // goal is 10; with 16 passed the label stays at 15/15.
    for (const auto& [passed, label] : {std::pair{0, "0/1"}, {16, "15/15"}, {7, "7/10"}}) {
      logic().player.setFxtoplv(passed + 1);
      player.tap("btn_wdxz");
      player.waitFor<FuXianXunZhang>();
      EXPECT_EQ(player.text("jdt_frame/num"), label);
      if (passed == 7) player.picture("medals");
      player.tap("btn_go");
      player.waitUntilGone<FuXianXunZhang>();
    }
    // A result of 0 means that the map brings no medal. Map 16 lies beyond the last goal and still
    // gives medal 4.
    for (const auto& [map, medal] : {std::pair{1, 1}, {2, 0}, {5, 2}, {10, 3}, {14, 0}, {15, 4}, {16, 4}})
      EXPECT_EQ(side_line::medalWonAt(map), medal) << map;
    player.tap("btn_bz");
    player.waitFor<FuXianAbout>();
    player.picture("rules");
  });
}

TEST(SideLine, TheRankingPinsThePlayersRow) {
  play({.passed = 12}, [](Player& player) {
    // Fifteen rivals with scores from 2000 to 16000, of whom those of maps 5, 10 and 15 become
    // friends. With the player that makes four rows among friends, and place 16 in the nation.
    for (int map = 2; map <= 16; ++map) {
      host::Rival rival(player.server(), "Rival " + std::to_string(map), {.levels = map});
      rival.passSideLineMap(map, 1000 * map);
      if (map % 5 == 0) rival.befriend(logic().player.getId());
    }
    logic().nt_FxPassSubmit(1, 500);
    enterMap(player, 2);
    player.tap("btn_phb");
    player.waitFor<FxRankLayer>();
    EXPECT_EQ(player.all("cell").size(), 4u);
    player.picture("ranking_friends");

    player.tap("btn_tjhy");
    EXPECT_EQ(player.text("cell_qg/idn"), "16");
    player.picture("ranking_nation");
    // The player's own row is last in the list, so the extra row is only needed while that one is
    // out of view.
    player.showing<RankTable>()->view().setOffset({0, 0});
    player.wait(0.1f);
    EXPECT_FALSE(player.sees("cell_qg_0"));
    player.tap("btn_hyxj");
    EXPECT_FALSE(player.sees("cell_qg"));
    player.tap("btn_bz");
    player.waitFor<FuXianAbout>();
    player.picture("ranking_rules");

    // A new score on one map passes the second of three, and takes his stars; his are the next one's.
    FxRank& nation = logic().fxRanksB[3];
    for (const auto& [id, score, stars] : {std::tuple{"a", 900, 30}, {"b", 700, 20}, {"c", 100, 10}}) {
      nation.entries.push_back(engine::Held<FxRankBaseInfo>::adopt(new FxRankBaseInfo));
      nation.entries.back()->setID(id);
      nation.entries.back()->setScore(score);
      nation.entries.back()->setStar(stars);
    }
    // Creating the layer changes the ranking itself. The 800 falls between 900 and 700, so the
    // order becomes a, the player, b, c: the player takes b's 20 stars, b takes c's 10, and c
    // keeps 10.
    FuXianLvRankLayer::create(3, 800, LevelRankBoard::kNation, LevelRankBoard::BoardType::sideLine);
    std::vector<int> stars;
    for (const auto& entry : nation.entries) stars.push_back(entry->star);
    EXPECT_THAT(stars, testing::ElementsAre(30, 20, 10, 10));
    EXPECT_EQ(nation.entries[1]->id, logic().player.getId());
  });
}

TEST(SideLine, TheTutorialLeadsToTheFirstMap) {
  play({.passed = 12, .tutorial = true}, [](Player& player) {
    enterMap(player);
    player.wait(3.5f);
    ASSERT_TRUE(FTUEManager::getInstance()->isDoingFTUE(TutorialStep::sideLineMap));
    player.picture("tutorial");
    // Opening the first map is the step the tutorial waits for, and it ends there.
    openStart(player, 1);
    EXPECT_FALSE(FTUEManager::getInstance()->isDoingFTUE());
  });
}

}  // namespace
