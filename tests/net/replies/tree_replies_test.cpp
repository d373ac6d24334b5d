#include "net/replies/tree_replies.h"

#include "net/records/branch_list.h"
#include "tests/net/replies/payload.h"

namespace {

TEST(TreeStateRsp, SetsTheSeatsThatAreNamed) {
  TreeStateRsp rsp;
  EXPECT_TRUE(readBody(rsp, R"([{"pos":2,"id":"c","rate":5},{"pos":0,"id":"x"},{"pos":0,"id":"a"}])"));
  EXPECT_EQ(rsp.seats[0].getId(), "a");
  EXPECT_EQ(rsp.seats[1].getId(), "");
  EXPECT_EQ(rsp.seats[2].getRate(), 5);
  EXPECT_TRUE(readBody(rsp, "[]"));
  for (const char* outside : {"3", "-1", "-2147483648"}) {
    EXPECT_FALSE(
        readBody(rsp, R"([{"pos":1,"id":"b"},{"pos":)" + std::string(outside) + R"(},{"pos":0,"id":"z"}])"));
    EXPECT_EQ(rsp.seats[1].getId(), "b");
    EXPECT_EQ(rsp.seats[0].getId(), "a");
  }
  EXPECT_FALSE(readBody(rsp, R"({"pos":1})"));
}

TEST(FruitInfo, ReadsItsGrowthInsideOrBeside) {
  for (
      const char* body :
      {R"({"optid":"o","raintime":6,"cangrab":1,"max":2,"numb":3,"time":4,"speed":5})",
       R"({"optid":"o","raintime":6,"max":9,"info":{"cangrab":1,"max":2,"numb":3,"time":4,"speed":5,"raintime":9}})"}) {
    FruitInfo info;
    EXPECT_TRUE(readBody(info, body));
    EXPECT_EQ(info.speed, 5);
    EXPECT_EQ(textOf(info), R"({"info":{"cangrab":1,"max":2,"numb":3,"time":4},"optid":"o","raintime":6})");

    FruitShouRsp harvest;
    EXPECT_TRUE(readBody(harvest, R"({"result":0,"numb":7,"info":)" + std::string(body) + '}'));
    EXPECT_EQ(harvest.numb, 7);
    EXPECT_EQ(textOf(harvest.info), textOf(info));
  }
  FruitShouRsp harvest;
  EXPECT_FALSE(readBody(harvest, R"({"result":0,"numb":7})"));
}

TEST(FruitInfo, GrowsUntilFullOrRipe) {
  struct Case {
    int cangrab, numb, n;
    bool full;
    int after;
  };
  for (const Case& c : {Case{0, 8, 5, true, 10},
                        {0, 3, 5, false, 8},
                        {0, 5, 5, true, 10},
                        {0, 3, 2147483647, true, 10},
                        {1, 3, 5, false, 3}}) {
    FruitInfo info;
    info.max = 10;
    info.numb = c.numb;
    info.setGrab(c.cangrab);
    EXPECT_EQ(info.add(c.n), c.full) << c.numb << '+' << c.n;
    EXPECT_EQ(info.numb, c.after) << c.numb << '+' << c.n;
  }
}

TEST(TreeReplies, SmallOnes) {
  RainRsp rain;
  EXPECT_FALSE(readBody(rain, R"({"result":2,"time":3})"));
  EXPECT_EQ(rain.time, 3);
  EXPECT_FALSE(readBody(rain, R"({"time":"4","numb":5})"));
  EXPECT_EQ(rain.numb, 0);
  EXPECT_TRUE(readBody(rain, R"({"time":4,"numb":5})"));
  FruitGrabRsp grab;
  EXPECT_TRUE(readBody(grab, R"({"numb":4})"));
  EXPECT_EQ(grab.times, 1);
  VisitTreeRsp visit;
  EXPECT_TRUE(readBody(visit, "null"));
}

TEST(TreeTimeRsp, CountsDown) {
  TreeTimeRsp rsp;
  EXPECT_FALSE(readBody(rsp, R"({"optid":"o","data":{}})"));
  EXPECT_TRUE(readBody(
      rsp,
      R"({"data":[{"id":"a","time":1,"state":7},{"id":"b","time":3},{"id":"b"},{"id":"c","time":2147483647}]})"));
  rsp.update(0.5f);
  EXPECT_EQ(rsp.getItem("a")->time, 0);
  EXPECT_EQ(rsp.getItem("a")->state, 7);
  EXPECT_EQ(rsp.getItem("b")->time, 2);
  EXPECT_EQ(rsp.getItem("c")->time, 2147483646);
  rsp.setItem("b", 8, 9);
  rsp.setItem("none", 8, 9);
  EXPECT_EQ(rsp.getItem("b")->state, 8);
  EXPECT_EQ(rsp.getItem("b")->time, 9);
  EXPECT_EQ(rsp.entries[2].time, 0);
  EXPECT_EQ(rsp.getItem("none"), nullptr);
}

TEST(BranchList, KeepsTwelveBytesABranch) {
  const std::string two("\x02\0\0\0\x01\0\0\0\xff\xff\xff\xff\x01\x02\0\0\0\0\0\0\0\0\0\x80", 24);
  BranchList list;
  ASSERT_TRUE(list.parse(two + two.substr(0, 4) + std::string(8, '\0')));
  EXPECT_EQ(textOf(list), two);
  EXPECT_EQ(list.branches.at(2)->getLastTime(), -1);
  EXPECT_FALSE(list.parse(two + 'x'));
  EXPECT_EQ(list.branches.size(), 2u);
  EXPECT_TRUE(list.parse(""));
  EXPECT_TRUE(list.branches.empty());
}

}  // namespace
