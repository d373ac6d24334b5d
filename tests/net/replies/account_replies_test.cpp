/*
 * These tests read the server's replies about the account: login, binding, signing in, and the
 * buttons and features on offer. A reply is filled from a JSON body, and the return value says
 * whether its required part was there. The login reply also hands values from its outer level to
 * the player inside it, which replace the player's own.
 */
#include "net/replies/account_replies.h"

#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

TEST(LoginRsp, GivesThePlayerTheSessionsValues) {
  const std::string info =
      playerJson(R"("id":"a","sessionkey":"old","contsign":1,"lastlogintime":2,"fxtoplv":3)");
  LoginRsp rsp;
  // Each outer value beats the one in "info", and fxtoplv is stored one higher, 7 as 8. The reset
  // time is 2 to the power of 32, one more than 32 bits can hold.
  EXPECT_TRUE(
      readBody(rsp, R"({"resettime":4294967296,"contsign":5,"shopresttime":6,"lastlogintime":7,"fxtoplv":7,)"
                    R"("sessionkey":"key","info":)" +
                        info + '}'));
  EXPECT_EQ(rsp.resettime, 4294967296u);
  EXPECT_EQ(rsp.player.getId(), "a");
  EXPECT_EQ(rsp.player.getSessionkey(), "key");
  EXPECT_EQ(rsp.player.getContsign(), 5);
  EXPECT_EQ(rsp.player.getLastLoginTime(), 7u);
  EXPECT_EQ(rsp.player.getFxtoplv(), 8);

  // Left-out values are not taken from "info" either: its 3 and 1 are ignored, and the player gets
  // 2 and 0.
  LoginRsp shorter;
  EXPECT_TRUE(readBody(shorter, R"({"info":)" + info + '}'));
  EXPECT_EQ(shorter.player.getFxtoplv(), 2);
  EXPECT_EQ(shorter.player.getContsign(), 0);
  for (const char* body : {"{}", R"({"info":"a"})", R"({"info":{"id":"a"}})"}) {
    LoginRsp none;
    EXPECT_FALSE(readBody(none, body)) << body;
  }
  WxDataRsp bound;
  EXPECT_FALSE(readBody(bound, R"({"player":[]})"));
  EXPECT_TRUE(readBody(bound, R"({"player":)" + info + '}'));
  EXPECT_EQ(bound.player.getId(), "a");
}

TEST(SignRspInfo, StandsOneLevelDeeper) {
  SignRspInfo info;
  // Fields beside "body" do not count, and isKnown tells a reply that was read from one that never
  // came.
  EXPECT_FALSE(readBody(info, R"({"monthcount":3})"));
  EXPECT_FALSE(info.isKnown);
  EXPECT_TRUE(readBody(info, R"({"body":{"monthcount":3,"weeklytime":4}})"));
  EXPECT_TRUE(info.isKnown);
  EXPECT_EQ(info.monthcount, 3);
  EXPECT_EQ(info.weeklytime, 4);
}

TEST(ButtonStateRsp, SortsButtonsByPlace) {
  ButtonStateRsp rsp;
  // Sorted by boxpos, then mainpos, then iconid, so "a" comes before "b" at the same place.
  EXPECT_TRUE(
      readBody(rsp, R"({"data":[{"boxpos":2,"mainpos":5,"iconid":"b"},{"boxpos":1,"mainpos":9,"iconid":"z"},)"
                    R"({"boxpos":2,"mainpos":5,"iconid":"a"}]})"));
  std::string icons;
  for (const ButtonPlace& button : rsp.buttons) icons += button.iconid;
  EXPECT_EQ(icons, "zab");
  EXPECT_TRUE(readBody(rsp, "{}"));
  EXPECT_TRUE(rsp.buttons.empty());
}

TEST(ButtonControlRsp, OpensFeaturesByLevel) {
  FreshLogic logic;
  ButtonControlRsp& rsp = logic->buttonControl;
  // Without "result" the reply is refused, and its limit of 5 is not taken over.
  EXPECT_FALSE(readBody(rsp, R"({"videolimit":5})"));
  EXPECT_TRUE(readBody(rsp, R"({"result":"1,0,1,1"})"));
  EXPECT_EQ(rsp.getVideoLimit(), 3);
  EXPECT_EQ(rsp.getNum(3), 1);
  // Features are numbered from 1. Any number outside the list gives -1 and counts as closed.
  for (const int outside : {5, 0, -1}) {
    EXPECT_EQ(rsp.getNum(outside), -1);
    EXPECT_FALSE(rsp.isOpen(outside));
  }
  // Feature 2 is switched off by the reply and stays closed at every level. Feature 1 opens at
  // level 13 and feature 3 at 25, while 4 is open at 12 already.
  const std::vector<std::pair<int, std::string>> openAt = {{12, "4"}, {13, "14"}, {24, "14"}, {25, "134"}};
  for (const auto& [level, open] : openAt) {
    logic->player.setToplv(level);
    std::string found;
    for (int n = 1; n <= 4; ++n)
      if (rsp.isOpen(n)) found += std::to_string(n);
    EXPECT_EQ(found, open) << level;
  }
}

}  // namespace
