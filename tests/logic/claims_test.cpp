/*
 * Tests that a reward asked of the server is paid once, even if the answer gets lost. A claim with
 * its goods is noted in the logic; then its own callback settles it, or a later record of the
 * server does, which shows whether the reward was taken. The fixture plays the server by handing
 * replies straight to msgHandler, and reads the outcome from the player's diamonds and from the
 * note. Emptying the request queue plays the loss of an answer.
 */
#include "logic/claims.h"

#include <gmock/gmock.h>

#include "Classes/config/config_event.h"
#include "framework/main_handler.h"
#include "framework/names/items.h"
#include "logic/after_reply.h"
#include "net/requests/friend_requests.h"
#include "tests/logic/fresh_logic.h"

namespace {

// A post of the system brings 20 diamonds, and one of them has been spent on it.
const ItemList kGoods{{Item::diamond, 20}, {Item::fruit, -1}};

struct Claims : testing::Test {
  Claims() {
    ProtoBase::sessionkey = "key";
    become("7");
  }
  // Key and id are statics that outlive the logic, so they are blanked for the next test.
  ~Claims() override { ProtoBase::id = ProtoBase::sessionkey = ""; }

  void become(const std::string& id) {
    logic->player.setId(id);
    ProtoBase::id = id;
  }
  // The request stays in the queue. Gives what its answer will be told to.
  claims::Done claim(const std::string& post) {
    claims::Done answer;
    // The callback has to run before send returns, because it fills the local answer by reference.
    claims::send(*Logic::getInstance(), {.kind = Claim::systemMail, .id = post, .goods = kGoods},
                 [&answer](claims::Done done) {
                   answer = std::move(done);
                   MsgRewardGetReq().send(false);
                 });
    return answer;
  }
  static void loseRequests() { Net::getInstanse()->forget(); }
  template <class Reply>
  void tell(int command, const Reply& reply) {
    Message message;
    message.what = command;
    message.obj = engine::Held<Reply>::adopt(new Reply(reply));
    logic->msgHandler(&message);
  }
  void tellOpen(const std::vector<std::string>& posts) {
    XtPost reply;
    for (const std::string& id : posts) {
      const auto post = engine::Held<XtPostReward>::adopt(new XtPostReward);
      post->setId(id);
      reply.rewards.push_back(post);
    }
    tell(Command::systemMail, reply);
  }
  bool isNoted(const std::string& post) {
    return claims::isNoted(*Logic::getInstance(), Claim::systemMail, post);
  }
  int diamonds() { return logic->player.getDiamond(); }

  // What becomes of a noted claim when the server tells this.
  enum Fate { paid, forgotten, kept };
  // Payment is looked at before the note: 0 to 20 diamonds is paid, an unchanged count with the
  // note still there is kept, without it forgotten. The final forget keeps the note of one case
  // out of the next.
  template <class Reply>
  Fate fateOf(Claim claim, int command, const Reply& reply) {
    loseRequests();
    const int before = diamonds();
    claim.goods = kGoods;
    claims::note(*Logic::getInstance(), claim);
    tell(command, reply);
    const bool isKept = claims::isNoted(*Logic::getInstance(), claim.kind);
    claims::forget(*Logic::getInstance(), claim.kind);
    return diamonds() > before ? paid : isKept ? kept : forgotten;
  }

  FreshLogic logic;
};

TEST_F(Claims, TheOwnGoodAnswerPaysOnceHoweverLate) {
  logic->player.setFruit(5);
  const claims::Done answer = claim("a");
  EXPECT_TRUE(isNoted("a"));
  // The first good answer brings 20 diamonds and takes one of the 5 fruit; the two after it must
  // change nothing.
  answer(kBeforeEvent);
  answer(0);
  answer(kBeforeEvent);
  EXPECT_EQ(diamonds(), 20);
  EXPECT_EQ(logic->player.getFruit(), 4);
  EXPECT_FALSE(isNoted("a"));
}

TEST_F(Claims, ARefusalBringsNothingAndEndsTheNote) {
  claim("a")(0);  // the bare end, without a good result
  EXPECT_FALSE(isNoted("a"));

  Message error;
  error.what = Command::takeMailReward;
  error.callback = claim("b");
  error.code = 3;
  logic->msgHandler(&error);
  EXPECT_FALSE(isNoted("b"));
  loseRequests();
  // A noted post that is missing from the open ones counts as taken and would be paid, so 0
  // diamonds show that both notes are gone.
  tellOpen({});
  EXPECT_EQ(diamonds(), 0);
}

TEST_F(Claims, WhatTheServerTellsSettlesALostOneAlsoAfterARestart) {
  claim("a");
  claim("b");
  // Both requests are still queued, so this list may be older than they are: a is missing from it
  // and yet is not paid.
  tellOpen({"b"});
  EXPECT_EQ(diamonds(), 0) << "that is from before the claims";
  EXPECT_TRUE(isNoted("a") && isNoted("b"));

  logic->saveplayer();
  logic.restart();
  logic->loaddata();
  become("7");
  // With the queue gone the same list decides: a is no longer open and brings its 20, while b is
  // still open, so it was not taken and its note is dropped.
  tellOpen({"b"});
  EXPECT_EQ(diamonds(), 20);
  tellOpen({});
  EXPECT_EQ(diamonds(), 20) << "b was open, so its note went";

  logic.restart();
  logic->loaddata();
  EXPECT_EQ(diamonds(), 20) << "saved before the note goes";
}

TEST_F(Claims, ANoteIsItsPlayersAlone) {
  const claims::Done answer = claim("a");
  loseRequests();
  // Neither the list nor the late callback may pay player 8, and neither may use up the note,
  // which still pays once player 7 is back.
  become("8");
  tellOpen({});
  answer(kBeforeEvent);
  EXPECT_EQ(diamonds(), 0);
  become("7");
  tellOpen({});
  EXPECT_EQ(diamonds(), 20);
}

TEST_F(Claims, WithoutASessionNothingIsNoted) {
  ProtoBase::sessionkey = "";
  claim("a");
  EXPECT_FALSE(isNoted("a"));
}

TEST_F(Claims, TheJuiceEventsOutlastTheirEvent) {
  renew<ConfigEvent>().rewardScales = {100, 200, 300, 400, 500};
  // Tier 2 starts at 200 juice. A record with 230 can be the event of this claim, one with 50
  // cannot; where neither record fits, the event is over and the claim counts as paid.
  const Claim tiers{.kind = Claim::juiceTiers, .level = 2};
  // The id holds the juice of the event, 300, which reaches three tiers: a record of level 5
  // covers them, level 1 does not, and a last juice of 50 belongs to another event.
  const Claim lastTiers{.kind = Claim::lastJuiceTiers, .id = "300"};
  const Claim ofOlderVersion{.kind = Claim::lastJuiceTiers};
  struct Case {
    const char* when;
    Claim claim;
    int juice, level, lastJuice, lastLevel;  // in the server's record
    Fate fate;
  };
  for (const Case& c : {Case{"it runs, and has paid", tiers, 230, 2, 300, 0, paid},
                        {"it runs, and has not", tiers, 230, 0, 300, 5, forgotten},
                        {"it was the last one, and has paid", tiers, 0, 0, 230, 2, paid},
                        {"it was the last one, and has not", tiers, 50, 0, 230, 1, forgotten},
                        {"it is older", tiers, 50, 0, 0, 0, paid},
                        {"the last one has paid", lastTiers, 50, 0, 300, 5, paid},
                        {"the last one has not", lastTiers, 50, 0, 300, 1, forgotten},
                        {"another one is the last", lastTiers, 0, 0, 50, 0, paid},
                        {"the note lacks the event", ofOlderVersion, 0, 0, 300, 5, paid},
                        {"the note lacks the event", ofOlderVersion, 0, 0, 300, 1, forgotten}}) {
    SCOPED_TRACE(c.when);
    logic->setHdNewday(true);
    ActivityGetRsp reply;
    reply.info.setTotalJuice(c.juice);
    reply.info.setRewardLevel(c.level);
    reply.info.setLastTotalJuice(c.lastJuice);
    reply.info.setLastRewardLevel(c.lastLevel);
    EXPECT_EQ(fateOf(c.claim, Command::juiceData, reply), c.fate);
    EXPECT_EQ(logic->actionInfo.getRewardLevel(), c.level) << "another event's tiers are still open";
    EXPECT_EQ(logic->actionInfo.getLastRewardLevel(), c.lastLevel);
  }
  // FreshLogic does not renew this table, so the changed scales would reach later tests.
  renew<ConfigEvent>();
}

TEST_F(Claims, ARankOutlastsItsEvent) {
  const Claim rank{.kind = Claim::lastJuiceRank, .id = "300"};
  struct Case {
    bool isKnown;  // which event was the last one
    int lastJuice, taken;
    Fate fate;
  };
  for (const Case& c :
       {Case{true, 300, 1, paid}, {true, 300, 0, forgotten}, {false, 300, 0, kept}, {true, 50, 0, paid}}) {
    // While the new-day flag is set the last event is not known: 300 juice with nothing taken then
    // leaves the note, which would otherwise be dropped.
    logic->setHdNewday(!c.isKnown);
    logic->actionInfo.setLastTotalJuice(c.lastJuice);
    ActivityMedalRsp reply;
    reply.info.setRewardLiqu(c.taken);
    EXPECT_EQ(fateOf(rank, Command::juiceMedal, reply), c.fate) << c.lastJuice << ' ' << c.taken;
    EXPECT_EQ(logic->activityMedal.info.getRewardLiqu(), c.taken);
  }
}

TEST_F(Claims, ACyclesRewardOutlastsItsActivity) {
  // The 2 picks the second entry of the taken list, and 57 is compared with the activity's id:
  // while 57 runs, {0, 1} pays and {1, 0} does not, and once 58 runs the claim counts as paid.
  const Claim cycle{.kind = Claim::activityCycle, .id = "2#57"};
  const Claim ofOlderVersion{.kind = Claim::activityCycle, .id = "2"};
  constexpr int kHour = 3600, kOver = -1;
  struct Case {
    const char* when;
    Claim claim;
    int activity, hoursLeft;
    std::vector<int> taken;
    Fate fate;
  };
  logic->localClock = FreshLogic::kNow;
  for (const Case& c : {Case{"it runs, and has paid", cycle, 57, 5, {0, 1}, paid},
                        {"it runs, and has not", cycle, 57, 5, {1, 0}, forgotten},
                        {"none is known", cycle, 0, 0, {0, 0}, kept},
                        {"the record may be the next one's", cycle, 57, kOver, {0, 0}, kept},
                        {"the next one runs", cycle, 58, 5, {0, 0}, paid},
                        {"the note lacks the activity", ofOlderVersion, 57, 5, {0, 1}, paid},
                        {"the note lacks the activity", ofOlderVersion, 0, 0, {1, 0}, forgotten}}) {
    SCOPED_TRACE(c.when);
    logic->action.config.setID(c.activity);
    logic->action.config.setTimeEnd(FreshLogic::kNow + c.hoursLeft * kHour);
    ActionData reply;
    reply.rewards = c.taken;
    EXPECT_EQ(fateOf(c.claim, Command::activityData, reply), c.fate);
    EXPECT_EQ(logic->actionData.rewards, c.taken);
  }
}

TEST_F(Claims, AHarvestWithoutItsGoodsIsForgotten) {
  // Noted without goods, so the reply has nothing to hand out but still ends the note.
  claims::note(*Logic::getInstance(), {.kind = Claim::harvest});
  Message reply;
  reply.what = Command::fruitInfo;
  const auto tree = engine::Held<FruitInfo>::adopt(new FruitInfo);
  tree->optid = "7";
  reply.obj = tree;
  EXPECT_THAT(claims::takenBy(*Logic::getInstance(), reply), testing::IsEmpty());
  EXPECT_FALSE(claims::isNoted(*Logic::getInstance(), Claim::harvest));
}

}  // namespace
