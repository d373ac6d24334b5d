/*
 * These tests fix the player's save text and the rules that its values keep. Parsing reads the
 * required keys in a set order and stops at the first that fails, takes optional keys if they fit,
 * and builds the tool list at the end. The later tests change values through the methods that hold
 * them within bounds, some of which come from the logic object, and check that money reaches the
 * save and the listeners.
 */
#include "net/records/player_info.h"

#include <gtest/gtest.h>

#include "framework/names/events.h"
#include "tests/logic/fresh_logic.h"

namespace {

// Every key that a save file has, in its order, each with a value of its own.
constexpr const char* kSaved =
    R"({"id":"a123","name":"小明","wxid":"w","wxhead":"h","toplv":5,"star":6,"treelv":7,"treelength":8,"treeage":9,)"
    R"("treespeed":10,"issign":11,"gold":12,"fruit":13,"diamond":14,"tools":"5#3#0,24#1#99","treefruit":16,)"
    R"("enegy":17,"helperlimit":18,"bindreward":19,"starreward":20,"loginTime":21,"housefull":22,"hearty":23,)"
    R"("swmusic":24,"sweffect":25,"swnotice":26,"signtime":27,"signdays":28,"lastlogintime":29,"isnewfriend":30,)"
    R"("createDay":"2019-03-05 10:11:12","contsign":32,"lastAutoOpenContinue":"c","lastAutoOpenLogin":"l",)"
    R"("fxtoplv":35,"lybtime":36,"tellphone":37,"sessionkey":"","iswxfd":39})";

// The least that reads: all required keys.
std::string player(const std::string& changed = "") {
  // The extra text goes right before the closing brace, so it has to start with a comma.
  return R"({"id":"1","wxid":"","wxhead":"","toplv":1,"star":1,"treelv":1,"treelength":1,"treeage":1,"treespeed":1,)"
         R"("issign":1,"gold":1,"diamond":1,"fruit":1,"tools":"7#1","starreward":1)" +
         changed + '}';
}

// The part must include its comma, or the rest would be invalid JSON and fail for the wrong
// reason. If it is not found, erase throws after the failed check.
std::string without(std::string text, const std::string& part) {
  const size_t start = text.find(part);
  EXPECT_NE(start, text.npos) << part;
  return text.erase(start, part.size());
}

TEST(PlayerInfo, ReadsAndWritesItsSaveTextToTheByte) {
  PlayerInfo info;
  // The session key and the login days are not in the saved text. Parsing must leave both as they
  // are, and the key is written as an empty string even when it is set.
  info.setSessionkey("secret");
  info.setlogindays(3);
  ASSERT_TRUE(info.parse(kSaved));
  std::string text;
  ASSERT_TRUE(info.encode(text));
  EXPECT_EQ(text, kSaved);
  EXPECT_EQ(info.getSessionkey(), "secret");
  EXPECT_EQ(info.getlogindays(), 3);
  EXPECT_EQ(info.toolList.getToolNumb(5), 3);
  // The tools are written from the list as it is now, not from the text that was read.
  info.toolList.addTool(5, 1, 0);
  info.encode(text);
  EXPECT_NE(text.find("5#4#0,24#1#99"), text.npos);
}

TEST(PlayerInfo, NewOneHasItsDefaults) {
  std::string text;
  // The tree level, the three switches and fxtoplv start at 1; the other numbers start at 0.
  PlayerInfo().encode(text);
  EXPECT_EQ(
      text,
      R"({"id":"","name":"","wxid":"","wxhead":"","toplv":0,"star":0,"treelv":1,"treelength":0,"treeage":0,)"
      R"("treespeed":0,"issign":0,"gold":0,"fruit":0,"diamond":0,"tools":"","treefruit":0,"enegy":0,)"
      R"("helperlimit":0,"bindreward":0,"starreward":0,"loginTime":0,"housefull":0,"hearty":0,"swmusic":1,)"
      R"("sweffect":1,"swnotice":1,"signtime":0,"signdays":0,"lastlogintime":0,"isnewfriend":0,)"
      R"("createDay":"","contsign":0,"lastAutoOpenContinue":"","lastAutoOpenLogin":"","fxtoplv":1,"lybtime":0,)"
      R"("tellphone":0,"sessionkey":"","iswxfd":0})");
}

TEST(PlayerInfo, StopsAtTheFirstRequiredKeyThatFails) {
  // The keys in the order of reading, with the values of player() and whether they are needed.
  const char* required[] = {R"("id":"1",)",      R"("wxid":"",)",     R"("wxhead":"",)",    R"("toplv":1,)",
                            R"("star":1,)",      R"("treelv":1,)",    R"("treelength":1,)", R"("treeage":1,)",
                            R"("treespeed":1,)", R"("issign":1,)",    R"("gold":1,)",       R"("diamond":1,)",
                            R"("fruit":1,)",     R"("tools":"7#1",)", R"(,"starreward":1)"};
  for (const char* key : required) {
    PlayerInfo info;
    info.setGold(50);
    // This tool shows whether the list was touched: after a failure it must still be there, and
    // tool 7 of the text must not.
    info.toolList.addTool(4, 2, 0);
    EXPECT_FALSE(info.parse(without(player(), key))) << key;
    EXPECT_EQ(info.toolList.getToolNumb(4), 2) << key;  // the list is built last
    EXPECT_EQ(info.toolList.getToolNumb(7), 0) << key;
  }
  PlayerInfo info;
  info.setGold(50);
  // A failed parse does not restore the record. Keys before "issign" already have their new values
  // and those after it their old ones, so a caller cannot take the player as unchanged.
  EXPECT_FALSE(info.parse(without(player(), R"("issign":1,)")));
  EXPECT_EQ(info.getToplv(), 1);  // read before
  EXPECT_EQ(info.getGold(), 50);  // not read any more
  // A value of the wrong type counts as a missing key.
  EXPECT_FALSE(info.parse(R"({"id":"1","wxid":7})"));
}

TEST(PlayerInfo, OptionalKeysNeverFailAndTheTreeStartsAtOne) {
  PlayerInfo info;
  info.setloginTime(8);
  // Optional values of the wrong type are passed over, and the old value stays, here 8 for the
  // login time. "logindays" and "fruitst" are read when present, though they are not written.
  EXPECT_TRUE(info.parse(player(R"(,"loginTime":"x","enegy":"x","name":4,"logindays":6,"fruitst":7)")));
  EXPECT_EQ(info.getloginTime(), 8u);
  EXPECT_EQ(info.getName(), "");
  EXPECT_EQ(info.getlogindays(), 6);
  EXPECT_EQ(info.getFruitst(), 7);

  // Puts a minus before the three values. Each -1 is raised to 1, hence the sum of 3.
  std::string low = player();
  for (const char* key : {"\"treelv\":", "\"treelength\":", "\"treeage\":"})
    low.insert(low.find(key) + strlen(key), "-");
  EXPECT_TRUE(info.parse(low));
  EXPECT_EQ(info.getTreeLv() + info.getTreelength() + info.getTreeage(), 3);
}

TEST(PlayerInfo, ClearingKeepsWhatBelongsToTheDevice) {
  PlayerInfo info;
  info.parse(kSaved);
  // Most of the values set here are not in the save text, so a comparison of texts would not show
  // whether they survive. They are checked one by one.
  info.setZdEnegy(2);
  info.setHead("head");
  info.setlogindays(4);
  info.setNpcdays(5);
  info.setGrabNpcday(6);
  info.setSessionkey("s");
  info.setError(77);
  info.clearPlayerDataExcEnegy();
  EXPECT_EQ(info.getEnegy(), 17);
  EXPECT_EQ(info.getZdEnegy(), 2);
  EXPECT_EQ(info.getHead(), "head");
  EXPECT_EQ(info.getLastLoginTime(), 29u);
  EXPECT_EQ(info.getlogindays(), 4);
  EXPECT_EQ(info.getNpcdays(), 5);
  EXPECT_EQ(info.getGrabNpcday(), 6);
  EXPECT_EQ(info.getError(), 77);
  EXPECT_EQ(info.getSessionkey(), "");

  // This one also clears the energy. The last login time is set to 0 by hand, since it may outlast
  // the clearing and would then make the texts differ.
  info.clearPlayerData();
  info.setLastLoginTime(0);
  std::string text, fresh;
  info.encode(text);
  PlayerInfo().encode(fresh);
  EXPECT_EQ(text, fresh);
}

TEST(PlayerInfo, ValuesStayWithinTheirBounds) {
  FreshLogic logic;
  logic->setEnegyMax(25);
  logic->setLvLimit(2);
  PlayerInfo& info = logic->player;
  constexpr int kMost = std::numeric_limits<int>::max();

  // The steps build on each other: 0 + 24 = 24, then 29 is cut to 25, then -5 is raised to 0, and
  // the greatest int is cut to 25 again.
  for (const auto& [n, lives] : {std::pair{24, 24}, {5, 25}, {-30, 0}, {kMost, 25}}) {
    info.addEnegy(n);
    EXPECT_EQ(info.getEnegy(), lives);
  }
  EXPECT_TRUE(info.isfullEnegy());
  // The second kind of energy has a fixed maximum of 3, whatever setEnegyMax was given.
  for (const auto& [n, energy] : {std::pair{2, 2}, {5, 3}, {-9, 0}}) {
    info.addZdEnegy(n);
    EXPECT_EQ(info.getZdEnegy(), energy);
    EXPECT_EQ(info.isfullZdEnegy(), energy == 3);
  }
  // The limit is 2 and the tree starts at 1, so one step works and the next is refused without a
  // change.
  EXPECT_TRUE(info.lvup());
  EXPECT_FALSE(info.lvup());
  EXPECT_EQ(info.getTreeLv(), 2);
}

TEST(PlayerInfo, MoneyIsSavedAtOnceAndNeverNegative) {
  FreshLogic logic;
  int events = 0;
  // The comma expression counts the event and returns 0 to the sender.
  logic->addEventListener(Event::goodsChanged, 0, "", nullptr,
                          [&](int, int, int, const std::string&) { return ++events, 0; });
  logic->player.setGold(20);
  logic->player.addGold(-50);
  logic->player.addFruit(7);
  logic->player.addDiamond(std::numeric_limits<int>::max());
  logic->player.addDiamond(1);
  // Events are posted and arrive when the queue runs. Each of the four add calls sends one, even
  // where the amount was cut, and setGold sends none.
  EXPECT_EQ(events, 0);
  engine::runPosted();
  EXPECT_EQ(events, 4);
  // The new logic knows only what was saved, and nothing here saved by hand, so the add calls must
  // have done it.
  logic.restart();
  logic->loaddata();
  EXPECT_EQ(logic->player.getGold(), 0);
  EXPECT_EQ(logic->player.getFruit(), 7);
  EXPECT_EQ(logic->player.getDiamond(), std::numeric_limits<int>::max());
}

TEST(PlayerInfo, TreeCarriesWhatItsLevelAllows) {
  FreshLogic logic;
  logic.useTree("1,1,0,,100\n");
  PlayerInfo& info = logic->player;
  struct Step {
    int n;
    bool clamped;
    int fruit;
  };
  // The result is true when the amount ends at the maximum or was cut at 0. Reaching exactly 100
  // from 99 therefore gives true, while going from 100 to exactly 0 gives false.
  for (const Step& step :
       {Step{99, false, 99}, {1, true, 100}, {5, true, 100}, {-100, false, 0}, {-1, true, 0}}) {
    EXPECT_EQ(info.addTreeFruit(step.n), step.clamped) << step.n;
    EXPECT_EQ(info.gettreeFruit(), step.fruit);
  }
  EXPECT_EQ(info.getTreeFruitMax(), 100);
  // Without a table row nothing can be added, yet the maximum reads as 1.
  info.setTreeLv(9);  // not in the table
  EXPECT_TRUE(info.addTreeFruit(5));
  EXPECT_EQ(info.gettreeFruit(), 0);
  EXPECT_EQ(info.getTreeFruitMax(), 1);
}

// The last three characters are read as a number up to the first that does not fit: "12a4" gives
// "2a4" and so 2. "1-12" gives -12, so the result can be negative.
TEST(PlayerInfo, PictureNumberIsTheEndOfTheId) {
  for (const auto& [id, number] : std::map<std::string, int>{
           {"1234567", 567}, {"123", 123}, {"12a4", 2}, {"0012", 12}, {"", 0}, {"abc", 0}, {"1-12", -12}})
    EXPECT_EQ(genIdHash(id), number) << id;
  PlayerInfo info;
  EXPECT_EQ(info.getIdHash(), 0);
  info.setId("1234567");
  EXPECT_EQ(info.getIdHash(), 567);
}

TEST(PlayerInfo, CreationDayIsTodayWhenUnknown) {
  engine::setTestClock(FreshLogic::kNow * 1000LL);
  const std::string today = "20200913";
  PlayerInfo info;
  // The date counts only when a space follows it; what stands before the space is used without its
  // dashes. Otherwise the day comes from the clock, which is why the test sets one.
  for (const auto& [created, day] : std::map<std::string, std::string>{{"", today},
                                                                       {"2019-03-05", today},
                                                                       {"2019-03-05 ", "20190305"},
                                                                       {"2019-03-05 10:11:12", "20190305"}}) {
    info.setCreateDay(created);
    EXPECT_EQ(info.getCreateDayDate(), day) << created;
  }
  engine::useRealClock();
}

}  // namespace
