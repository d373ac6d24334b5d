/*
 * Checks in a child process that exit() does not destroy a CSingleton: its destructor would turn
 * exit code 0 into 1.
 */
#include "framework/singleton.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

struct Kept : CSingleton<Kept> {
  ~Kept() { std::_Exit(1); }
};

TEST(SingletonDeathTest, LivesToTheVeryEnd) {
  const auto run = [] {
    Kept::getInstance();
    std::exit(0);
  };
  EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

}  // namespace
