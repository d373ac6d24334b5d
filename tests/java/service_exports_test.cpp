/*
 * Reads the native declarations out of Java source files and looks up a C symbol for each in the
 * running program, under two class names, so that a missing export is found without calling it.
 */
#include <dlfcn.h>

#include <fstream>
#include <regex>

#include "tests/java/services.h"

// Java finds a missing native only when it calls it.
TEST_F(ServiceTest, EveryNativeOfTheStandInIsExportedUnderBothNames) {
  // For the class "a/B" and the method "run" this gives "Java_a_B_run".
  const auto symbol = [](std::string javaClass, const std::string& method) {
    std::ranges::replace(javaClass, '/', '_');
    return "Java_" + javaClass + "_" + method;
  };
  const struct {
    std::string first, second;
    int natives;
  } classes[] = {
      {"com/quimbel/core/kinetic/jni/ADNative", "androidx/appcompat/app/nat/tq/ANat", 40},
      {"com/quimbel/pay/manager/PayManagerNative", "androidx/appcompat/app/nat/tqn/PMNat", 5},
      {"com/quimbel/social/SocialManagerNative", "androidx/appcompat/app/nat/tqn/SMNat", 6},
  };
  const std::regex declaration(R"(static native \w+ (\w+)\()");
  for (const auto& [first, second, natives] : classes) {
    std::ifstream source("host/java/" + first + ".java");
    int found = 0;
    for (std::string line; std::getline(source, line);) {
      std::smatch method;
      if (!std::regex_search(line, method, declaration)) continue;
      ++found;
      for (const std::string& name : {symbol(first, method[1]), symbol(second, method[1])})
        EXPECT_TRUE(dlsym(RTLD_DEFAULT, name.c_str())) << name;
    }
    // A source that cannot be opened, or a declaration that the pattern does not match, would
    // otherwise pass unnoticed. A new native needs its number raised here.
    EXPECT_EQ(found, natives) << first;
  }
}
