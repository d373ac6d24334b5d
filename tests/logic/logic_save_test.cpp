/*
 * Checks how the central logic writes its records to files and reads them back, including damaged
 * records, failed writes, unreadable files and a process killed while saving. The fixture gives a
 * test its own FreshLogic and gathers the log texts in lines, so both the folder and what was
 * reported can be checked. File contents are Base64: saved() decodes them, savefile() encodes by
 * itself, and logic.folder.put takes text that is already encoded.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <regex>

#include "engine/base/log.h"
#include "logic/record_arrived.h"
#include "source/pelora/core/encoding.h"
#include "tests/logic/fresh_logic.h"

namespace {

using testing::Contains;

struct LogicSave : testing::Test {
  // The sink holds a pointer to this fixture, so the destructor has to take it out before lines is
  // gone. Anything FreshLogic logs while it is being built comes too early for lines.
  LogicSave() {
    engine::setLogSink([this](const engine::LogLine& line) { lines.push_back(line.text); });
  }
  ~LogicSave() override { engine::setLogSink({}); }

  // What a save file says; "" when there is none.
  static std::string saved(const std::string& name) {
    return pelora::base64Decode(engine::files().read(name).value_or(""));
  }
  static std::vector<std::string> names() { return engine::listFolder(engine::files().writableFolder()); }

  FreshLogic logic;
  std::vector<std::string> lines;
};

TEST_F(LogicSave, FilesHoldTheRecordsTextAndNothingElse) {
  logic->player.setSessionkey("secret");
  EXPECT_TRUE(logic->saveplayer());
  std::string text;
  logic->player.encode(text);
  EXPECT_EQ(saved("player.dt"), text);
  // The session key is part of the player in memory, but encode leaves it out, and the file holds
  // just what encode gives.
  EXPECT_EQ(text.find("secret"), text.npos);

  // Kinds run from 1 to 18; the numbers on either side are refused and must leave no file behind.
  EXPECT_FALSE(logic->__savefile(0));
  EXPECT_FALSE(logic->__savefile(19));
  EXPECT_THAT(names(), testing::ElementsAre("player.dt"));
}

TEST_F(LogicSave, FullPathsAreUsedAsTheyStand) {
  const std::string path = engine::files().writableFolder() + "one.dt";
  EXPECT_TRUE(logic->savefile(path, "text", true));
  std::string text;
  EXPECT_TRUE(logic->loadfile(path, text, true));
  EXPECT_EQ(text, "text");
  EXPECT_TRUE(logic->loadfile("one.dt", text, false));
}

TEST_F(LogicSave, AFailedSaveSaysSoAndLeavesTheOldFile) {
  logic->savefile("one.dt", "old", false);
  EXPECT_FALSE(logic->savefile("none/one.dt", "new", false));
  EXPECT_THAT(lines, Contains("Logic::savefile error. none/one.dt"));
  std::string text = "as it was";
  EXPECT_FALSE(logic->loadfile("none/one.dt", text, false));
  EXPECT_EQ(text, "as it was");
  EXPECT_THAT(lines, Contains("Logic::loadfile fail none/one.dt"));
  EXPECT_EQ(saved("one.dt"), "old");
}

TEST_F(LogicSave, WhatCouldNotBeWrittenIsTriedAgain) {
  logic->savefile("one.dt", "old", false);
  const std::string path = engine::files().writableFolder() + "one.dt";
  // A folder now has the file's name, so no write can succeed until that folder is removed.
  ASSERT_TRUE(engine::removeFile(path) && engine::createFolder(path + "/in the way"));
  EXPECT_FALSE(logic->savefile("one.dt", "new", false));
  EXPECT_FALSE(logic->savefile("one.dt", "newest", false));
  // This attempt fails too and must keep the text. Of the two refused saves the last one counts,
  // so "newest" is written once the way is free.
  logic->saveWhatWaits();
  ASSERT_TRUE(engine::removeFolder(path));
  logic->saveWhatWaits();
  EXPECT_EQ(saved("one.dt"), "newest");
  logic->savefile("one.dt", "later", false);
  // Nothing may be waiting any more, or the older "newest" would overwrite "later".
  logic->saveWhatWaits();
  EXPECT_EQ(saved("one.dt"), "later");
}

// The disk gives nothing of it for one start.
TEST_F(LogicSave, AFileThatCanNotBeReadIsLeftAloneUntilItIsWiped) {
  for (const char* name : {"player.dt", "passlist.dt", "one.dt"}) logic->savefile(name, "old", false);
  std::string text;
  rlimit limit{};
  ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &limit), 0);
  // With a soft limit of 0 the process can open no further file, though the files themselves stay
  // intact. The hard limit is kept, because an ordinary process could not raise it again.
  const rlimit none{0, limit.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  for (const char* name : {"player.dt", "passlist.dt", "one.dt"})
    EXPECT_FALSE(logic->loadfile(name, text, false));
  // Has to be restored before saved() opens a file. The checks in the loop are EXPECT, not ASSERT,
  // so that this line is reached.
  setrlimit(RLIMIT_NOFILE, &limit);

  EXPECT_FALSE(logic->saveplayer());
  EXPECT_FALSE(logic->savefile("one.dt", "new", false));
  // The refused saves must not be waiting either, or this call would replace what could not be
  // read.
  logic->saveWhatWaits();
  EXPECT_EQ(saved("player.dt"), "old");
  EXPECT_EQ(saved("one.dt"), "old");

  logic->wipefile("one.dt");
  EXPECT_EQ(saved("one.dt"), "");
  // Frees the player's file for saving again, but not the pass list.
  recordArrived(*Logic::getInstance());
  EXPECT_TRUE(logic->saveplayer());
  EXPECT_FALSE(logic->__savefile(SaveKind::passList)) << "the server's results may lack some of these";
}

TEST_F(LogicSave, ADamagedRecordIsSetAsideAndNotReadByHalf) {
  logic->player.setId("me");
  logic->player.setDiamond(500);
  logic->saveplayer();
  // The text stays valid JSON; one key is just missing under its name. The id is still readable,
  // yet it must not be taken over, which getId() shows below.
  const std::string damaged =
      std::regex_replace(saved("player.dt"), std::regex("\"diamond\""), "\"diamonD\"");
  logic.folder.put("player.dt", pelora::base64Encode(damaged));
  logic.folder.put("passlist.dt", pelora::base64Encode("cut"));
  logic.restart();
  logic->player.setEnegy(7);  // a new player's
  logic->loaddata();
  EXPECT_EQ(logic->player.getId(), "");
  EXPECT_EQ(logic->player.getEnegy(), 7);
  EXPECT_EQ(saved("player.dt.damaged"), damaged);
  EXPECT_EQ(saved("passlist.dt.damaged"), "cut");
  EXPECT_FALSE(engine::files().exists("player.dt"));
}

TEST_F(LogicSave, TheClocksGoIntoTheTimeFile) {
  logic->setPlayDt(1);
  // Start and pre are given in milliseconds and written as whole seconds, cut and not rounded:
  // 2999 becomes 2 and 3999 becomes 3.
  logic->setStartDt(2999);
  logic->setPreDt(3999);
  logic->setEnegyDt(4);
  logic->setbranchDt(5);
  logic->setcloudSt(6);
  logic->setZdEnegyDt(7);
  logic->setXgsec(8);
  logic->setXgday(9);
  logic->setXgcount(10);
  logic->setUnlimittime(11);
  logic->setShopresettime(12);
  logic->timeRec.settm_nettime(13);
  EXPECT_TRUE(logic->savetime());
  const std::string start =
      R"({"tm_start":2,"tm_pre":3,"tm_enegy":4,"tm_zdenegy":7,"tm_allplay":1,"tm_branch":5,"st_cloud":6,"tm_share":0,)"
      R"("tm_focus":0,"tm_xgsec":8,"tm_xgday":9,"xgcount":10,"tm_unlimitenegy":11,"tm_shopreset":12,)";
  EXPECT_EQ(saved("time.dt"), start + R"("tm_nettime":13,"tm_hdranktip":1})");
  // Once the server clock is set, it replaces the net time held in the record, so 14 is written in
  // place of 13.
  logic->serverClock = 14;
  logic->savetime();
  EXPECT_EQ(saved("time.dt"), start + R"("tm_nettime":14,"tm_hdranktip":1})");
}

TEST_F(LogicSave, FirstStartFindsNothing) {
  EXPECT_EQ(logic->loaddata(), 0);
  EXPECT_THAT(lines, Contains("Logic::loadfile fail player.dt"));
  EXPECT_THAT(lines, Contains("Logic::loadfile fail time.dt"));
  EXPECT_FALSE(logic->timeLoaded);
  EXPECT_THAT(names(), testing::ElementsAre("pushrec.dt"));
}

TEST_F(LogicSave, BrokenFilesAreToldAndPassedOver) {
  logic.folder.put("time.dt", "!not Base64!");
  logic.folder.put("player.dt", pelora::base64Encode("{"));
  logic->savefile("functime.dt", "[]", false);
  logic->loaddata();
  EXPECT_FALSE(logic->timeLoaded);
  EXPECT_THAT(lines, Contains(testing::StartsWith("Logic::loaddata Fail format time.dt,")));
  EXPECT_THAT(lines, Contains("Logic::loaddata player.dt,0\n"));
  EXPECT_THAT(lines, Contains("Logic::loaddata Fail format functime.dt,[]\n"));
}

TEST_F(LogicSave, SmallRecordsHaveFilesOfTheirOwn) {
  EXPECT_FALSE(logic->saveStageReward());  // there is nothing to write
  logic->stageReward.set(3, 1);
  EXPECT_TRUE(logic->saveStageReward());
  logic->setPageOpenState(4, 1);
  // An opened page stays open: the 0 does not undo the 1.
  logic->setPageOpenState(4, 0);
  EXPECT_EQ(saved("stagereward.dt"), "3#1,");
  EXPECT_EQ(saved("pageopen.dt"), "41");
  logic.restart();
  logic->loaddata();
  EXPECT_EQ(logic->stageReward.isGet(3), 1);
  EXPECT_TRUE(logic->getPageOpenState(4));
  EXPECT_FALSE(logic->getPageOpenState(5));
}

// What is saved of a record is what was loaded, for every file but the clocks and the daily tasks.
TEST_F(LogicSave, EveryRecordComesBack) {
  const std::string player =
      R"("wxid":"","wxhead":"","toplv":7,"star":1,"treelv":1,"treelength":1,"treeage":1,"treespeed":1,)"
      R"("issign":1,"gold":1,"diamond":1,"fruit":1,"tools":"7#1","starreward":1})";
  // The length must be given, since the text holds zero bytes and would otherwise end at the first
  // one.
  const std::string pass("\x07\0\0\0\x01\0\0\0\x02\0\0\0\x01\0\0\0\x01\0\0\0", 20);
  struct File {
    int kind;  // 0: has an operation of its own
    const char* name;
    std::string text;
    std::string kept;  // the part that must be there again
  };
  const File files[] = {
      {1, "player.dt", R"({"id":"me",)" + player, R"("id":"me")"},
      {2, "passlist.dt", pass, pass},
      {3, "friendlist.dt", R"([{"id":"f1",)" + player + ']', R"("id":"f1")"},
      {4, "autofriendlist.dt", R"([{"id":"f2",)" + player + ']', R"("id":"f2")"},
      {5, "branchlist.dt", pass.substr(0, 12), pass.substr(0, 12)},
      {7, "functime.dt", R"({"a":5})", R"({"a":5})"},
      {8, "fruitshop.dt", "1#2#3#1,", "1#2#3#1"},
      {9, "invitefriendlist.dt", "u1~h~1#0~5,", "u1~h~1#0~5,"},
      {10, "ranklist.dt", R"([{"id":"r1"}])", R"("id":"r1")"},
      {12, "tasktime.dt", R"({"eventId":5,"targetNum":6})", R"("eventId":5,"targetNum":6)"},
      {13, "gamemedal.dt", R"({"medal":"3#1"})", "3#1"},
      {14, "chargeinfo.dt", "600,1,7,99~", "600,1,7,99"},
      {15, "ranksplist.dt", R"([{"id":"r2"}])", R"("id":"r2")"},
      {16, "gametreeup.dt", R"({"treeuptime":5})", R"("treeuptime":5)"},
      {17, "fxlvdata.dt", R"({"result":0,"data":[{"lv":2,"score":7}]})", R"("lv":2,"score":7)"},
      {18, "lynumdata.dt", R"({"data":[{"id":"f1","num":2}]})", R"("id":"f1","num":2)"},
      {0, "skininfo.dt", R"({"optid":"me","info":[{"id":5,"type":1,"status":2}]})",
       R"({"id":5,"type":1,"status":2)"},
      {0, "feetool.dt", "600#1#2#abc#3#4;;", "600#1#2#abc#3#4"},
      {0, "actioninfo.dt", "10#3600#2#3#1#1#2#0", "10#3600#2#3#1#1#2#0"},
  };
  for (const File& file : files) logic.folder.put(file.name, pelora::base64Encode(file.text));
  logic->loaddata();
  logic->loadSkinInfo();
  for (const File& file : files) {
    // With the loaded file gone, what is read below can come only from the records in memory.
    engine::removeFile(engine::files().writableFolder() + file.name);
    if (file.kind > 0) {
      EXPECT_TRUE(logic->__savefile(file.kind)) << file.name;
    }
  }
  logic->saveSkinInfo();
  logic->saveFeeTool(0);
  logic->saveActionData();
  for (const File& file : files) EXPECT_THAT(saved(file.name), testing::HasSubstr(file.kept)) << file.name;
  EXPECT_TRUE(logic->loadFeeTool(0));
  EXPECT_TRUE(logic->loadActionData());
}

// Another process saves without end and is killed at any moment.
TEST_F(LogicSave, AKillLeavesEveryFileWhole) {
  // A long name makes player.dt big, so that its write takes time and a kill can fall into it.
  logic->player.setName(std::string(200000, 'n'));
  std::map<std::string, std::string> whole;
  for (int kind = 1; kind <= 18; ++kind) logic->__savefile(kind);
  for (const std::string& name : names()) whole[name] = saved(name);
  ASSERT_TRUE(whole.contains("player.dt"));

  for (int round = 0; round < 20; ++round) {
    const pid_t saver = fork();
    ASSERT_NE(saver, -1);
    if (saver == 0) {
      // The inherited sink would go on adding to the child's copy of lines for as long as the
      // child runs.
      engine::setLogSink([](const engine::LogLine&) {});
      // Goes round 1 to 18 without end, as 18 % 18 + 1 is 1, so the child never returns into the
      // test framework.
      for (int kind = 1;; kind = kind % 18 + 1) logic->__savefile(kind);
    }
    // The kill comes a little later each round, from 500 microseconds in the first to 500 + 397 *
    // 19 = 8043 in the last.
    usleep(static_cast<useconds_t>(500 + 397 * round));
    kill(saver, SIGKILL);
    // The child must be gone before the files are read. It saves the same records as the parent
    // did, so each file must still equal its first text.
    waitpid(saver, nullptr, 0);
    // Compared with == inside ASSERT_TRUE, which keeps a failure from printing all 200000 letters.
    for (const auto& [name, text] : whole) ASSERT_TRUE(saved(name) == text) << name;
  }
}

}  // namespace
