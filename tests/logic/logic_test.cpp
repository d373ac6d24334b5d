/*
 * Covers single duties of the central logic: passing replies on, sound switches, launch timing,
 * failure counts and the choice of login. FreshLogic gives a test its own instance, and replies
 * are handed straight to msgHandler instead of coming from a server.
 */
#include "logic/logic.h"
#include "framework/names/commands.h"

#include <gmock/gmock.h>

#include "framework/main_handler.h"
#include "tests/logic/fresh_logic.h"

namespace {

using testing::ElementsAre;

TEST(Logic, AReplyReachesItsEventBeforeWhoeverAsked) {
  FreshLogic logic;
  std::string heard;
  logic->addEventListener(Command::sign, 0, "", nullptr, [&](int, int value, int, const std::string&) {
    heard += "event" + std::to_string(value);
    return 0;
  });
  // Returns what was called, in order, then ";" if msgHandler emptied the message or "," if a
  // reply or callback is still in it. A code of 3 or a missing reply calls nobody, yet the message
  // is emptied all the same.
  const auto deliver = [&](int what, int code, bool hasReply) {
    Message message;
    message.what = what;
    message.code = code;
    if (hasReply) message.obj = engine::Held<engine::Counted>::adopt(new engine::Counted);
    message.callback = [&heard](int result) { heard += "callback" + std::to_string(result); };
    logic->msgHandler(&message);
    heard += message.obj || message.callback ? "," : ";";  // "," is left alone, for its owner
    return std::exchange(heard, "");
  };
  EXPECT_EQ(deliver(Command::sign, 0, true), "event0callback0;");
  EXPECT_EQ(deliver(Command::sign, 3, true), ";");
  EXPECT_EQ(deliver(Command::sign, 0, false), ";");
  constexpr int kOfANewServer = 1999;
  EXPECT_EQ(deliver(kOfANewServer, 0, true), "callback0;");
  EXPECT_EQ(deliver(999, 0, true), ",");
  EXPECT_EQ(deliver(Message::kTaskDone, 0, true), ",");
  logic->msgHandler(nullptr);
}

TEST(Logic, SoundSwitchesGoToThePlayerAndToTheSound) {
  FreshLogic logic;
  std::vector<int> calls;
  screenHooks().audio_bg_enable = [&](int mode) { calls.push_back(mode); };
  // 10 and 20 keep the effects apart from the music modes in one list.
  screenHooks().audio_sound_enable = [&](bool on) { calls.push_back(on ? 10 : 20); };
  logic->setMusicOnOff(2);
  logic->setMusicEffectOnOff(2);
  logic->setMusicEffectOnOff(1);
  EXPECT_THAT(calls, ElementsAre(2, 20, 10));
  EXPECT_EQ(logic->player.getswmusic(), 2);
  EXPECT_EQ(logic->player.getsweffect(), 1);
}

TEST(Logic, LaunchIsTimedAndReportedOnce) {
  FreshLogic logic;
  EXPECT_EQ(Logic::reclaunchtime(0), 0);
  engine::advanceTestClock(7000);
  EXPECT_EQ(Logic::reclaunchtime(1), 7);
  EXPECT_FALSE(logic->isreclaunchtime());
  logic->setreclaunchtime();
  logic.restart();
  // The mark comes from a file, so it is back only after loaddata().
  EXPECT_FALSE(logic->isreclaunchtime());
  logic->loaddata();
  EXPECT_TRUE(logic->isreclaunchtime());
}

TEST(Logic, FailuresCountUntilALevelIsPassed) {
  FreshLogic logic;
  logic->failCount = 3;
  EXPECT_EQ(logic->getFailCounts(1), 3);
  logic->passList.parse2("1#1#1");
  EXPECT_EQ(logic->getFailCounts(1), 0);
}

TEST(Logic, TheEnglishEditionHasOneSocialLogin) {
  EXPECT_EQ(Logic::defaultSocialType(), 1);
  Logic::setEn(1);
  EXPECT_EQ(Logic::defaultSocialType(), 3);
  // The edition is static and would stay set for later tests.
  Logic::setEn(0);
}

}  // namespace
