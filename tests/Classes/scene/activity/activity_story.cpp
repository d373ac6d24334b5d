/*
 * Plays the daily activity against a test server, from the ranking and the tries that cost lives
 * to the results, the ways to win a life back and the claim of a prize a day later. A typical test
 * starts from withRivals, reports a score with haveScored or opens the screen with enterActivity,
 * and then bends the shared logic state or causes server trouble. What counts afterwards is read
 * from the screen, from the logic and from the commands that arrived at the server. Tests that
 * need a second day keep one Story and let time pass between its plays.
 */
#include "Classes/scene/activity/activity_account.h"
#include "Classes/scene/activity/activity_get_life.h"
#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/activity/activity_rank_layer.h"
#include "Classes/scene/activity/activity_scene.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/Classes/scene/entry/roads.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::HasSubstr;
using Trouble = host::TestServer::Trouble;
using ShowType = ActivityAccount::ShowType;

// In seconds, the unit of currentTime() and of the activity's begin and end.
constexpr int kDay = 86400;

int lives() { return logic().actionData.getLife(); }
int diamonds() { return logic().player.getDiamond(); }

// They score 30000, 29000 and so on.
Start withRivals(int count) {
  // The returned Start runs the server function after withRivals has ended, so count is captured
  // by value. The index keeps the names apart once the seven are used up: rival 0 is Momo0 and
  // rival 7 is Momo7.
  return {.passed = 30, .diamonds = 100, .fruit = 5000, .server = [count](host::TestServer& server) {
            const char* names[] = {"Momo", "Kiwi", "Lulu", "Taro", "Yuzu", "Bartholomew", "Nana"};
            for (int i = 0; i < count; ++i)
              host::Rival(server, names[i % 7] + std::to_string(i)).scoreInActivity(30000 - 1000 * i);
          }};
}

// The English edition has no button for it, but the SDK may ask for its key.
void enterActivity(Player& player) {
  MainScene& mainScreen = main_screen::enter(player);
  player.isEnglish() ? mainScreen.jumpToScene("activity") : player.tap(ButtonId::activity);
  player.waitFor<ActivityScene>();
  player.wait(1.1f);
}

// These buttons take no taps until the logic's touch flag is on, so a tap right after a scene or
// layer change could be lost without the wait.
void tapGated(Player& player, const char* button) {
  player.waitUntil("buttons listen", [] { return logic().getTouch(); });
  player.tap(button);
}

// Reports a score without playing a level. The config has to come first, because the later calls
// pass the cycle id that it brings, and the ranking is fetched last so that it can contain the new
// score.
void haveScored(Player& player, int score) {
  logic().nt_HdActivityConfig();
  player.wait(0.5f);
  logic().nt_HdPassUp(logic().getHd_Id(), score);
  logic().nt_HdRankGet(logic().getHd_Id());
  player.wait(0.5f);
}

// The popup leaves without a tap, so it is enough to see it come and go.
void collectPopup(Player& player) {
  player.waitFor<CommonRewardLayer>();
  player.waitUntilGone<CommonRewardLayer>();
}

TEST(Activity, ShowsTheRankingAndPinsTheOwnRowWhileItIsOutOfSight) {
  play(withRivals(30), [](Player& player) {
    // Thirteen rivals, from 30000 down to 18000, are ahead of 17500, which makes the own place 14.
    haveScored(player, 17500);
    enterActivity(player);
    EXPECT_EQ(player.text("df1"), "30000");
    EXPECT_EQ(player.text("AtlasLabel_21_0"), "14");
    EXPECT_EQ(player.text("own_below/txt_fssz"), "17500");
    // While the own row is further down the list, its copy sits on the lower edge of the table,
    // give or take 3 units.
    EXPECT_NEAR(player.node("own_below")->worldBox().y, player.showing<RankTable>()->view().worldBox().y, 3);
    EXPECT_EQ(player.text("sj_1"), "13");
    player.picture("activity");
    // Four drags of 340 units carry the list past the own row, so the pinned copy has to change
    // from the lower edge to the upper one.
    for (int i = 0; i < 4; ++i) player.drag({320, 300}, {320, 640});
    player.wait(1);
    EXPECT_FALSE(player.sees("own_below"));
    EXPECT_EQ(player.text("own_above/sz"), "14");
    EXPECT_NEAR(player.node("own_above")->worldBox().top(),
                player.showing<RankTable>()->view().worldBox().top(), 3);
    player.picture("activity_scrolled");

    // Both buttons open the same type of layer, but the node that closes it has a different name
    // in each case.
    for (auto [button, close] : {std::pair{"btn_gz", "close"}, {"btn_jlsm", "close_0"}}) {
      tapGated(player, button);
      player.waitFor<ActivityOverLayer>();
      player.picture(std::string("activity_") + button);
      player.tap(close);
      player.waitUntilGone<ActivityOverLayer>();
    }
    tapGated(player, "close");
    player.waitFor<MainScene>();
  });
}

TEST(Activity, ATryCostsALifeAndItsResultPaysOnceAndLeadsBack) {
  play(withRivals(2), [](Player& player) {
    levels::useStandInMode();
    enterActivity(player);
    EXPECT_FALSE(player.sees("Image_18"));
    player.picture("activity_few_players");
    tapGated(player, "tbn_tz");
    levels::waitForStart(player);
    // The player begins with three lives, and the start of the level takes one.
    EXPECT_EQ(lives(), 2);
    logic().action.config.setReviceNum(0);
    // Set while the level still runs, so that the result finds it. The 100 diamonds of withRivals
    // and these 50 make the 150 expected below.
    logic().action.config.endRewardPop = {1, 0, 0};  // 50 diamonds and two wands
    levels::runOutOfMoves(player);
    player.waitFor<ActivityAccount>(levels::kUntilDialog);
    player.picture("activity_first_result");
    // Read while the result is open, because the activity screen must later show the same text in
    // the third row, behind the two rivals.
    const std::string score = player.text("df");
    player.tap("btn_lqbfx");
    collectPopup(player);
    EXPECT_EQ(diamonds(), 150);
    // With the button gone the reward can't be asked for twice.
    EXPECT_FALSE(player.sees("btn_lqbfx"));
    player.tap("btn_qd");
    player.waitFor<ActivityScene>();
    EXPECT_EQ(player.text("df3"), score);
    EXPECT_EQ(player.text("hd/sz"), "2");
  });
}

TEST(Activity, AFirstTryMeetsRivals) {
  play({.passed = 30, .neighbours = true}, [](Player& player) {
    enterActivity(player);
    tapGated(player, "tbn_tz");
    levels::waitForStart(player);
    logic().action.config.setReviceNum(0);
    // Follows the hints until playHint has no further move to make, so the score comes from real
    // play and not from a number set by the test.
    while (levels::playHint(player)) {
    }
    player.waitFor<ActivityAccount>(levels::kUntilDialog);
    player.tap("close");
    player.waitFor<ActivityScene>();
    player.wait(1);
    player.picture("activity_first_try");
    // The best rival must stay below twice the second one. With 9000 and 5000 the test passes, as
    // 9000 < 10000, but with 9000 and 4000 it fails. std::stoi also throws if one of the two rows
    // shows no number.
    const int first = std::stoi(player.text("df1")), second = std::stoi(player.text("df2"));
    EXPECT_LT(first, 2 * second) << "nobody can catch up";
  });
}

TEST(Activity, AWinCountsByItsScoreAsALossDoes) {
  play(withRivals(2), [](Player& player) {
    levels::useStandInMode();
    enterActivity(player);
    tapGated(player, "tbn_tz");
    levels::waitForStart(player);
    levels::win(player);
    player.waitFor<ActivityAccount>(levels::kUntilDialog);
    const std::string score = player.text("df");
    // The number sent to the server has to be the one the player saw on the result, also when the
    // level was won.
    EXPECT_EQ(
        std::to_string(player.server().arrivals(Command::submitActivityScore).at(0).body.number("score")),
        score);
    player.tap("close");
    player.waitFor<ActivityScene>();
    EXPECT_TRUE(player.reads(score));
  });
}

TEST(Activity, ACycleWithoutALevelTakesNoLifeAndTheEndStopsTheGame) {
  play(withRivals(0), [](Player& player) {
    enterActivity(player);
    // Without level content there is nothing to play, so the tap must neither take one of the
    // three lives nor send a submission.
    logic().action.config.levelContent.clear();
    tapGated(player, "tbn_tz");
    player.wait(1);
    EXPECT_EQ(lives(), 3);
    EXPECT_TRUE(player.server().arrivals(Command::submitActivityData).empty());

    // The end comes two seconds from now, and the wait of four seconds carries the open screen
    // past it.
    logic().action.config.setTimeEnd(logic().currentTime() + 2);
    player.wait(4);
    EXPECT_TRUE(player.sees("tzwzh"));
    // The three fields have two digits each, so a countdown that has run out reads 00, 00 and 00.
    EXPECT_EQ(player.text("sj_1") + player.text("sj_2") + player.text("sj_3"), "000000");
    player.picture("activity_ended");
  });
}

TEST(Activity, TheNextCycleBeginsWhileTheScreenIsOpen) {
  play(withRivals(5), [](Player& player) {
    enterActivity(player);
    const int cycle = logic().getHd_Id();
    // Cycle n begins n - 1 days after the begin time. In cycle 3 the begin is moved to three days
    // before now + 2 seconds, so cycle 4 starts in two seconds.
    logic().action.config.setTimeBegin(logic().currentTime() + 2 - cycle * kDay);
    player.wait(8);
    EXPECT_EQ(logic().getHd_Id(), cycle + 1);
    // About six seconds of the new cycle are gone by now, which leaves 23 full hours.
    EXPECT_EQ(player.text("sj_1"), "23");
    // Nobody has scored in the new cycle yet, so the first row of the old ranking has to
    // disappear.
    EXPECT_FALSE(player.sees("df1"));
    EXPECT_TRUE(player.sees("wz_tz"));
  });
}

TEST(Activity, NewTriesOpenTheButtonHoweverLateTheyCome) {
  play(withRivals(5), [](Player& player) {
    enterActivity(player);
    // The record is fetched and given time to arrive before its values are overwritten, or a late
    // answer could undo the two lines below.
    logic().nt_HdDataGet();
    player.wait(0.5f);
    logic().actionData.setLife(0);
    // One counter for each way to gain a life. With these and the lives at zero, nothing but a new
    // record can open the button again.
    logic().actionData.lifeGet = {0, 0, 0, 0};
    // The new cycle begins while the answer with its lives is held back. The button has to stay
    // shut until mend() lets the answer through, and must then open without a further visit.
    player.server().cause(Trouble::held, Command::activityData);
    logic().action.config.setTimeBegin(logic().currentTime() + 2 - logic().getHd_Id() * kDay);
    player.wait(8);
    EXPECT_TRUE(player.sees("tzwzh"));
    player.server().mend();
    player.wait(1);
    EXPECT_TRUE(player.sees("wz_tz"));
  });
}

TEST(Activity, TheServerLearnsOfTheLivesThatThePlayerHas) {
  play(withRivals(0), [](Player& player) {
    enterActivity(player);
    // Fetches the record again, so the lives it returns are those the server has confirmed and not
    // just the local number.
    const auto visitAgain = [&player] {
      logic().nt_HdDataGet();
      player.wait(0.5f);
      return lives();
    };
    logic().setActivitySumbit(SubmitState::waiting);
    // One reply to the submission gets lost. Eleven seconds are enough for the attempt to be given
    // up, and as no level began, the life must still be there on the next visit.
    player.server().cause(Trouble::replyLost, Command::submitActivityData, 1);
    tapGated(player, "tbn_tz");
    player.wait(11);
    EXPECT_EQ(visitAgain(), 3) << "no level began";

    logic().actionData.setLife(0);
    tapGated(player, "tbn_tz");
    player.waitFor<ActivityGetLife>();
    // The fourth way is the video. The fresh record has to contain the life it gave, or the visit
    // below would bring back zero.
    player.tap("tool4/btn_go");
    player.waitUntilGone<ActivityGetLife>();
    EXPECT_EQ(visitAgain(), 1) << "for a video";
  });
}

// The title lets him in by itself.
Start guest() {
  Start start = withRivals(0);
  start.phone = [] { phone::setLoginTypes({}); };
  return start;
}
// The title may take a moment to appear after a session ends, so it is awaited before the walk to
// the main screen begins.
void passTheTitle(Player& player) {
  player.waitFor<FmScene>();
  roads::reachMainScreen(player);
}

TEST(Activity, ATryOutlastsALostSubmissionAndTheTitle) {
  play(guest(), [](Player& player) {
    enterActivity(player);
    logic().actionData.lifeChange(1);  // as after a video
    // Marks the local record as changed and not yet confirmed. The one submission allowed to fail
    // comes next, so the fourth life must survive on the device, through the title, until a later
    // submission brings it to the server.
    logic().actionData.setDataChange(true);
    player.server().cause(Trouble::unreachable, Command::submitActivityData, 1);
    logic().nt_HdDataGet();
    player.wait(0.5f);
    EXPECT_EQ(lives(), 4);
    Logic::backToTitle();
    passTheTitle(player);
    EXPECT_EQ(lives(), 4);
    EXPECT_EQ(player.server().arrivals(Command::submitActivityData).back().body.number("life"), 4);

    // The same mark is now set on a record without lives. A week later it belongs to a past
    // activity and must not be carried into the new one, which starts with three.
    logic().actionData.setLife(0);
    logic().actionData.setDataChange(true);
    player.letPass(7 * kDay);
    logic().nt_HdActivityConfig();
    player.wait(1);
    EXPECT_EQ(lives(), 3) << "another activity has begun";
  });
}

// The next day has tries of its own.
TEST(Activity, ATryThatNoServerHasConfirmedCountsForItsOwnDayOnly) {
  play(withRivals(0), [](Player& player) {
    enterActivity(player);
    logic().actionData.setLife(0);
    logic().actionData.setDataChange(true);
    // No count is given, so the trouble lasts for the rest of the test and the zero lives remain
    // unconfirmed. They hold on the same day, and a day later the player has three again.
    player.server().cause(Trouble::unreachable, Command::submitActivityData);
    const auto visitAgain = [&player] {
      logic().nt_HdDataGet();
      player.wait(0.5f);
      return lives();
    };
    EXPECT_EQ(visitAgain(), 0);
    player.letPass(kDay);
    EXPECT_EQ(visitAgain(), 3);
  });
}

TEST(Activity, WhatItOwesComesWithTheRecordAlsoWhenThatIsLostAtFirst) {
  Story story;
  // The score wins a day that has no rivals. The second play goes on from the same story a day
  // later, when the reward for it is due.
  story.play(withRivals(0), [](Player& player) { haveScored(player, 50000); });
  story.away(kDay);
  story.play([](Player& player) {
    // The first answer with the record is lost, so nothing may be owed yet. After a minute the
    // record is asked for again, and the reward must then be there once, not twice.
    player.server().cause(Trouble::replyLost, Command::activityData, 1);
    logic().nt_HdActivityConfig();
    player.wait(1);
    EXPECT_TRUE(logic().xtRewards.empty());
    player.letPass(60);
    player.wait(1);
    EXPECT_EQ(logic().xtRewards.size(), 1u);
  });
}

TEST(Activity, AScoreThatMeetsAnEndedSessionCounts) {
  play(guest(), [](Player& player) {
    enterActivity(player);
    // The restart ends the session, so the score is sent under one that the server no longer
    // knows. The player lands on the title, and 777 has to reach the ranking after he is let in
    // again.
    player.server().restart();
    logic().nt_HdPassUp(logic().getHd_Id(), 777);
    passTheTitle(player);
    logic().nt_HdRankGet(logic().getHd_Id());
    player.wait(1);
    EXPECT_EQ(logic().getHd_HightScore(), 777);
  });
}

TEST(Activity, AScoreThatTheServerNeverTakesIsForgottenWithItsActivity) {
  play(guest(), [](Player& player) {
    enterActivity(player);
    player.server().cause(Trouble::refused, Command::submitActivityScore);
    logic().nt_HdPassUp(logic().getHd_Id(), 777);
    // By the time he returns, the activity of the refused score is a week old.
    player.leaveFor(7 * kDay);
    Logic::backToTitle();
    passTheTitle(player);
    player.wait(10);
    // Tries made during the first ten seconds after the title are discarded, and the next ten must
    // bring none.
    player.server().forgetArrivals();
    player.wait(10);
    EXPECT_EQ(player.server().arrivals(Command::submitActivityScore).size(), 0u);
  });
}

TEST(Activity, AScoreThatTheServerRefusesIsTriedAgainOnlyWhileItsCycleRuns) {
  // Two ways for the cycle to stop counting: its day passes, or the config that would tell about
  // it is gone.
  const std::pair<const char*, std::function<void(Player&)>> ends[] = {
      {"it is over", [](Player& player) { player.letPass(kDay); }},
      {"nobody knows", [](Player&) { logic().action = {}; }},
  };
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    play(withRivals(0), [&end](Player& player) {
      haveScored(player, 100);
      // Counts the submissions that arrive within eleven seconds, starting from an empty list so
      // that earlier ones don't add up.
      const auto tries = [&player] {
        player.server().forgetArrivals();
        player.wait(11);
        return player.server().arrivals(Command::submitActivityScore).size();
      };
      player.server().cause(Trouble::refused, Command::submitActivityScore);
      logic().nt_HdPassUp(logic().getHd_Id(), 777);
      EXPECT_EQ(tries(), 3u);
      end(player);
      // Six seconds let a try that was already due go by before the count starts.
      player.wait(6);
      EXPECT_EQ(tries(), 0u);
    });
  }
}

TEST(Activity, TheTutorialPointsAtTheChallenge) {
  play({.passed = 30, .tutorial = true}, [](Player& player) {
    levels::useStandInMode();
    haveScored(player, 100);
    // Opened directly and not through the main screen, after haveScored has made sure that the
    // config and a ranking are there.
    player.open(ActivityScene::create());
    player.wait(4);
    ASSERT_TRUE(FTUEManager::getInstance()->isDoingFTUE(TutorialStep::activityScreen));
    player.picture("activity_tutorial");
    player.tap("tbn_tz");
    // The tap that the tutorial asks for is a real one: it takes the lives from three to two and
    // completes the step, so it is not due again.
    player.waitUntil("a life is spent", [] { return lives() == 2; });
    EXPECT_FALSE(FTUEManager::getInstance()->willDoFTUE(TutorialStep::activityScreen));
  });
}

TEST(ActivityGetLife, EachWayGivesOneLifeAndNothingIsPaidWithoutAnAnswer) {
  play(withRivals(0), [](Player& player) {
    enterActivity(player);
    // Lives are put back to zero before each opening, because with a life left the same button
    // would start a level.
    const auto openWithoutLives = [&player] {
      logic().actionData.setLife(0);
      tapGated(player, "tbn_tz");
      player.waitFor<ActivityGetLife>();
    };
    openWithoutLives();
    player.picture("activity_lives");
    const int price = std::stoi(player.text("tool1/num"));
    // The purchase has to be confirmed by the server. While that can't be reached, eleven seconds
    // of waiting may cost no diamonds and bring no life.
    player.server().cause(Trouble::unreachable, Command::submitActivityData);
    player.tap("tool1/btn_go");
    player.wait(11);
    EXPECT_EQ(diamonds(), 100);
    EXPECT_EQ(lives(), 0);
    player.server().mend();
    player.tap("btn_guanbi");
    player.waitUntilGone<ActivityGetLife>();

    // The ways are diamonds, fruit, share and video, in this order, with their counters at way -
    // 1. The diamonds go down by the price in the first round and must stay there, since the other
    // three don't cost any.
    for (int way = 1; way <= 4; ++way) {
      const int left = logic().actionData.lifeGet[way - 1];
      openWithoutLives();
      player.tap("tool" + std::to_string(way) + "/btn_go");
      player.waitUntilGone<ActivityGetLife>();
      EXPECT_EQ(player.text("hd/sz"), "1") << way;
      EXPECT_EQ(logic().actionData.lifeGet[way - 1], left - 1) << way;
      EXPECT_EQ(diamonds(), 100 - price);
    }
    EXPECT_LT(logic().player.getFruit(), 5000);
    for (const std::string way : {"diamond", "fruit", "share", "ad"})
      EXPECT_TRUE(player.hasLogged("act_extrachance," + way)) << way;

    logic().player.addDiamond(123456);
    // The first purchase has raised the price, and the way by sharing is used up, so its entry is
    // hidden.
    openWithoutLives();
    EXPECT_GT(std::stoi(player.text("tool1/num")), price) << "each life costs more than the last";
    EXPECT_FALSE(player.sees("tool3"));
    EXPECT_EQ(player.node("tool4")->y(), 510);
    EXPECT_EQ(player.text("txt_zs2"), "12/");
    player.picture("activity_lives_fewer");
  });
}

TEST(ActivityAccount, TellsTheGapToTheNextBracketAndALateShareStillPays) {
  play(withRivals(12), [](Player& player) {
    // Eleven rivals, from 30000 down to 20000, are ahead. The tenth has 21000, and 21000 - 19500
    // gives the 1500 that the text must name.
    haveScored(player, 19500);  // place 12; the bracket above ends with 21000
    ActionConfig& config = logic().action.config;
    config.setEndRewardModel(0);
    engine::Node* result = player.open(ActivityAccount::create(19500, ShowType::betterPlace));
    EXPECT_THAT(player.text("txt_1"), HasSubstr("1500"));
    EXPECT_TRUE(player.sees("btn_xyyx"));
    player.picture("activity_result_better");
    // The first result has to go, or lookups by name could find its nodes instead of those of the
    // second.
    result->removeFromParent();

    config.setEndRewardModel(2);
    config.setRevicewardtype(2);
    config.endRewardPop = {1, 0, 0};
    player.open(ActivityAccount::create(8000, ShowType::noBest));
    EXPECT_FALSE(player.sees("txt_1") || player.sees("sz_dqpm"));
    player.picture("activity_result_secret");
    // The answer to the share is held until the dialog has closed and the activity scene is back.
    // The 50 diamonds must be paid even so, which takes the 100 to 150.
    phone::answerShares(phone::Answer::held);
    player.tap("btn_lqbfx");
    player.tap("close");
    player.waitFor<ActivityScene>();
    phone::releaseAnswer();
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(diamonds(), 150);
  });
}

TEST(ActivityRankLayer, TheWinnerClaimsOnceAndLeavesHisPhoneNumber) {
  Story story;
  story.play(withRivals(12), [](Player& player) { haveScored(player, 50000); });
  story.away(kDay);
  story.play([](Player& player) {
    enterActivity(player);
    player.waitFor<ActivityRankLayer>();  // by itself, once a day
    player.picture("activity_history");
    const std::string date = player.text("txt_pmri");
    // Swiping to the left turns from yesterday's ranking to the cycle that is still running.
    player.drag({500, 600}, {200, 600});
    player.wait(0.5f);
    EXPECT_TRUE(player.sees("wz_wxx"));
    EXPECT_NE(player.text("txt_pmri"), date);
    player.picture("activity_history_running");
    // Cycle ids start at 1 and the list at 0, so yesterday's button is at id - 2: in cycle 3 that
    // is cycle 2 at index 1.
    player.tap(player.all("btn_rqdj").at(logic().getHd_Id() - 2));
    EXPECT_EQ(player.text("txt_pmri"), date);

    const int before = diamonds();
    // A refused claim may pay nothing, but the button has to stay usable, as the same one is
    // tapped again after mend().
    player.server().cause(Trouble::refused, Command::submitActivityData);
    player.tap("btn_lqjl");
    player.wait(11);
    EXPECT_EQ(diamonds(), before);
    player.server().mend();
    player.tap("btn_lqjl");
    collectPopup(player);
    EXPECT_EQ(diamonds(), before + 100);
    // The prize is not booked as a tool. It is handed over by way of the phone number that is
    // asked for next.
    EXPECT_EQ(logic().gettoolnum(501), 0);
    ASSERT_FALSE(logic().xtRewards.empty());
    EXPECT_EQ(logic().xtRewards.back().getState(), 1);

    player.waitFor<ActivityOverLayer>();
    player.picture("activity_phone");
    player.tap("input_0_box");
    // Ten digits, one too few, so confirming brings a tip and the layer stays open.
    player.type("1380013800");
    player.tap("btn_qd");
    player.waitForTip("hd_tell1");
    player.wait(5);
    // Closing without a number asks back first. The button tapped next returns to the field, which
    // still has its ten digits, so one more makes the number complete.
    player.tap("close");
    player.picture("activity_phone_leave");
    player.tap("btn_qd");
    player.tap("input_0_box");
    player.type("0");
    player.tap("btn_qd");
    player.waitUntilGone<ActivityOverLayer>();
    EXPECT_EQ(logic().player.getTellphone(), 1);
    EXPECT_FALSE(player.sees("btn_lqjl") || player.sees("hian"));
  });
}

TEST(ActivityRankLayer, ARewardOfPrizesAloneAlsoAsksForTheNumber) {
  play([](Player& player) {
    haveScored(player, 100);
    // The reward has a prize and nothing else, so no popup for diamonds or tools is awaited before
    // the layer that asks for the number.
    cycle_reward::claim(1, {{503, 1}}, cycle_reward::Mode::afterShare, {});
    player.waitFor<ActivityOverLayer>();
    EXPECT_TRUE(logic().actionData.rewardIfGet(1));
  });
}

TEST(ActivityRankLayer, APrizeStaysOnOfferUntilItHasItsNumber) {
  Story story;
  story.play(withRivals(0), [](Player& player) { haveScored(player, 50000); });
  story.away(kDay);
  story.play([](Player& player) {
    enterActivity(player);
    player.waitFor<ActivityRankLayer>();
    // The answer is held for longer than the claim waits. When it comes after all, it must still
    // pay the 100 diamonds on top of the first 100.
    player.server().cause(Trouble::held, Command::submitActivityData);
    player.tap("btn_lqjl");
    player.wait(11);
    player.server().mend();
    player.waitUntil("the late answer pays", [] { return diamonds() == 200; });
    player.tap("close");
    player.waitUntilGone<ActivityRankLayer>();
    // The layer was closed without a number, so the reopened one must offer the button again.
    // Tapping it asks for the number but doesn't pay a second time.
    player.open(ActivityRankLayer::create());
    player.tap("btn_lqjl");
    player.waitFor<ActivityOverLayer>();
    EXPECT_EQ(diamonds(), 200);
  });
}

TEST(ActivityOverLayer, APhoneNumberIsElevenDigits) {
  EXPECT_TRUE(ActivityOverLayer::judgeOfTell("13800138000"));
  // The first three have the wrong length. The others take eleven bytes, as the wide zero at the
  // end has three in UTF-8, so counting bytes is not enough and each must be a plain digit.
  for (const char* text : {"", "1380013800", "138001380000", "+1380013800", "138 0013800", "13800138０"})
    EXPECT_FALSE(ActivityOverLayer::judgeOfTell(text)) << text;
}

}  // namespace
