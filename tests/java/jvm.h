#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

// A test with Java in the process and the phone's classes in it (host/java). Each test begins
// without calls and with the usual answers. Methods are named "Class.method", by the long name of
// their class; a test that calls natives does it through Java, by engine::java::call.
class JavaTest : public testing::Test {
 protected:
  JavaTest();

  // All calls that reached Java since the last time: Class.method("text", 1).
  static std::vector<std::string> takeCalls();
  static void answer(const std::string& method, const std::string& value);
  static void answerNull(const std::string& method);
  static void makeThrow(const std::string& method);

  static std::string dataFolder();  // the phone's writable folder, ending with "/"

  // How a configuration came out is told to Java's class under its first name only.
  static bool hearsLoadResults();
};
