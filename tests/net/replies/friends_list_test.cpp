/*
 * Checks how a friends list is read, saved, ordered and compared with the one before it, and how
 * the record of things sent to friends expires. Players are kept by id, and sort builds separate
 * lists of ids for stars and for login. Taking over new data with setData is what marks new
 * friends, since it needs both the old and the new list.
 */
#include "net/replies/friends_list.h"

#include "net/records/friends_sts.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

// Joins the players into one JSON array: the first gets the opening bracket, the later ones a
// comma. No players at all gives "[]", which is accepted too.
FriendsList friendsOf(std::initializer_list<std::string> players) {
  std::string body;
  for (const std::string& player : players) body += (body.empty() ? "[" : ",") + playerJson(player);
  FriendsList list;
  EXPECT_TRUE(readBody(list, body.empty() ? "[]" : body + ']'));
  return list;
}

TEST(FriendsList, KeepsTheFirstRecordOfAnId) {
  FriendsList list = friendsOf({R"("id":"a","star":5)", R"("id":"b")", R"("id":"a","star":6)"});
  EXPECT_EQ(list.playerMap.size(), 2u);
  EXPECT_EQ(list.get("a")->getStar(), 5);
  EXPECT_EQ(list.getPlayerInfo("c"), nullptr);
  // This list needs the array as the body itself. An object is refused and the players already
  // there stay.
  EXPECT_FALSE(readBody(list, R"({"player":[]})"));
  EXPECT_EQ(list.playerMap.size(), 2u);
}

TEST(FriendsList, LeavesOutWhoHasNoId) {
  const FriendsList list = friendsOf({R"("id":"")", R"("id":"a")"});
  EXPECT_EQ(list.playerMap.size(), 1u);
  EXPECT_TRUE(list.has("a"));
}

TEST(FriendsList, SavesPlayersByIdAndAnEmptyListAsNone) {
  FriendsList list = friendsOf({R"("id":"b")", R"("id":"a","name":"甲")"});
  const std::string text = textOf(list);
  FriendsList again;
  ASSERT_TRUE(again.parselocal(text));
  EXPECT_EQ(textOf(again), text);
  // The players were sent as b, a but are written in the order of their ids.
  EXPECT_LT(text.find(R"([{"id":"a","name":"甲")"), text.find(R"({"id":"b")"));

  FriendsList none;
  EXPECT_EQ(textOf(none), "{}");
  // An empty list is saved as "{}", which doesn't read back as a list: it fails and leaves the two
  // players in place, as does cut text.
  EXPECT_FALSE(again.parselocal("{}"));
  EXPECT_FALSE(again.parselocal("[{"));
  EXPECT_EQ(again.playerMap.size(), 2u);
}

TEST(FriendsList, SortsByStarsAndByLogin) {
  FriendsList list = friendsOf({R"("id":"a","star":30,"toplv":12,"loginTime":7)",
                                R"("id":"b","star":30,"toplv":15,"loginTime":-1)",
                                R"("id":"c","star":31,"toplv":1,"loginTime":8)"});
  // Sorting twice must not add the ids again. Equal stars are decided by the higher toplv, so b
  // with 15 comes before a with 12. Logins go from the lowest time up, with -1 at the end.
  list.sort();
  list.sort();
  EXPECT_THAT(list.starOrder, ElementsAre("c", "b", "a"));
  EXPECT_THAT(list.loginOrder, ElementsAre("a", "c", "b"));
}

TEST(FriendsList, MarksWhoIsNew) {
  FriendsList list;
  list.setData(friendsOf({R"("id":"a")", R"("id":"b")"}));
  EXPECT_EQ(list.get("a")->getIsNewFriend(), 0);  // nothing to compare with
  list.setNewFriend("b", 5);
  // Marking an id that is not in the list does nothing.
  list.setNewFriend("none", 5);
  // Who is in both lists keeps the mark, so b stays at 5. Who is only in the new one gets 1, and
  // who is missing from it is removed.
  list.setData(friendsOf({R"("id":"b")", R"("id":"c")"}));
  EXPECT_FALSE(list.has("a"));
  EXPECT_EQ(list.get("b")->getIsNewFriend(), 5);
  EXPECT_EQ(list.get("c")->getIsNewFriend(), 1);
  list.setData(FriendsList());
  EXPECT_TRUE(list.playerMap.empty());
}

TEST(FriendsListOther, SaysWhoseFriendsTheyAre) {
  FriendsListOther list;
  EXPECT_FALSE(readBody(list, R"({"optid":"o"})"));
  // Here the array is expected under player, so an object in its place fails even though the optid
  // is there.
  EXPECT_FALSE(readBody(list, R"({"optid":"o","player":{}})"));
  EXPECT_TRUE(readBody(list, R"({"optid":"o","player":[)" + playerJson(R"("id":"a")") + "]}"));
  EXPECT_EQ(list.optid, "o");
  EXPECT_TRUE(list.has("a"));
}

TEST(FriendsSts, ForgetsEveryFiveHours) {
  FriendsSts sts;
  sts.init(1000);
  // Sending energy and sending an invitation to add are kept apart, so the first doesn't set the
  // second.
  sts.setSendEnegy("a", true);
  EXPECT_FALSE(sts.isSendAdd("a"));
  sts.setSendAdd("a", true);
  sts.updata(18999);
  EXPECT_TRUE(sts.isSendAdd("a"));
  // Five hours are 18000 seconds, so the reset is due at 1000 + 18000 = 19000 and not a second
  // earlier. The next one is then set to 19000 + 18000 = 37000.
  sts.updata(19000);
  EXPECT_FALSE(sts.isSendAdd("a"));
  EXPECT_EQ(sts.resetTime, 37000);
}

}  // namespace
