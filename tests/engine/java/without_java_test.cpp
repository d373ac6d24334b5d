/*
 * Without a Java environment a call gives the empty value of its result type, here 0 or an empty
 * string.
 */
#include <gtest/gtest.h>

#include "engine/java/call.h"
#include "engine/java/environment.h"

TEST(WithoutJava, EveryCallCountsAsMissing) {
  EXPECT_EQ(engine::java::environment(), nullptr);
  EXPECT_EQ(engine::java::call<int>("com/quimbel/game/Offers", "getAddupLoginDays"), 0);
  EXPECT_EQ(engine::java::call<std::string>("phone/Phone", "takeCalls", {"text", 1}), "");
  engine::java::call("com/quimbel/game/Offers", "openRankDialog");
}
