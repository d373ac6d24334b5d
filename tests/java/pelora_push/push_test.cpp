/*
 * Tests the push manager in both directions. One test reads, from the recorded calls, what C++
 * requests look like when they arrive in Java; the other lets Java send two messages and runs the
 * tasks they post by hand.
 */
#include "source/pelora/core/main_thread.h"
#include "source/pelora/push/push_manager.h"
#include "tests/java/services.h"

using pelora::push::PushManager;
using testing::ElementsAre;
using Push = ServiceTest;

TEST_F(Push, LabelsReachJavaButNoEmptySet) {
  PushManager::init(true);
  PushManager::addTag({"a", "b"});
  // Leaves no trace in the list below, which has one addTag for the two made here.
  PushManager::addTag({});
  PushManager::removeTag({"a"});
  PushManager::resetTag();
  PushManager::addAlias("me", 2);
  PushManager::setDisplayNotificationNumber(3);
  EXPECT_THAT(callsOf("PHManagetNative"),
              ElementsAre("addTag({a=a, b=b})", "removeTag({a=a})", "resetTag()", R"(addAlias("me", 2))",
                          "setDisplayNotificationNumber(3)"));
}

TEST_F(Push, ActionsAndExtrasBothReachTheActionCallbackOnTheMainThread) {
  constexpr const char* kClass = "com/libPH/PHManagetNative";
  std::vector<pelora::Task> posted;
  pelora::setMainThreadDispatcher([&](pelora::Task task) { posted.push_back(task); });
  std::string heard;
  PushManager::setCustomActionCallback([&](PushManager::Values values) { heard += values["k"]; });
  PushManager::setCustomExtraCallback([](PushManager::Values) { FAIL(); });
  pelora::callJava(kClass, "tapMessage", {"k=action"});
  answerAll();
  pelora::callJava(kClass, "nativeSetCustomerExtra", {"k=extra-"});
  for (const pelora::Task& task : posted) task();
  EXPECT_EQ(heard, "extra-action");
  // The callback writes to heard and the dispatcher to posted, both locals of this test, so both
  // must go before it ends.
  PushManager::setCustomActionCallback(nullptr);
  pelora::setMainThreadDispatcher(nullptr);
}
