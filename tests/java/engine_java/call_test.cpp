/*
 * Checks calls from C++ to Java methods by class and name: arguments arrive whole, answers come
 * back, and a method that is missing or throws gives 0. The tests prepare answers first and then
 * compare takeCalls() with what should have reached Java. Those helpers use the same call()
 * themselves.
 */
#include "engine/java/call.h"

#include <gmock/gmock.h>

#include <clocale>
#include <thread>

#include "tests/java/jvm.h"

using engine::java::call;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* activity = "com/quimbel/game/GameActivity";
constexpr const char* offers = "com/quimbel/game/Offers";

class JavaCall : public JavaTest {};

}  // namespace

TEST_F(JavaCall, PassesArgumentsInOrderAndWhole) {
  // The second text ends in two bytes of a three-byte UTF-8 character, which are dropped on the
  // way.
  call(activity, "ktplayupdatainfo", {"名字😀", std::string("cut \xE4\xB8"), -5});
  call("com/quimbel/game/AndroidBridge", "openAd", {"banner", 1, 2, 3, 4});
  EXPECT_THAT(takeCalls(), ElementsAre("GameActivity.ktplayupdatainfo(\"名字😀\", \"cut \", -5)",
                                       "AndroidBridge.openAd(\"banner\", 1, 2, 3, 4)"));
}

TEST_F(JavaCall, GivesWhatJavaAnswers) {
  answer("Offers.getAddupLoginDays", "-7");
  EXPECT_EQ(call<int>(offers, "getAddupLoginDays"), -7);
}

TEST_F(JavaCall, MissingIsNoCallAndLeavesTheNextOneWorking) {
  EXPECT_EQ(call<int>("com/quimbel/game/Nothing", "getAddupLoginDays"), 0);
  EXPECT_EQ(call<int>(offers, "getNothing"), 0);
  EXPECT_EQ(call<int>(offers, "getAddupLoginDays", {"too much"}), 0);
  EXPECT_THAT(takeCalls(), IsEmpty());
  // 1 is the usual answer, so the failed lookups left no exception pending.
  EXPECT_EQ(call<int>(offers, "getAddupLoginDays"), 1);
}

TEST_F(JavaCall, AThrowingMethodGivesZero) {
  answer("Offers.getAddupLoginDays", "3");
  makeThrow("Offers.getAddupLoginDays");
  EXPECT_EQ(call<int>(offers, "getAddupLoginDays"), 0);
  EXPECT_EQ(call<int>(offers, "getContiousLoginDays"), 1);
}

TEST_F(JavaCall, WorksOnAnyThread) {
  // A thread that Java doesn't know must be attached before it can use JNI. Joining each one keeps
  // the order of calls certain.
  std::thread([] { call(offers, "openRankDialog"); }).join();
  std::thread([] { call(offers, "postLevelData", {1, 2, 3, 4}); }).join();
  EXPECT_THAT(takeCalls(), ElementsAre("Offers.openRankDialog()", "Offers.postLevelData(1, 2, 3, 4)"));
}

// Java takes over the form of numbers from the user's language, in which "0.5" may be "0,5".
TEST_F(JavaCall, NumbersKeepTheirDecimalPoint) { EXPECT_STREQ(std::setlocale(LC_NUMERIC, nullptr), "C"); }
