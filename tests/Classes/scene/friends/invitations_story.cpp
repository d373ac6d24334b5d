/*
 * Plays the stories of inviting friends and sharing against a test server, checking balances, node
 * texts and pictures. Inside play() a story opens a dialog, taps its buttons and lets time run
 * until layers come or go. Rivals made on the server serve as friends, and the phone's answer to a
 * share is set before the tap that needs it. Payments are measured against a balance noted
 * beforehand. LadderScroll is driven directly, without a game.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/friends/bind_success_tips.h"
#include "Classes/scene/friends/hy_yq_layer.h"
#include "Classes/scene/friends/rule_mess_layer.h"
#include "Classes/scene/friends/share_layer.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::HasSubstr;

int diamonds() { return logic().player.getDiamond(); }

// The rival object ends with this call. What stays is the name of its column node, which the story
// puts before paths such as ann + "/btn_blue".
std::string invite(Player& player, const char* name, int levels) {
  host::Rival rival(player.server(), name, {.levels = levels});
  rival.comeByLinkOf(logic().player.getId());
  return "column" + rival.id();
}

void openLadder(Player& player) {
  // The list is asked for first and given 0.3 s to arrive before the ladder opens. The main screen
  // must already be showing, since the jump is made through it.
  logic().nt_sharebindlist();
  player.wait(0.3f);
  player.showing<MainScene>()->jumpToScene("hyyq");
  player.waitFor<HyYqLayer>();
  player.wait(0.7f);
}

TEST(InvitationLadder, PaysEachTierOnceAlsoAfterItHasClosed) {
  play({.passed = 12}, [](Player& player) {
    const std::string ann = invite(player, "Ann", 24), bob = invite(player, "Bob", 4),
                      cat = invite(player, "Cat", 3);
    main_screen::enter(player);
    openLadder(player);
    player.waitFor<RuleMessLayer>();
    player.picture("ladder_rules");
    player.tap("btn_guanbi");
    player.waitUntilGone<RuleMessLayer>();
    EXPECT_THAT(player.text("txt"), testing::HasSubstr("17"));
    EXPECT_EQ(player.node(ann + "/photo_1")->y(), 500) << "level 25 is reached when 24 is passed";
    EXPECT_FALSE(player.sees(cat + "/btn_blue"));
    player.picture("ladder");

    const int before = diamonds();
    player.tap(ann + "/btn_blue");
    player.waitFor<CommonRewardLayer>();
    // One tap claims the three tiers Ann has reached, 10 + 20 + 30 = 60, and the arrow then moves
    // on from the third to the fourth.
    EXPECT_EQ(diamonds(), before + 10 + 20 + 30);
    EXPECT_FALSE(player.sees(ann + "/arrow_3"));
    EXPECT_TRUE(player.sees(ann + "/arrow_4"));
    player.waitUntilGone<CommonRewardLayer>();

    // The answer is held until the ladder has gone, so mend() must come after that wait. Bob's 10
    // for the first tier still arrive: 60 + 10 = 70.
    player.server().cause(host::TestServer::Trouble::held, Command::inviteReward);
    player.tap(bob + "/btn_blue");
    player.tap("btn_close");
    player.waitUntilGone<HyYqLayer>();
    player.server().mend();
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(diamonds(), before + 70);
    EXPECT_TRUE(player.hasLogged("tap_invitereward,3")) << "the highest tier of a claim is reported";

    openLadder(player);
    EXPECT_FALSE(player.showing<RuleMessLayer>());
    EXPECT_FALSE(player.sees("btn_blue"));
    player.drag({600, 800}, {100, 800});
    player.wait(3);
    EXPECT_LT(player.node(ann)->worldBox().x, -480);
    player.picture("ladder_empty_pots");
    player.tap(player.all("btn_green")[0]);
    EXPECT_FALSE(phone::calls(player.isEnglish() ? "share" : "umShare").empty());
  });
}

TEST(LadderScroll, SpringsBackInFiveTicksAndGlidesNoFurtherThanItsFling) {
  // Each row is replayed as grab, drags, letGo and ticks on a band from -1000 to 0. The last drag
  // is also the fling: {-500, 30} lets go at -470 and glides 30 further to -440, while {-40, 30}
  // lets go at -10 and is stopped at 0.
  const struct {
    std::vector<float> drags;
    float rest;
    int mostTicks;
  } cases[] = {
      {{100, 100}, 0, 5},          // the second drag is against the band
      {{-1100}, -1000, 5},         // beyond the other end
      {{0.5f}, 0.5f, 1},           // too little to spring
      {{-500, 0}, -500, 1},        // no fling
      {{-500, 30}, -440, 30},      // its distance is used up exactly
      {{-500, -10}, -520, 40},     // to the left it is slower
      {{-500, 0.1f}, -499.9f, 1},  // less than a step
      {{-40, 30}, 0, 10},          // it stops at the end
  };
  for (const auto& [drags, rest, mostTicks] : cases) {
    LadderScroll scroll(-1000);
    scroll.grab();
    for (const float delta : drags) scroll.drag(delta);
    scroll.letGo();
    // Starts at 1 because the tick that returns false counts too; the limit of 1000 ends the loop
    // if the scroll never comes to rest.
    int ticks = 1;
    while (scroll.tick() && ticks < 1000) ++ticks;
    EXPECT_NEAR(scroll.offset(), rest, 0.01f);
    EXPECT_LE(ticks, mostTicks) << rest;
  }
}

TEST(BindSuccessTips, PaysOnceAtTheTapOrWhenItsSceneGoes) {
  play([](Player& player) {
    const int before = diamonds();
    host::Rival ann(player.server(), "Ann");
    phone::openInvitation(ann.id());
    player.waitFor<BindSuccessTips>();
    BindSuccessTips::showTips(ann.id(), "Ann");
    EXPECT_THAT(player.text("txt"), testing::HasSubstr("Ann"));
    player.picture("invited");
    // The place is noted before the taps, so the second one lands there even if the button has
    // gone by then.
    const engine::Vec2 button = Player::middleOf(player.node("btn_get"));
    player.tapAt(button);
    player.tapAt(button);
    player.waitUntilGone<BindSuccessTips>();
    EXPECT_EQ(diamonds(), before + 20);
    EXPECT_TRUE(logic().friends.has(ann.id()));

    // Nobody taps this time: leaving for the main screen pays the 20, which makes 20 + 20 = 40
    // since the start.
    BindSuccessTips::showTips(ann.id(), "Ann");
    main_screen::arrive(player);
    EXPECT_EQ(diamonds(), before + 40);
  });
}

TEST(ShareLayer, FollowsAFirstWinAndPaysForTheFirstShare) {
  play({.passed = 11}, [](Player& player) {
    logic().nt_shareData();  // a server's own texts would come before the game's
    levels::useStandInMode();
    levels::enter(player, levels::mainLine(12));
    levels::win(player, 3, 2);
    player.waitFor<ShareLayer>(levels::kUntilDialog);
    EXPECT_EQ(player.text("txt_gk"), "12");
    player.picture("share_hard_level");
    const int before = diamonds();
    // A cancelled share pays nothing and leaves the dialog open for the second tap on the same
    // button.
    phone::answerShares(phone::Answer::cancel);
    player.tap("btn_xyyx");
    player.wait(0.5f);
    EXPECT_EQ(diamonds(), before);
    phone::answerShares(phone::Answer::success);
    player.tap("btn_xyyx");
    player.waitUntilGone<ShareLayer>();
    EXPECT_EQ(diamonds(), before + 5);
    EXPECT_THAT(phone::calls(player.isEnglish() ? "share" : "umShare"),
                testing::Contains(testing::AnyOf(HasSubstr(EvtLayer::getzhstr("share_text_jngq_1")),
                                                 HasSubstr(EvtLayer::getzhstr("share_text_jngq_2")))));
    EXPECT_EQ(ShareLayer::create(ShareKind::wonHardLevel, 24, 0), nullptr);
  });
}

TEST(ShareLayer, HasAFaceForEachOccasionAndOutlivesALateAnswer) {
  play([](Player& player) {
    EXPECT_EQ(ShareLayer::create(ShareKind::grabbedFruit, 1, 0), nullptr);
    // Kind 21 stands here twice because the level matters too: level 1 shows pic_hema, level
    // getLvLimit() * 12 shows pic_tongguan.
    const struct {
      int kind, level;
      const char* shows;
    } faces[] = {{1, 1, "smlb"},          {4, 1, "txt_gk"},
                 {20, 1, "pic_goguan"},   {21, 1, "pic_hema"},
                 {22, 1, "pic_qie"},      {23, 1, "pic_lizi"},
                 {24, 1, "pic_xingxing"}, {21, logic().getLvLimit() * 12, "pic_tongguan"}};
    for (const auto& [kind, level, shows] : faces) {
      player.open(ShareLayer::create(kind, level, 0));
      EXPECT_TRUE(player.sees(shows)) << shows;
      player.picture(std::string("share_") + shows);
      player.tap("btn_guanbi");
    }

    const int before = diamonds();
    // The answer is released only after the dialog was closed, and the reward must still be paid.
    phone::answerShares(phone::Answer::held);
    player.open(ShareLayer::create(ShareKind::firstIceLevel, 1, 0));
    player.tap("btn_xyyx");
    player.tap("btn_guanbi");
    phone::releaseAnswer();
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    // Once paid, the same occasion shows neither "sz" nor "smlb", and another successful share
    // adds nothing: the gain stays at 5.
    player.open(ShareLayer::create(ShareKind::firstIceLevel, 1, 0));
    EXPECT_FALSE(player.sees("sz") || player.sees("smlb"));
    phone::answerShares(phone::Answer::success);
    player.tap("btn_xyyx");
    player.waitUntilGone<ShareLayer>();
    EXPECT_EQ(diamonds(), before + 5);
  });
}

TEST(ShareLayer, ShowsTheFriendWhoWasOvertaken) {
  play([](Player& player) {
    for (const int score : {900, 800, 700})
      host::Rival(player.server(), "F" + std::to_string(score), {.levels = 1, .score = score})
          .befriend(logic().player.getId());
    logic().nt_friendlist();
    EXPECT_EQ(ShareLayer::create(ShareKind::reachedTopFive, 1, 750), nullptr) << "the board is not there yet";
    player.wait(0.3f);
    // With friends at 900, 800 and 700, a score of 750 takes place 3 above F700. A tie counts as
    // overtaking: 800 takes place 2 above F800.
    const struct {
      int kind, score;
      const char *place, *overtaken;
    } wins[] = {{5, 750, "3", "F700"}, {5, 800, "2", "F800"}, {6, 950, "1", "F900"}};
    for (const auto& [kind, score, place, overtaken] : wins) {
      player.open(ShareLayer::create(kind, 1, score));
      player.wait(1.5f);
      EXPECT_EQ(player.text("di_4/dj"), place);
      EXPECT_EQ(player.text("di2_1/name"), overtaken);
      EXPECT_GT(player.node("di_4")->y(), player.node("di2_1")->y());
      player.picture("share_rank_" + std::to_string(kind));
      player.tap("btn_guanbi");
    }
    logic().friends.playerMap.clear();
    EXPECT_EQ(ShareLayer::create(ShareKind::reachedFirstPlace, 1, 950), nullptr);
  });
}

}  // namespace
