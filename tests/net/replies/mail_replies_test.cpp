/*
 * Reads small JSON bodies into the message, post and notice replies and checks what stays in each
 * record afterwards. Message counting is the one part that leans on shared state: it needs a fresh
 * logic, because the sum also takes in the posts and rewards held there. The notice tests run in
 * order on one kept record, so each step builds on the items left by the step before.
 */
#include "net/replies/mail_replies.h"

#include "net/replies/post_rsp.h"
#include "net/replies/xt_post.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

TEST(MsgList, KeepsWhatItCouldRead) {
  MsgList list;
  EXPECT_FALSE(readBody(list, "{}"));
  // The bare 7 still takes up an entry, which is why four are counted. The id m1 comes twice and
  // the lookup returns the first, u1.
  EXPECT_TRUE(readBody(list, R"([{"msgid":"m1","id":"u1","type":1,"state":0},{"msgid":"m2","type":1},7,)"
                             R"({"msgid":"m1","id":"u3","type":1,"state":0}])"));
  ASSERT_EQ(list.messages.size(), 4u);
  EXPECT_EQ(list.getMsgById("m1")->getId(), "u1");
  EXPECT_EQ(list.getMsgById("m2")->getType(), 0);  // comes after the missing id
  EXPECT_EQ(list.getMsgById("m3"), nullptr);
  MsgList kept;
  // setData shares the message objects rather than copying them, so a change made through one list
  // shows in the other.
  kept.setData(list);
  kept.getMsgById("m1")->handled = 2;
  EXPECT_EQ(list.getMsgById("m1")->handled, 2);
}

TEST(MsgList, CountsWhatWaits) {
  FreshLogic logic;
  struct Case {
    int type, state, handled, waits;
  };
  // Type 4 waits with state 0 but not with state 1, while type 1 waits even with state 9. A
  // handled value of 1 or 2 takes a message out of the count.
  for (const Case& c : {Case{1, 9, 0, 1},
                        {3, 0, 0, 1},
                        {8, 0, 0, 1},
                        {4, 0, 0, 1},
                        {4, 1, 0, 0},
                        {2, 0, 0, 0},
                        {1, 0, 1, 0},
                        {4, 0, 2, 0}}) {
    MsgList list;
    Msg& msg = fields::addTo(list.messages);
    msg.setType(c.type);
    msg.setState(c.state);
    msg.handled = c.handled;
    EXPECT_EQ(list.getUnDoNumb(), c.waits) << c.type << ' ' << c.state << ' ' << c.handled;
  }
  readBody(logic->xtPost, R"({"result":0,"list":[{"type":1},{"type":2},{"type":3}]})");
  logic->xtPost.infos[0]->setState(1);
  logic->xtRewards.resize(3);
  logic->xtRewards[1].setState(1);
  // The list is empty, so the whole 4 comes from the logic's posts and rewards.
  EXPECT_EQ(MsgList().getUnDoNumb(), 4);
}

TEST(MsgHandleRsp, NeedsItsResult) {
  MsgHandleRsp handled;
  EXPECT_FALSE(readBody(handled, R"({"result":0})"));
  EXPECT_TRUE(readBody(handled, R"({"result":0,"type":3,"pos":"x"})"));
  BackMsgHandleRsp back;
  // The text "0" is not taken as a number: the read fails and result is 1, which cannot be
  // mistaken for 0.
  EXPECT_FALSE(readBody(back, R"({"result":"0"})"));
  EXPECT_EQ(back.result, 1);
}

TEST(XtPost, SortsPostsByType) {
  XtPost posts;
  EXPECT_TRUE(readBody(posts, R"({"result":1,"list":[{"type":1}]})"));
  EXPECT_TRUE(posts.infos.empty());
  EXPECT_TRUE(readBody(
      posts, R"({"result":0,"list":[{"picurl":"x"},{"type":2,"picurl":"pics/a/pic.png"},{"type":9},5,)"
             R"({"type":3,"id":"r","comment":"c","rewardid":"101,102","rewardnum":"5,1"},{"type":1}]})"));
  // Types 2 and 1 stay in infos. Type 3 is found through getRewardById instead, and the entries
  // without a type, with type 9 or with a bare 5 are dropped.
  ASSERT_EQ(posts.infos.size(), 2u);
  EXPECT_EQ(posts.infos[0]->gettType(), 2);
  // What follows the last slash is the name, so pics/a/pic.png gives pic.png.
  EXPECT_EQ(posts.infos[0]->getUrlName(), "pic.png");
  EXPECT_EQ(posts.infos[1]->getUrlName(), "");
  EXPECT_EQ(posts.infos[1]->getId(), posts.infos[0]->getId() + 1);
  const auto reward = posts.getRewardById("r");
  ASSERT_TRUE(reward);
  EXPECT_THAT(reward->rewardIds, ElementsAre(101, 102));
  EXPECT_THAT(reward->rewardCounts, ElementsAre(5, 1));
  EXPECT_EQ(reward->getComMent(), "c");
  EXPECT_FALSE(posts.getRewardById("none"));
}

TEST(PostRsp, ShowsSystemNoticesAsOftenAsTheySay) {
  PostRsp kept;
  kept.addItem("old", 9, 0, 0, 0);
  kept.addItem("winner", 5);
  EXPECT_TRUE(readBody(kept, R"({"result":3,"data":[]})"));
  EXPECT_EQ(kept.xtItems.size(), 1u);

  PostRsp reply;
  EXPECT_TRUE(readBody(reply, R"({"result":0,"data":[{"type":2,"message":"m","showtime":2,"colorr":255},)"
                              R"({"type":1,"name":"n","num":5},{"type":9},{"name":"x"}]})"));
  // The notices are replaced, so "old" is gone, but the winners are appended behind the one
  // already there.
  kept.addData(reply);
  ASSERT_EQ(kept.xtItems.size(), 1u);
  EXPECT_EQ(kept.xtItems[0].message, "m");
  EXPECT_EQ(kept.xtItems[0].colorr, 255);
  ASSERT_EQ(kept.wjItems.size(), 2u);
  EXPECT_EQ(kept.wjItems[1].num, 5);

  // A showtime of 2 takes two removals: the first uses up one showing, the second drops the item.
  kept.removeXtItem();
  EXPECT_EQ(kept.xtItems.size(), 1u);
  kept.removeXtItem();
  EXPECT_TRUE(kept.xtItems.empty());
  kept.removeXtItem();
  // This is the smallest int, from which one more cannot be subtracted without overflow.
  kept.addItem("never", -2147483647 - 1, 0, 0, 0);
  kept.removeXtItem();
  EXPECT_TRUE(kept.xtItems.empty());
  kept.removeWjItem();
  EXPECT_EQ(kept.wjItems[0].name, "n");
  kept.removeWjItem();
  kept.removeWjItem();
}

}  // namespace
