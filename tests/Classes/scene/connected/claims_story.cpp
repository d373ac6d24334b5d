// Rewards that the server gives once, when the answer to the claim is lost or late.
#include "Classes/scene/activity/cycle_reward.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/last_event.h"
#include "logic/claims.h"
#include "logic/owed_rewards.h"
#include "tests/Classes/scene/connected/connected.h"
#include "tests/Classes/scene/tree/orchard.h"

namespace {

constexpr const char* kPosts =
    R"({"posts": [{"type": 3, "id": "a", "rewardid": "102,103", "rewardnum": "20,50", "title": "", "comment": ""}]})";

struct Reward {
  const char* name;
  int command;                         // that takes it
  std::function<void(Player&)> offer;  // and lets the game know
  std::function<void()> claim;
  std::function<void()> ask;  // the server, whether it was taken
  std::string brings;
};

// Diamonds, gold, fruit and life drinks
std::string goods() {
  const PlayerInfo& player = logic().player;
  return engine::fillText("%d %d %d %d", {player.getDiamond() + logic().getTmpDiamondAdd(), player.getGold(),
                                          player.getFruit() + logic().getStageFruit(),
                                          logic().gettoolnum(Item::smallEnergyDrink)});
}

void offerTeamReward(Player& player) {
  logic().nt_submitdata(true, true);
  host::Rival ann(player.server(), "Ann", {.treeLevel = 3});
  const std::string team = ann.foundTeam(1, "Bees");
  logic().nt_joinGroup(team);
  awaitReplies(player);
  ann.startTeam();
  constexpr int kStages = 3;
  for (int stage = 0; stage < kStages; ++stage) ann.workForTeam();
  logic().nt_tasklist();
}

const std::vector<Reward>& rewards() {
  static std::string friendId;
  static const std::vector<Reward> all = {
      {"a post", Command::takeMailReward, [](Player&) { logic().nt_XtPost(); },
       [] {
         if (!logic().xtPost.getRewardById("a")) return;
         claims::send(logic(), {.kind = Claim::systemMail, .id = "a", .goods = {{102, 20}, {103, 50}}},
                      [](claims::Done done) { logic().nt_XtRewardGet("a", std::move(done)); });
       },
       [] { logic().nt_XtPost(); }, "20 0 50 0"},
      {"a letter", Command::answerMail,
       [](Player& player) {
         host::Rival ann(player.server(), "Ann");
         ann.befriend(logic().player.getId());
         ann.sendLife(logic().player.getId());
         logic().nt_msglist();
       },
       [] {
         for (const auto& letter : logic().msgList.messages)
           logic().nt_handlemsg(letter->getMsgid(), Msg::accept);
       },
       [] { logic().nt_msglist(); }, "0 0 0 1"},
      {"all letters", Command::answerMails,
       [](Player& player) {
         for (const char* name : {"Ann", "Bob"}) {
           host::Rival rival(player.server(), name);
           rival.befriend(logic().player.getId());
           rival.sendLife(logic().player.getId());
         }
         logic().nt_msglist();
       },
       [] {
         Logic::Ids ids;
         for (const auto& letter : logic().msgList.messages) ids.push_back(letter->getMsgid());
         logic().nt_handlemultymsg(ids, Msg::livesGiven, Msg::accept, 0);
       },
       [] { logic().nt_msglist(); }, "0 0 0 2"},
      {"the harvest", Command::harvest, orchard::ripenAllTrees,
       [] {
         if (logic().fruitInfo.isGrab()) logic().nt_fruitshou();
       },
       [] { logic().nt_fruitinfo(""); }, "0 0 2000 0"},
      {"the ladder", Command::inviteReward,
       [](Player& player) {
         host::Rival ann(player.server(), "Ann", {.levels = 24});
         ann.comeByLinkOf(logic().player.getId());
         friendId = ann.id();
         logic().nt_sharebindlist();
       },
       [] { logic().nt_bindsharereward("1#1#1#0#", logic().inviteFriends.friends.front()->getUid()); },
       [] { logic().nt_sharebindlist(); }, "60 0 0 0"},
      {"having been invited", Command::bindInviter,
       [](Player& player) { friendId = host::Rival(player.server(), "Ann").id(); },
       [] { Logic::setBindUserId(friendId); }, [] { logic().nt_friendlist(); }, "20 0 0 0"},
      {"a team task", Command::takeTeamReward, offerTeamReward,
       [] {
         if (logic().taskList.hasRewards()) logic().nt_taskreward();
       },
       [] { logic().nt_tasklist(); }, "10 20 0 0"},
  };
  return all;
}

const Start kStart{.passed = 12, .diamonds = 0, .fruit = 0, .server = [](host::TestServer& server) {
                     server.setOperatorData(kPosts);
                   }};

TEST(OnceOnlyReward, WhoseAnswerWasLostIsPaidOnceWhenTheServerTellsSo) {
  for (const Reward& reward : rewards()) {
    SCOPED_TRACE(reward.name);
    Story story;
    story.play(kStart, [&](Player& player) {
      reward.offer(player);
      awaitReplies(player);
      player.server().cause(Trouble::replyLost, reward.command);
      reward.claim();
      awaitReplies(player);
      EXPECT_EQ(goods(), "0 0 0 0");
      if (reward.command == Command::harvest) return;  // a second one would be another crop's
      reward.claim();
      awaitReplies(player);
      EXPECT_EQ(goods(), reward.brings) << "it has asked for the state";
      reward.claim();
      awaitReplies(player);
      EXPECT_EQ(goods(), reward.brings);
      if (reward.command != Command::bindInviter) {  // a link may be opened again, and says so
        EXPECT_EQ(arrivals(player, reward.command), 1u);
      }
    });
    story.play([&](Player& player) {
      reward.ask();
      awaitReplies(player);
      EXPECT_EQ(goods(), reward.brings);
    });
  }
}

TEST(OnceOnlyReward, ThatNeverReachedTheServerIsClaimedByTheNextTap) {
  for (const Reward& reward : rewards()) {
    SCOPED_TRACE(reward.name);
    play(kStart, [&](Player& player) {
      reward.offer(player);
      awaitReplies(player);
      player.server().cause(Trouble::unreachable, reward.command, 1);
      reward.claim();
      awaitReplies(player);
      reward.ask();
      awaitReplies(player);
      EXPECT_EQ(goods(), "0 0 0 0");
      EXPECT_EQ(arrivals(player, reward.command), 1u) << "never by itself";
      reward.claim();
      awaitReplies(player);
      player.wait(3);
      EXPECT_EQ(goods(), reward.brings);
    });
  }
}

// The server counts on what the game tells, as after the runs of a day.
void playEvents(Player& player, int juice) {
  logic().nt_HdActivityConfig();
  logic().nt_getActivityMedal();
  logic().nt_getActivity();
  awaitReplies(player);
  logic().addActivityJuice(juice);
  logic().nt_subtmitActivity();
  logic().nt_HdPassUp(logic().getHd_Id(), 50000);
  awaitReplies(player);
}

ItemList owed(OwedBy source, int level) {
  ItemList items;
  for (const auto& [id, count] : logic().getRewardByIdLevel(static_cast<int>(source), level))
    items.push_back({id, count});
  return items;
}

// Each takes a place, tiers and a cycle. By then the next event and the next activity run, or later ones.
TEST(OnceOnlyReward, OfAnEventIsPaidAlsoWhenItHasEndedBeforeTheGameAsksAgain) {
  constexpr int kDay = 86400, kUntilBusyPageLeaves = 11;
  for (const int weeks : {1, 2}) {
    SCOPED_TRACE(weeks);
    Story story;
    story.play({.diamonds = 0}, [](Player& player) { playEvents(player, 300); });
    story.away(7 * kDay);
    story.play([](Player& player) { playEvents(player, 230); });
    story.away(kDay);
    story.play([&story](Player& player) {
      playEvents(player, 0);
      player.server().cause(Trouble::unreachable, Command::juiceData);
      player.server().cause(Trouble::unreachable, Command::juiceMedal);
      player.server().cause(Trouble::unreachable, Command::activityData);
      for (const int command : {Command::submitJuiceData, Command::submitJuiceMedal, Command::takeJuiceReward,
                                Command::submitActivityData})
        player.server().cause(Trouble::replyLost, command, 1);
      const int cycle = logic().getHd_Id() - 1;
      const ItemList forRank = owed(OwedBy::juiceEvent, kOwedForRank),
                     forJuice = owed(OwedBy::juiceEvent, kOwedForJuice),
                     forCycle = owed(OwedBy::activity, cycle);
      claimLastEvent(kOwedForRank, forRank, [] {});
      claimLastEvent(kOwedForJuice, forJuice, [] {});
      cycle_reward::claim(cycle, forCycle, cycle_reward::Mode::plain, {});
      player.wait(kUntilBusyPageLeaves);
      player.open(ActionExchange::create());
      player.wait(0.6f);
      player.tap(player.all("btn_guanbi").back());  // it offers the last event's again
      player.tapAt(Player::middleOf(player.node("txt_duan")->parent()->childByName("btn_claim")));
      awaitReplies(player);
      EXPECT_EQ(logic().player.getDiamond(), 0);
      int diamonds = 7;  // for two tiers
      for (const ItemList& items : {forRank, forJuice, forCycle})
        for (const auto& [id, count] : items) diamonds += id == Item::diamond ? count : 0;
      story.remember("diamonds", std::to_string(diamonds));
    });
    story.away(weeks * 7 * kDay);
    story.play([&story](Player& player) {
      playEvents(player, 0);
      logic().nt_getActivityMedal();
      awaitReplies(player);
      EXPECT_EQ(std::to_string(logic().player.getDiamond()), story.recall("diamonds"));
      EXPECT_EQ(logic().actionInfo.getRewardLevel(), 0);
      for (const XtReward& ofNextEvent : logic().xtRewards) EXPECT_EQ(ofNextEvent.getState(), 0);
    });
  }
}

}  // namespace
