#include <gmock/gmock.h>

#include "source/pelora/core/java_call.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

using RealNameNatives = JavaTest;

TEST_F(RealNameNatives, GiveTheAge) {
  using pelora::callJava, pelora::coreClass;
  const ServedSdk server({.now = [] { return 1'700'000'000; }});
  EXPECT_EQ(callJava<std::string>(coreClass, "nativeCertification", {"李雷", "000000200001010000"}), "23");
  EXPECT_THAT(server.lastText("/realAuth/v2"), testing::HasSubstr("&name=李雷&"));
  EXPECT_EQ(callJava<std::string>(coreClass, "nativeCheckCardID"), "23");
}
