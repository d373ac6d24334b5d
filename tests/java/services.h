#pragma once

#include <gmock/gmock.h>

#include "engine/java/call.h"
#include "source/pelora/core/java_call.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

// For the services whose Java side answers late: here it does so only in answerAll().
class ServiceTest : public JavaTest {
 protected:
  ServiceTest() { engine::java::call("phone/Phone", "stepAnswers"); }

  static void answerAll() {
    settle();
    engine::java::call("phone/Phone", "settle");
    settle();
  }

  // The calls of one class since the last time, without its name.
  static std::vector<std::string> callsOf(const std::string& javaClass) {
    std::vector<std::string> calls;
    for (const std::string& call : takeCalls()) {
      if (call.starts_with(javaClass + ".")) calls.push_back(call.substr(javaClass.size() + 1));
    }
    return calls;
  }
};
