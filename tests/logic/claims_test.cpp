#include "logic/claims.h"

#include <gmock/gmock.h>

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
  ~Claims() override { ProtoBase::id = ProtoBase::sessionkey = ""; }

  void become(const std::string& id) {
    logic->player.setId(id);
    ProtoBase::id = id;
  }
  // The request stays in the queue. Gives what its answer will be told to.
  claims::Done claim(const std::string& post) {
    claims::Done answer;
    claims::send(*Logic::getInstance(), {.kind = Claim::systemMail, .id = post, .goods = kGoods},
                 [&answer](claims::Done done) {
                   answer = std::move(done);
                   MsgRewardGetReq().send(false);
                 });
    return answer;
  }
  static void loseRequests() { Net::getInstanse()->forget(); }
  void tellOpen(const std::vector<std::string>& posts) {
    const auto reply = engine::Held<XtPost>::adopt(new XtPost);
    for (const std::string& id : posts) {
      const auto post = engine::Held<XtPostReward>::adopt(new XtPostReward);
      post->setId(id);
      reply->rewards.push_back(post);
    }
    Message message;
    message.what = Command::systemMail;
    message.obj = reply;
    logic->msgHandler(&message);
  }
  bool isNoted(const std::string& post) {
    return claims::isNoted(*Logic::getInstance(), Claim::systemMail, post);
  }
  int diamonds() { return logic->player.getDiamond(); }

  FreshLogic logic;
};

TEST_F(Claims, TheOwnGoodAnswerPaysOnceHoweverLate) {
  logic->player.setFruit(5);
  const claims::Done answer = claim("a");
  EXPECT_TRUE(isNoted("a"));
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
  tellOpen({});
  EXPECT_EQ(diamonds(), 0);
}

TEST_F(Claims, WhatTheServerTellsSettlesALostOneAlsoAfterARestart) {
  claim("a");
  claim("b");
  tellOpen({"b"});
  EXPECT_EQ(diamonds(), 0) << "that is from before the claims";
  EXPECT_TRUE(isNoted("a") && isNoted("b"));

  logic->saveplayer();
  logic.restart();
  logic->loaddata();
  become("7");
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

}  // namespace
