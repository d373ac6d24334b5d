// The juice event when answers come late or never, and when its days turn.
#include "Classes/scene/common/medal_ceremony.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "framework/names/commands.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/entry/roads.h"
#include "tests/Classes/scene/juice_event/juice_visit.h"
#include "tests/story/levels.h"
#include "tests/story/phone.h"

namespace {

using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using Trouble = host::TestServer::Trouble;

using namespace juice_visit;

// The phone is asked about its network under this name; the stories answer "0" for offline and "1"
// for online.
constexpr const char* kNetState = "Utils.get_net_state";
constexpr int kCleared = 6;  // the level index after the last stage

void tapClaimOfTiers(Player& player) {
  player.tapAt(Player::middleOf(player.node("txt_duan")->parent()->childByName("btn_claim")));
}

// What the server has, as the next visit shows it.
void visitAgain(Player& player) {
  logic().nt_getActivity();
  player.frame(30);
}

// getTime() counts the seconds left of the event; two more put the clock past its end.
void passTheWeek(Player& player) { player.letPass(record().getTime() + 2); }

// getHdNewday() is true from the turn of a day or of the event until a fresh record has come.
// While juiceData is in trouble none can come, so mend the server first.
void waitForNewEvent(Player& player) {
  player.waitUntil(
      "the new event is there", [] { return !logic().getHdNewday(); }, 80);
  player.frame(30);
}

// But for so many that he can still buy.
void useUpLives(Player& player, int forDiamonds, int forFruit) {
  // The counts of purchases left are written straight into the record, and taking away as many
  // lives as there are leaves 0. updateBtn() then makes the open page choose its button anew.
  record().setDiamondTime(forDiamonds);
  record().setFruitTime(forFruit);
  record().setShareTime(0);
  record().setVideoTime(0);
  logic().changeActionTime(-record().getLife());
  player.showing<ActionScene>()->updateBtn();
  player.frame(30);
}

void openClearedPage(Player& player) {
  logic().setCurrentLevel(kCleared);
  player.open(ActionOverLayer::create(ActionOverLayer::kCleared, 0));
  player.waitFor<MedalCeremony>();
  player.tap("btn_guanbi_0");
}

// Two failures are played on each page: first the phone reports no network, then it reports one
// but the server cannot be reached. The close button is hidden at first and has to come with the
// failure; leaving by it gives up the 30 juice.
TEST(JuiceTrouble, APageOfARunCanAlwaysBeLeft) {
  for (const int page : {ActionOverLayer::kResult, ActionOverLayer::kCleared}) {
    play(veteran(), [page](Player& player) {
      enterEvent(player);
      logic().setJuiceCounts(30);
      if (page == ActionOverLayer::kCleared) {
        openClearedPage(player);
      } else {
        logic().setCurrentLevel(3);
        player.open(ActionOverLayer::create(page, 0));
      }
      EXPECT_FALSE(Ui(player.showing<ActionOverLayer>()).find("btn_guanbi")->isVisible());
      phone::answer(kNetState, "0");
      player.tap("btn_go");
      player.waitForTip("activity_enter");
      player.picture(page == ActionOverLayer::kCleared ? "juice_cleared_offline" : "juice_result_offline");

      phone::answer(kNetState, "1");
      // Without a count the trouble lasts until mend(); a count of 1 spoils just the next such
      // request.
      player.server().cause(Trouble::unreachable, Command::submitJuiceData);
      player.wait(2);
      player.tap("btn_go");
      // The tip comes once the game has stopped waiting for an answer, so most of that time passes
      // here. Stories that expect no tip wait 11.
      player.wait(9);
      player.waitForTip("net_busy");
      player.tap("btn_guanbi");
      player.waitUntilGone<ActionOverLayer>();
      EXPECT_TRUE(player.showing<ActionScene>());
      EXPECT_EQ(record().getTotalJuice(), 0);
      EXPECT_THAT(player.server().arrivals(Command::submitJuiceMedal), IsEmpty());
    });
  }
}

// With a count of 0 there is nothing to submit, so the page closes although the phone denies a
// network.
TEST(JuiceTrouble, ARunWithoutJuiceNeedsNoNetwork) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    logic().setCurrentLevel(1);
    logic().setJuiceCounts(0);
    phone::answer(kNetState, "0");
    player.open(ActionOverLayer::create(ActionOverLayer::kResult, 0));
    player.tap("btn_go");
    player.waitUntilGone<ActionOverLayer>();
  });
}

// The medal's answer must not pass for that of the juice, nor a second try bring a second medal.
TEST(JuiceTrouble, AClearedRunsMedalFollowsItsJuice) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    // The server gets this juice but its reply is lost, so no medal may be sent yet. The second
    // tap confirms the juice, which still counts once, and the page closes although the medal's
    // request fails. A later medal visit sends it again: two arrivals, one medal.
    player.server().cause(Trouble::replyLost, Command::submitJuiceData, 1);
    openClearedPage(player);
    player.tap("btn_go");
    player.wait(11);
    EXPECT_THAT(player.server().arrivals(Command::submitJuiceMedal), IsEmpty());
    const int juice = logic().getJuiceCounts();
    player.server().cause(Trouble::unreachable, Command::submitJuiceMedal, 1);
    player.tap("btn_go");
    player.waitUntilGone<ActionOverLayer>();
    visitAgain(player);
    EXPECT_EQ(record().getTotalJuice(), juice);
    // arrivals() also counts a request that met trouble, so this one is the medal that was lost.
    EXPECT_THAT(player.server().arrivals(Command::submitJuiceMedal), SizeIs(1));
    for (int visit = 0; visit < 2; ++visit) {
      logic().nt_getActivityMedal();
      player.frame(30);
    }
    EXPECT_EQ(logic().activityMedal.info.getMedal(), 1);
    EXPECT_THAT(player.server().arrivals(Command::submitJuiceMedal), SizeIs(2)) << "the first one was lost";
  });
}

// A run takes its life only with the server's confirmation. After replyLost the server has heard
// of the start all the same, and after held the answer may still come once mend() is called; in
// both cases the next visit must show the life as unspent.
TEST(JuiceTrouble, WhatWasNotConfirmedHasNotHappened) {
  for (const Trouble trouble : {Trouble::held, Trouble::replyLost, Trouble::unreachable}) {
    SCOPED_TRACE(static_cast<int>(trouble));
    play(veteran(), [trouble](Player& player) {
      enterEvent(player);
      const int lives = record().getLife();
      player.server().cause(trouble, Command::submitJuiceData, 1);
      player.tap("btn_qg");
      player.waitFor<ActionReadyLayer>();
      player.tap("btn_go");
      player.wait(11);
      player.server().mend();
      player.frame(30);
      visitAgain(player);
      EXPECT_EQ(record().getLife(), lives);
    });
  }
}

TEST(JuiceTrouble, AChangeThatNoServerHasHeardOfOutlastsItsRecordAndTheTitle) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    player.server().cause(Trouble::unreachable, Command::submitJuiceData);
    logic().addActivityJuice(40);
    player.frame(30);
    // The server still has 0 here, and its record must not wipe out the 40 waiting to be sent.
    visitAgain(player);
    EXPECT_EQ(record().getTotalJuice(), 40);
    player.server().mend();
    logic().setIsLogin(true);
    Logic::getInstance()->init();  // as the title does
    visitAgain(player);
    // With the local record emptied, the 40 can only come from the server; 80 would mean the
    // change was booked twice.
    record() = {};
    visitAgain(player);
    EXPECT_EQ(record().getTotalJuice(), 40);
  });
}

TEST(JuiceTrouble, ALifeOutlastsTheTitle) {
  Start guest = veteran();
  guest.phone = [] { phone::setLoginTypes({}); };  // the title lets him in by itself
  const auto passTheTitle = [](Player& player) {
    Logic::backToTitle();
    player.waitFor<FmScene>();
    player.server().mend();
    roads::reachMainScreen(player);
    waitForNewEvent(player);
    visitAgain(player);
  };
  play(guest, [passTheTitle](Player& player) {
    enterEvent(player);
    const int lives = record().getLife();
    player.server().cause(Trouble::held, Command::submitJuiceData, 1);
    player.tap("btn_qg");
    player.waitFor<ActionReadyLayer>();
    player.tap("btn_go");
    player.wait(2);
    passTheTitle(player);
    EXPECT_EQ(record().getLife(), lives) << "the run did not begin";

    // The old event is over and the new record cannot be fetched, so the life given now has no
    // event to belong to. It must be carried through the title and added to the new event's own
    // lives.
    player.server().cause(Trouble::unreachable, Command::juiceData);
    passTheWeek(player);
    logic().addtool(Item::juiceLife, 1, true, 0);
    passTheTitle(player);
    EXPECT_EQ(record().getLife(), lives + 1);
  });
}

// 230 juice reach two tiers, worth 7 diamonds together. They are paid on confirmation, so the
// purse is unchanged after the spoilt claim, even where the server got it and lost only the reply.
TEST(JuiceTrouble, TiersArePaidOnceHoweverTheAnswerComes) {
  for (const Trouble trouble : {Trouble::held, Trouble::replyLost, Trouble::unreachable}) {
    SCOPED_TRACE(static_cast<int>(trouble));
    play(veteran(), [trouble](Player& player) {
      enterEvent(player);
      logic().addActivityJuice(230);
      player.frame(30);
      const int before = diamonds();
      player.tap("btn_jldh");
      player.waitFor<ActionExchange>();
      player.server().cause(trouble, Command::submitJuiceData, 1);
      tapClaimOfTiers(player);
      player.wait(11);
      EXPECT_EQ(diamonds(), before);
      player.server().mend();
      player.frame(30);
      // The first tap collects what is still owed, the second must find nothing: 7 diamonds, not
      // 14.
      for (int tap = 0; tap < 2; ++tap) {
        tapClaimOfTiers(player);
        player.wait(3);
      }
      EXPECT_EQ(diamonds(), before + 7);
      EXPECT_EQ(record().getRewardLevel(), 2);
    });
  }
}

// The exchange stays open while its event ends. As long as no new record can be had, a claim is
// answered with net_busy; once the new event is there, the same button must not pay for the 230
// juice of the old one.
TEST(JuiceTrouble, TheExchangePaysNoTiersOfAnEventThatIsOver) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    logic().addActivityJuice(230);
    player.frame(30);
    player.tap("btn_jldh");
    player.waitFor<ActionExchange>();
    const int before = diamonds();
    player.server().cause(Trouble::unreachable, Command::juiceData);
    passTheWeek(player);
    ASSERT_TRUE(logic().getHdNewday());
    tapClaimOfTiers(player);
    player.waitForTip("net_busy");
    player.server().mend();
    waitForNewEvent(player);
    tapClaimOfTiers(player);
    player.wait(3);
    EXPECT_EQ(diamonds(), before);
    EXPECT_EQ(record().getRewardLevel(), 0);
  });
}

TEST(JuiceTrouble, BetweenTwoEventsNoLifeIsSoldAndNoneIsLost) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    const int lives = record().getLife(), before = diamonds();
    record().setShareTime(0);
    record().setVideoTime(0);
    record().setFruitTime(0);
    record().setLife(0);
    player.server().cause(Trouble::unreachable, Command::juiceData);
    passTheWeek(player);
    ASSERT_TRUE(logic().getHdNewday());
    player.showing<ActionScene>()->updateBtn();
    player.tap("btn_zuanshi");
    player.waitForTip("net_busy");
    EXPECT_EQ(diamonds(), before);
    logic().addtool(Item::juiceLife, 1, true, 0);
    logic().changeActionTime(1);  // for a video

    // The two lives have to outlast another 90 seconds without a server. They then come on top of
    // the new event's own: 5 at the start would make 7.
    player.letPass(90);
    player.server().mend();
    waitForNewEvent(player);
    EXPECT_EQ(record().getLife(), lives + 2);
  });
}

// The record may also come in place of the answer.
TEST(JuiceTrouble, ARunCostsOneLifeWheneverTheRecordComes) {
  struct Case {
    int framesBefore;
    bool isAnswerLost;
  };
  // The record is requested 0, 1 or 4 frames after the start, so that the two requests overlap
  // differently. Mixing them up could give the life back or take it twice; lives - 1 rules out
  // both. The first case names its type so that the others can be plain braces.
  for (const auto& [framesBefore, isAnswerLost] : {Case{0, false}, {1, false}, {4, false}, {1, true}}) {
    SCOPED_TRACE(testing::Message() << framesBefore << (isAnswerLost ? ", the answer is lost" : ""));
    play(veteran(), [=](Player& player) {
      levels::useStandInMode();
      enterEvent(player);
      const int lives = record().getLife();
      player.tap("btn_qg");
      player.waitFor<ActionReadyLayer>();
      if (isAnswerLost) player.server().cause(Trouble::replyLost, Command::submitJuiceData, 1);
      player.tap("btn_go");
      player.frame(framesBefore);
      logic().nt_getActivity();
      levels::waitForStart(player);
      visitAgain(player);
      EXPECT_EQ(record().getLife(), lives - 1);
    });
  }
}

TEST(JuiceTrouble, ThePlayButtonSellsALifeOnceTheServerHasIt) {
  for (const auto& [trouble, forDiamonds] :
       {std::pair{Trouble::refused, false}, {Trouble::held, true}, {Trouble::replyLost, true}}) {
    SCOPED_TRACE(static_cast<int>(trouble));
    play(veteran(), [trouble, forDiamonds](Player& player) {
      enterEvent(player);
      // The bool counts as 0 or 1, so one purchase is left, in the currency under test. A failed
      // attempt must not use it up, or the second tap could not buy.
      useUpLives(player, forDiamonds, !forDiamonds);
      const auto purse = [forDiamonds] { return forDiamonds ? diamonds() : logic().player.getFruit(); };
      const int before = purse();
      const int price = forDiamonds ? logic().getPriceByDiamond() : logic().getPriceByGuise();
      const char* button = forDiamonds ? "btn_zuanshi" : "btn_guozi";
      player.server().cause(trouble, Command::submitJuiceData, 1);
      player.tap(button);
      player.wait(9);
      player.waitForTip("net_busy");
      player.server().mend();
      visitAgain(player);
      EXPECT_EQ(record().getLife(), 0);
      EXPECT_EQ(purse(), before);

      player.tap(button);
      player.waitFor<ActionReadyLayer>();
      visitAgain(player);
      EXPECT_EQ(record().getLife(), 1);
      EXPECT_EQ(purse(), before - price);
    });
  }
}

TEST(JuiceTrouble, ThePlayButtonWakesWithTheNewDaysLives) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    useUpLives(player, 0, 0);
    EXPECT_TRUE(player.sees("btn_hui"));
    // The remainder by 86400, the seconds of a day, is what is left of today: of 200000 seconds,
    // 27200. Two more and the day has turned.
    player.letPass(record().getTime() % 86400 + 2);
    ASSERT_TRUE(logic().getHdNewday());
    waitForNewEvent(player);
    EXPECT_TRUE(player.sees("btn_qg"));
    EXPECT_FALSE(player.sees("btn_hui"));
  });
}

TEST(JuiceTrouble, TheLastEventsRewardsWaitBehindAPageThatCloses) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    record().setLastTotalJuice(300);
    record().setLastRewardLevel(0);
    player.server().cause(Trouble::replyLost, Command::takeJuiceReward, 1);
    const int before = diamonds();
    player.tap("btn_jldh");
    player.waitFor<ActionExchange>();
    player.wait(0.6f);
    player.tap("btn_1");
    player.wait(11);
    EXPECT_EQ(diamonds(), before);
    // Two pages have a btn_guanbi now. The last one found belongs to the page with btn_1, and the
    // exchange beneath stays open.
    player.tap(player.all("btn_guanbi").back());
    EXPECT_FALSE(player.sees("btn_1"));
    EXPECT_TRUE(player.showing<ActionExchange>());
    // The server took the request whose reply was lost, so a visit brings the 17 diamonds without
    // another tap.
    visitAgain(player);
    EXPECT_EQ(diamonds(), before + 17);
  });
}

TEST(JuiceTrouble, TheMailBoxListsWhatIsOwedNow) {
  const auto owed = [] {
    std::vector<int> kinds;
    for (const XtReward& reward : logic().xtRewards) kinds.push_back(reward.getLevel());
    return kinds;
  };
  // One Story for both plays keeps what phone and server hold, which makes the second play a
  // restart of the game.
  Story story;
  story.play(veteran(), [owed](Player& player) {
    enterEvent(player);
    EXPECT_THAT(owed(), IsEmpty());
    logic().addActivityJuice(300);
    player.frame(30);
    passTheWeek(player);
    waitForNewEvent(player);
    EXPECT_THAT(owed(), testing::ElementsAre(1, 2));
  });
  story.play(veteran(), [owed](Player& player) {
    main_screen::enter(player);
    player.letPass(40);
    EXPECT_THAT(owed(), testing::ElementsAre(1, 2)) << "also after a restart";
    logic().addActivityJuice(100);
    player.frame(30);
    passTheWeek(player);
    waitForNewEvent(player);
    // The second event's entries replace those of the first: two, not four, and with 100 as the
    // value.
    ASSERT_THAT(logic().xtRewards, SizeIs(2));
    EXPECT_EQ(logic().xtRewards[1].value, 100);
    passTheWeek(player);
    waitForNewEvent(player);
    EXPECT_THAT(owed(), IsEmpty());
  });
}

}  // namespace
