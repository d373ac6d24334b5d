/*
 * Compares signatures with known results and checks the length, alphabet and repeatability of
 * random strings under a test clock.
 */
#include "source/pelora/core/signing.h"

#include <gtest/gtest.h>

#include "engine/base/clock.h"
#include "source/pelora/core/sdk_settings.h"

namespace pelora {
namespace {

TEST(Signing, SignsParametersThatHaveAValue) {
  // Empty values are left out, "B" sorts before "a" by byte value, and the key goes last.
  EXPECT_EQ(signParams({{"a", "1"}, {"empty", ""}, {"B", "2"}}, "k"),
            "FE96F3790EA29E846BC72B1A3C34CFB7");                                // "B=2&a=1&key=k"
  EXPECT_EQ(signParams({{"a", ""}}, "k"), "4B85A6894E0FDB0B6F6E58870839FDAF");  // "key=k"
}

TEST(Signing, TiesATextToANumber) {
  sdkSettings().signConstant = "12345678";
  EXPECT_EQ(generateSign("text", -7), "fe9312d503fdc35906cbff4e6107e184");
}

TEST(Signing, RandomStringDependsOnTheSecond) {
  engine::setTestClock(1'700'000'000'000);
  const std::string text = randomString(100);
  EXPECT_EQ(text.size(), 100u);
  EXPECT_EQ(text.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"),
            text.npos);
  // Within one second the text repeats; 1000 ms later it differs.
  EXPECT_EQ(randomString(100), text);
  engine::advanceTestClock(1000);
  EXPECT_NE(randomString(100), text);
  EXPECT_EQ(randomString(0), "");
  EXPECT_EQ(randomString(-1), "");
  // The test clock would otherwise stay set for later tests.
  engine::useRealClock();
}

}  // namespace
}  // namespace pelora
