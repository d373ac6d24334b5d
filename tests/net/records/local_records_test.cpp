/*
 * These tests pin down the records that the game keeps as text: tools, level results, clocks,
 * notification counts, stage rewards and opened pages. Most of them parse a text, change the
 * record and compare what it writes, so a change of format or of clean-up rules shows at once.
 * Where a result depends on the time, the clock is set first, through FreshLogic or the engine's
 * test clock, and the latter is switched back to the real one afterwards.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "net/packed_integers.h"
#include "net/records/func_time_rec.h"
#include "net/records/page_open_rec.h"
#include "net/records/pass_list_rec.h"
#include "net/records/push_rec.h"
#include "net/records/stage_reward.h"
#include "net/records/time_rec.h"
#include "tests/logic/fresh_logic.h"

namespace {

// Expects encode to succeed, so it does not suit a record that refuses to write, such as an empty
// StageReward.
std::string textOf(Serialization& record) {
  std::string text;
  EXPECT_TRUE(record.encode(text));
  return text;
}

// --- Tools ---

TEST(Tools, ReadsAnyTextAndWritesWhatIsLeft) {
  // Empty parts between separators are skipped, so "5##7" reads as id 5 with count 7. A missing,
  // negative or unreadable time becomes 0, and entries whose count is not positive are not
  // written.
  for (const auto& [text, written] :
       std::map<std::string, std::string>{{"5#3,24#1#99,24#1#3699,,7", "5#3#0,24#1#99,24#1#3699"},
                                          {"5##7", "5#7#0"},
                                          {"5#1#-4,5#2#x", "5#1#0,5#2#0"},
                                          {"5#0#1,6#-2", ""},
                                          {"x#y#z", ""},
                                          {"", ""}}) {
    Tools tools;
    // This tool must be gone after parsing, even after an empty text: parse replaces the list and
    // does not add to it.
    tools.addTool(1, 1, 0);
    EXPECT_TRUE(tools.parse(text));
    EXPECT_EQ(textOf(tools), written) << text;
  }
}

TEST(Tools, AddsAndTakesAway) {
  struct Case {
    const char* before;
    int id, delta, time, result;
    const char* after;
  };
  // Id 5 has one entry whose count is changed, held between 0 and the greatest int, and the result
  // is the new count. Id 24 gets one entry of count 1 for each piece, with its own time: adding 2
  // at 60 makes two entries and returns 1. Taking one away with time 0 removes the oldest; with
  // another time it removes the entry of that time, or nothing if there is none.
  const Case cases[] = {
      {"5#3#0", 5, 2, 0, 5, "5#5#0"},
      {"5#3#0", 5, -10, 0, 0, ""},
      {"5#2147483647#0", 5, 1, 0, 2147483647, "5#2147483647#0"},
      {"", 5, 2, 9, 2, "5#2#9"},
      {"", 5, -2, 9, 0, ""},
      {"24#1#50", 24, 2, 60, 1, "24#1#50,24#1#60,24#1#60"},
      {"24#1#50", 24, 0, 60, 0, "24#1#50"},
      {"24#1#70,24#1#50,24#1#60", 24, -1, 0, 0, "24#1#70,24#1#60"},   // the oldest
      {"24#1#70,24#1#50,24#1#60", 24, -1, 60, 0, "24#1#70,24#1#50"},  // the one of this time
      {"24#1#70", 24, -1, 60, 0, "24#1#70"},
      {"", 24, -1, 0, 0, ""},
  };
  for (const Case& c : cases) {
    Tools tools;
    tools.parse(c.before);
    EXPECT_EQ(tools.addTool(c.id, c.delta, c.time), c.result) << c.before << ' ' << c.delta;
    EXPECT_EQ(textOf(tools), c.after) << c.before << ' ' << c.delta;
  }
}

TEST(Tools, AUsedUpEntryHidesNoOther) {
  Tools tools;
  // Makes two entries with time 50. The used-up one stays in the list with count 0, so the kinds
  // remain 2, and getToolNumb must look past it to find the other.
  tools.addTool(24, 2, 50);
  tools.addTool(24, -1, 0);
  EXPECT_EQ(tools.getToolKinds(), 2);
  EXPECT_EQ(tools.getToolNumb(24), 1);
  tools.addTool(24, -1, 0);
  EXPECT_EQ(tools.getToolNumb(24), 0);
  EXPECT_EQ(tools.getToolCfg(1)->time, 50);
  EXPECT_EQ(tools.getToolCfg(2), nullptr);
  EXPECT_EQ(tools.getToolCfg(-1), nullptr);
}

TEST(Tools, CleansUpByTheClock) {
  constexpr int t = 1'000'000;
  struct Case {
    int server, local;
    const char* after;
  };
  // Entries of id 24 last a day: at t + 86400 the first one is still kept, one second later it
  // goes, while the one from t + 3600 stays. The server's clock is used when it is set, otherwise
  // the local one; with neither, both entries of 24 go. Those that remain are written behind the
  // other tools, though they came first in the text.
  for (const Case& c : {Case{t + 86401, 0, "5#3#0,24#1#1003600"},
                        {t + 86400, 0, "5#3#0,24#1#1000000,24#1#1003600"},
                        {0, t + 86401, "5#3#0,24#1#1003600"},
                        {0, 0, "5#3#0"}}) {
    FreshLogic logic;
    logic->serverClock = c.server;
    logic->localClock = c.local;
    Tools tools;
    tools.parse("24#1#1000000,24#1#1003600,6#0#0,5#3#0");
    tools.delNumbzero();
    EXPECT_EQ(textOf(tools), c.after);
  }
}

// --- PassListRec ---

TEST(PassListRec, KeepsTwentyBytesALevel) {
  // The length is passed because the literal contains zero bytes, at the first of which a plain C
  // string would end.
  const std::string two(
      "\x02\0\0\0\xe8\x03\0\0\x03\0\0\0\x01\0\0\0\xff\xff\xff\xff"
      "\x01\x02\0\0\xff\xff\xff\x7f\x01\0\0\0\x07\0\0\0\0\0\0\0",
      40);
  PassListRec list;
  ASSERT_TRUE(list.parse(two));
  ASSERT_EQ(list.records.size(), 2u);
  const PassRec* record = list.findPassrec(2);
  ASSERT_NE(record, nullptr);
  EXPECT_EQ(record->getScore(), 1000);
  EXPECT_EQ(record->getStar(), 3);
  EXPECT_EQ(record->getPassNumb(), 1);
  EXPECT_EQ(record->getisUp(), -1);
  EXPECT_EQ(list.findPassrec(513)->getScore(), std::numeric_limits<int>::max());
  EXPECT_EQ(list.findPassrec(3), nullptr);
  EXPECT_EQ(textOf(list), two);

  // 39 bytes are no multiple of 20, so the text is refused before the list is touched.
  EXPECT_FALSE(list.parse(two.substr(1)));
  EXPECT_EQ(list.records.size(), 2u);
  // The same level twice gives one record.
  EXPECT_TRUE(list.parse(two.substr(0, 20) + two.substr(0, 20)));
  EXPECT_EQ(list.records.size(), 1u);
  // An empty text is a valid list without results and clears the old one.
  EXPECT_TRUE(list.parse(""));
  EXPECT_TRUE(list.records.empty());
}

// The server refuses every upload that holds such a one.
TEST(PassListRec, LeavesOutResultsThatCannotBeTrue) {
  // Levels from 1 to 100000 are kept, and neither stars nor score may be negative; 67 stars are
  // too many.
  const struct {
    int level, stars, score;
    bool isKept;
  } cases[] = {{1, 0, 0, true},   {100'000, 3, 5, true}, {0, 3, 5, false}, {100'001, 3, 5, false},
               {2, 67, 5, false}, {2, -1, 5, false},     {2, 3, -5, false}};
  for (const auto& [level, stars, score, isKept] : cases) {
    SCOPED_TRACE(testing::Message() << level << '#' << stars << '#' << score);
    // The packed order is level, score, stars, while the server's text below has level, stars,
    // score.
    const std::string good = packIntegers({7, 2, 1, 1, 0}), one = packIntegers({level, score, stars, 1, 0});
    PassListRec list;
    EXPECT_TRUE(list.parse(one + good));
    EXPECT_EQ(list.records.size(), isKept ? 2u : 1u);
    // Bad records are dropped one by one, but if nothing is left of a text that had some, parse
    // fails.
    EXPECT_EQ(list.parse(one), isKept) << "a file without any other is damaged";
    EXPECT_TRUE(list.parse2(engine::fillText("%d#%d#%d,7#2#1", {level, stars, score})));
    EXPECT_EQ(list.records.size(), isKept ? 2u : 1u);
  }
}

TEST(PassListRec, ReadsTheServersForm) {
  PassListRec list;
  // Level 1 comes twice, and its first result stays. The text has no number of passes and no
  // upload mark, so both are set to 1. Unlike parse, parse2 refuses an empty text and keeps the
  // list.
  EXPECT_TRUE(list.parse2("1#3#500,2#3,1#1#900,7#2#x"));
  ASSERT_EQ(list.records.size(), 2u);
  const PassRec* record = list.findPassrec(1);
  EXPECT_EQ(record->getStar(), 3);
  EXPECT_EQ(record->getScore(), 500);
  EXPECT_EQ(record->getPassNumb(), 1);
  EXPECT_EQ(record->getisUp(), 1);
  EXPECT_FALSE(list.parse2(""));
  EXPECT_EQ(list.records.size(), 2u);
}

// --- The records in JSON ---

TEST(TimeRec, ReadsAndWritesItsClocks) {
  // The last value is the greatest 64-bit unsigned number, which would be lost in a signed or
  // floating-point field.
  const std::string saved =
      R"({"tm_start":1,"tm_pre":2,"tm_enegy":3,"tm_zdenegy":4,"tm_allplay":5,"tm_branch":6,"st_cloud":7,)"
      R"("tm_share":8,"tm_focus":9,"tm_xgsec":10,"tm_xgday":11,"xgcount":12,"tm_unlimitenegy":13,"tm_shopreset":14,)"
      R"("tm_nettime":15,"tm_hdranktip":18446744073709551615})";
  TimeRec rec;
  EXPECT_TRUE(rec.parse(saved));
  EXPECT_EQ(textOf(rec), saved);

  // A text that ends before "tm_nettime" still reads, and tm_hdranktip then has its default of 1.
  TimeRec older;
  EXPECT_TRUE(older.parse(saved.substr(0, saved.find(",\"tm_nettime")) + '}'));
  EXPECT_EQ(older.gettm_hdranktip(), 1u);

  // Keys are read in a fixed order up to the first required one that is missing. The values read
  // before it stay in the record although parse returns false.
  TimeRec cut;
  EXPECT_FALSE(cut.parse(R"({"tm_start":1,"tm_pre":2,"tm_allplay":5})"));
  EXPECT_EQ(cut.gettm_pre(), 2u);
  EXPECT_EQ(cut.gettm_allplay(), 0u);  // comes after the missing "tm_enegy"
}

TEST(FuncTimeRec, AddsToItsStamps) {
  FuncTimeRec rec;
  EXPECT_EQ(textOf(rec), "{}");
  // Only whole numbers that fit an int are taken: 1.5, 2147483648 (one above the greatest int) and
  // the string "1" are passed over without an error. The second parse changes "a" and leaves
  // "b_req_e", and the keys are written in sorted order.
  EXPECT_TRUE(rec.parse(R"({"b_req_e":-5,"c":1.5,"d":2147483648,"e":"1","a":7})"));
  EXPECT_TRUE(rec.parse(R"({"a":8})"));
  EXPECT_EQ(textOf(rec), R"({"a":8,"b_req_e":-5})");
}

TEST(LocalRecords, SayWhoCouldNotRead) {
  std::vector<std::string> lines;
  // The sink refers to the local vector, so it must be taken out before the test ends. The number
  // in a line is 0 when the text is valid JSON but not an object.
  engine::setLogSink([&](const engine::LogLine& line) { lines.push_back(line.text); });
  EXPECT_FALSE(TimeRec().parse("[]"));
  EXPECT_FALSE(FuncTimeRec().parse(""));
  EXPECT_FALSE(PushRec().parse("{"));
  engine::setLogSink({});
  EXPECT_THAT(lines, testing::ElementsAre("TimeRec::parse Error 0\n", "FuncTimeRec::parse Error 1\n",
                                          "PushRec::parse Error 4\n"));
}

// --- PushRec ---

TEST(PushRec, ReadsAndWrites) {
  PushRec rec;
  EXPECT_EQ(textOf(rec),
            R"({"max":4,"curr":0,"day":0,"tm_push_enegy":0,"tm_push_fruit":0,"tm_push_enegy_nextday":0})");
  const std::string saved =
      R"({"max":5,"curr":-1,"day":43000,"tm_push_enegy":7,"tm_push_fruit":8,"tm_push_enegy_nextday":9})";
  EXPECT_TRUE(rec.parse(saved));
  EXPECT_EQ(textOf(rec), saved);
  EXPECT_FALSE(rec.parse(R"({"max":6,"curr":1})"));
}

TEST(PushRec, CountsADaysNotifications) {
  engine::setTestClock(FreshLogic::kNow * 1000LL);
  // The day is the years since 1900 times 365 plus the day of the year from 0: for 13 September
  // 2020 that is 120 and 256.
  EXPECT_EQ(PushRec::dayday(), uint64_t{120 * 365 + 256});
  struct Case {
    int curr;
    bool today;
    int waiting;  // of those counted, not shown yet
    int leftOnAdd, leftOnClean;
  };
  // Four are allowed a day. check_when_add gives 4 - curr, so 3 leaves 1. check_when_clean first
  // takes back those still waiting: 3 with 2 waiting leaves 4 - 1 = 3. Both results stay within 0
  // and 4, and a count from another day is dropped.
  for (const Case& c : {Case{3, true, 0, 1, 1},
                        {3, true, 2, 1, 3},
                        {1, true, 2, 3, 4},
                        {9, true, 0, 0, 0},
                        {-7, true, 0, 4, 4},
                        {4, false, 0, 4, 4}}) {
    PushRec rec;
    rec.curr = c.curr;
    rec.day = c.today ? PushRec::dayday() : 1;
    // A time equal to now counts as shown; a notification waits only if its time is later.
    rec.settm_push_enegy(FreshLogic::kNow + (c.waiting > 0 ? 1 : 0));
    rec.settm_push_fruit(FreshLogic::kNow + (c.waiting > 1 ? 1 : 0));
    // The copy is made before any check, because a check can change the count and the day.
    PushRec other = rec;
    EXPECT_EQ(rec.check_when_add(), c.leftOnAdd);
    EXPECT_EQ(rec.check(), c.leftOnAdd > 0);
    EXPECT_EQ(other.check_when_clean(), c.leftOnClean);
    EXPECT_EQ(other.day, PushRec::dayday());
  }
  engine::useRealClock();
}

// --- StageReward, PageOpenRec ---

TEST(StageReward, ReadsAndWrites) {
  StageReward rewards;
  std::string text = "old";
  // With no entries encode returns false, but it still empties the text it was given.
  EXPECT_FALSE(rewards.encode(text));
  EXPECT_EQ(text, "");
  // The first value of a stage holds, so "3#0" changes nothing, and "4" without a value is
  // dropped.
  EXPECT_TRUE(rewards.parse("12#1,3#1,3#0,4"));
  rewards.set(5, 0);
  EXPECT_EQ(textOf(rewards), "3#1,5#0,12#1,");
  EXPECT_EQ(rewards.isGet(3), 1);
  EXPECT_EQ(rewards.isGet(4), 0);
}

TEST(PageOpenRec, ReadsAndWritesPairsOfDigits) {
  PageOpenRec pages;
  // The digits are read in pairs of id and state: 2-1, 1-0, and a last 2 without a partner, which
  // is dropped. They are written in order of id.
  pages.parse("21102");
  EXPECT_EQ(textOf(pages), "1021");
  pages.addIdState(2, 5);  // keeps its first state
  // Page 12, like state 10 below, has two digits and would shift the pairs behind it. Such an
  // entry works in memory but is not written.
  pages.addIdState(12, 1);
  pages.addIdState(3, 10);
  pages.addIdState(4, 1);
  EXPECT_EQ(pages.getStateById(12), 1);
  EXPECT_EQ(textOf(pages), "102141");  // what would spoil the others is left out
  pages.parse("1110");
  EXPECT_EQ(pages.getStateById(1), 1);
  EXPECT_EQ(pages.getStateById(2), 0);
}

}  // namespace
