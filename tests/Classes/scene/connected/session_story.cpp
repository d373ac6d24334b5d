/*
 * Follows sessions, rank boards, waiting pages, daily events and reminders through lost
 * connections and across midnight. Each test puts the server into trouble or moves the clock, then
 * compares the state in logic() with what the server has received or sent back. Where a value must
 * be known to come from the server, the local copy is overwritten first. Time is moved relative to
 * a midnight or a day's length, so the order of fetching, changing and moving the clock matters.
 */
#include "Classes/scene/common/loading_layer.h"
#include "engine/base/clock.h"
#include "framework/game_zone.h"
#include "net/proto_base.h"
#include "source/pelora/core/dates.h"
#include "tests/Classes/scene/connected/connected.h"

namespace {

constexpr int kDay = 86400;

TEST(Session, OnlyTheServerThatKnowsNobodyWipesTheDevice) {
  // Both errors end the session, but an ended session leaves the three passed levels on the
  // device, while the answer for an unknown player clears them.
  for (const auto& [error, levelsLeft] :
       {std::pair{Command::sessionEnded, 3}, {Command::sessionNotLoggedIn, 0}}) {
    play({.passed = 3}, [error = error, levelsLeft = levelsLeft](Player& player) {
      player.server().replyWithWhole(Command::friendList,
                                     R"({"error": 1, "cmd": )" + std::to_string(error) + "}");
      bool isAnswered = false;
      logic().nt_friendlist([&isAnswered](int) { isAnswered = true; });
      player.waitUntil("the session has ended", [] { return !logic().getIsLogin(); });
      EXPECT_EQ(ProtoBase::id, "");
      // The request was answered with the end of the session, so its own callback must not run as
      // if a friend list had come.
      EXPECT_FALSE(isAnswered);
      EXPECT_EQ(std::ssize(logic().passList.records), levelsLeft);
    });
  }
}

TEST(Session, AnInvitersNameIsNoFormat) {
  play([](Player& player) {
    host::Rival inviter(player.server(), "%s%n%s");
    inviter.befriend(logic().player.getId());
    // Were the name used as a printf format, %s and %n would look for arguments that nobody
    // passed. The text has to appear on the screen character for character.
    player.server().replyWith(Command::bindInviter, {{"result", 4}, {"name", "%s%n%s"}});
    Logic::setBindUserId(inviter.id());
    player.waitToRead("%s%n%s");
  });
}

TEST(Ranks, ABoardThatWasSeenIsThereWithoutANetworkAndTheCountrysIsFetchedAfterTwoDays) {
  constexpr int kCountry = 1;
  Story story;
  story.play({.passed = 2}, [](Player& player) {
    host::Rival ann(player.server(), "Ann", {.levels = 2, .score = 90000});
    // The first call finds no board and returns null, but it also sends the request whose reply
    // the second call finds.
    EXPECT_FALSE(logic().getRankLv(2, kCountry));
    awaitReplies(player);
    EXPECT_TRUE(logic().getRankLv(2, kCountry));
  });
  story.play({.online = false}, [](Player&) {
    const LvRankRsp* board = logic().getRankLv(2, kCountry);
    ASSERT_TRUE(board);
    EXPECT_EQ(board->entries.at(0).name, "Ann");
    // This board was not asked for in the first session, so the device has nothing to show for it.
    EXPECT_FALSE(logic().getRankLv(2, 0));
  });
  // The absences add up, as the first round fetches nothing: the board is one day old in the first
  // round and three days old in the second. The old board is returned at once in both, even while
  // a new one is on its way.
  for (const auto& [away, requests] : {std::pair{kDay, 0u}, {2 * kDay, 1u}}) {
    story.away(away);
    story.play([requests = requests](Player& player) {
      EXPECT_TRUE(logic().getRankLv(2, kCountry));
      awaitReplies(player);
      EXPECT_EQ(arrivals(player, Command::levelRank), requests);
    });
  }
}

TEST(Waits, AChangeCountsOnlyOnceConfirmedAndThePageGivesUp) {
  play([](Player& player) {
    logic().nt_getActivity();
    awaitReplies(player);
    const int lives = logic().actionInfo.getLife();
    // The submission carries data with one life less, while actionInfo itself changes only in the
    // callback that activityProcess runs once the server has confirmed.
    const auto spendLife = [&player] {
      logic().nt_subtmitActivity(logic().ac_changeActionTime(-1));
      logic().activityProcess(
          logic().activityWaitPage(player.scene()), [] { logic().changeActionTime(-1); },
          SubmitState::juiceEvent);
    };
    player.server().cause(Trouble::unreachable, Command::submitJuiceData);
    spendLife();
    // The page still waits after 9.5 seconds and gives up soon after, with a tip and without
    // running the callback.
    player.wait(9.5f);
    EXPECT_TRUE(player.showing<LoadingLayer>());
    player.waitForTip("net_busy");
    EXPECT_FALSE(player.showing<LoadingLayer>());
    EXPECT_EQ(logic().actionInfo.getLife(), lives);

    spendLife();  // its page is taken over by the next wait
    player.frame(5);
    player.server().mend();
    spendLife();
    // Twelve seconds are longer than a page waits, so a callback left over from the wait before
    // would have run by now and cost a second life.
    player.wait(12);
    EXPECT_EQ(logic().actionInfo.getLife(), lives - 1);
    EXPECT_FALSE(player.showing<LoadingLayer>());
  });
}

TEST(Events, ALongTickOverMidnightDoesNotSubmitYesterdaysLives) {
  play([](Player& player) {
    logic().nt_getActivity();
    awaitReplies(player);
    const int lives = logic().actionInfo.getLife();
    logic().changeActionTime(-lives);
    awaitReplies(player);
    // The remainder by a day is the time to the next midnight, and 90 seconds more put the end of
    // the step behind it. The spent lives belong to the old day and must not be written into the
    // new record.
    player.letPass(static_cast<int>(logic().actionInfo.getTime() % kDay) + 90);
    player.waitUntil(
        "the new day's record has come", [] { return !logic().getHdNewday(); }, 30);
    EXPECT_EQ(logic().actionInfo.getLife(), lives);
  });
}

TEST(Events, AShortAbsenceOverMidnightBringsTheSideLinesNewLives) {
  play([](Player& player) {
    // Ten minutes before midnight; the absence of twenty minutes below ends ten minutes after it.
    player.letPass(pelora::getSecondsToMidnight() - 600);
    logic().nt_FxDataGet();
    awaitReplies(player);
    const int lives = logic().fxBase.getLife();
    logic().fxBase.setLife(0);
    logic().nt_FxDataSubmit(false);
    // Fetching the zero back shows that the server has it too, so the lives can return only
    // through the new day.
    logic().nt_FxDataGet();
    awaitReplies(player);
    ASSERT_EQ(logic().fxBase.getLife(), 0);

    player.leaveFor(1200);
    player.waitUntil("the lives are back", [lives] { return logic().fxBase.getLife() == lives; });
  });
}

TEST(Events, TheSideLinesNewLivesComeAtTheServersMidnightWhereverThePhoneIs) {
  const auto inNewYork = [] {
    // EST5 is five hours behind UTC without summer time. The process goes on with its old zone
    // until tzset reads the variable.
    setenv("TZ", "EST5", 1);
    tzset();
  };
  play({.phone = inNewYork}, [](Player& player) {
    // The life count is read only in the confirmed state, since before that it may still be the
    // one from before the request.
    const auto askForLives = [&player] {
      logic().nt_FxDataGet();
      const auto isThere = [] {
        return logic().getFuxianSumbitState() == Logic::FuXianSubmitType::confirmed;
      };
      player.waitUntil("the lives are there", isThere, 60);
      return logic().fxBase.getLife();
    };
    // Midnight is reckoned in the game's zone, not in the phone's, where it falls at another hour.
    const int64_t now = engine::wallSeconds(), midnight = game_zone::startOfDay(game_zone::dayOf(now) + 1);
    player.letPass(static_cast<int>(midnight - now) - 600);
    const int lives = askForLives();
    // The zero stays on the device, as the server cannot be told. Asking again before midnight
    // must not bring the server's older lives back; asking ten minutes after it must.
    player.server().cause(Trouble::unreachable, Command::submitSideLineData);
    logic().fxBase.setLife(0);
    logic().nt_FxDataSubmit(false);
    EXPECT_EQ(askForLives(), 0);
    player.letPass(1200);
    EXPECT_EQ(askForLives(), lives);
  });
}

TEST(Events, AnActivityScoreIsSentAgainAfterAPause) {
  play([](Player& player) {
    logic().nt_HdActivityConfig();
    awaitReplies(player);
    player.server().cause(Trouble::unreachable, Command::submitActivityScore, 2);
    logic().setHd_HightScore(777);
    logic().nt_HdPassUp(logic().getHd_Id(), 777);
    player.wait(4);
    // The first attempt has failed and the second is not due yet. Twenty seconds later the second
    // has failed as well and the third got through.
    EXPECT_EQ(arrivals(player, Command::submitActivityScore), 1u);
    player.wait(20);
    EXPECT_EQ(arrivals(player, Command::submitActivityScore), 3u);
    // With the local score cleared, the 777 can come only from the server's reply.
    logic().setHd_HightScore(0);
    logic().nt_HdRankGet(logic().getHd_Id());
    awaitReplies(player);
    EXPECT_EQ(logic().getHd_HightScore(), 777);
  });
}

TEST(Background, RemindersKeepToTheDayAndToThePlayersSwitch) {
  play([](Player& player) {
    const auto livesReminderIn = [&player] {
      // Cleared first, so that a time found afterwards was set by this departure. The result is in
      // seconds from the departure, and 0 means that no reminder was planned.
      logic().pushRec.tm_push_enegy = 0;
      const int64_t now = engine::wallSeconds();
      player.leaveFor(1);
      return logic().pushRec.tm_push_enegy ? static_cast<int64_t>(logic().pushRec.tm_push_enegy) - now : 0;
    };
    logic().player.setswnotice(0);
    EXPECT_EQ(livesReminderIn(), 0);
    logic().player.setswnotice(1);
    EXPECT_EQ(livesReminderIn(), 9000) << "with all lives";
    // The reminder comes 9000 seconds, two and a half hours, after leaving. Thirteen hours later
    // that would fall on the next day, so none is planned.
    player.letPass(13 * 3600);
    EXPECT_EQ(livesReminderIn(), 0) << "it would come after midnight";
  });
}

}  // namespace
