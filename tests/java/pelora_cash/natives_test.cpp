#include <gmock/gmock.h>

#include "engine/java/environment.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

namespace {

using pelora::callJava;
using testing::AllOf;
using testing::Contains;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

constexpr const char* cashClass = "com/quimbel/core/kinetic/jni/CashNative";

class CashNatives : public JavaTest {
 protected:
  ~CashNatives() override { callJava(cashClass, "nativeSetDomainType", {0}); }

  static auto result(const char* codeAndType) {
    return Contains(AllOf(StartsWith("CashNative.responseCashCallBack("), EndsWith(codeAndType)));
  }
  static std::vector<std::string> callsAfterwards() { return settle(), takeCalls(); }

  ServedSdk server;
};

}  // namespace

TEST_F(CashNatives, EachRequestsResultReachesJava) {
  callJava(cashClass, "nativeGetCashCfg");
  EXPECT_THAT(callsAfterwards(), result(", 0, 2)"));
  callJava(cashClass, "nativeCustomerEvent", {"opened", "twice"});
  EXPECT_THAT(callsAfterwards(), result(", 0, 0)"));
  callJava(cashClass, "nativeReportBalance", {120, 3});
  EXPECT_THAT(callsAfterwards(), result(", 0, 1)"));

  JNIEnv* env = pelora::JniHelper::getEnv();
  const engine::java::LocalFrame frame(env);
  const jclass natives = pelora::JniHelper::envfindClass(env, cashClass);
  const jmethodID withdraw =
      env->GetStaticMethodID(natives, "nativeCashMoney", "(ILjava/lang/String;Ljava/lang/String;IF)V");
  for (const char* expected : {", 0, 3)", ", 1, 3)"}) {  // the balance covers it once
    env->CallStaticVoidMethod(natives, withdraw, 7, env->NewStringUTF("me"), nullptr, 1, 1.0);
    ASSERT_FALSE(engine::java::clearException(env));
    EXPECT_THAT(callsAfterwards(), result(expected));
  }
  EXPECT_THAT(server.lastText("/redpackwithdraw/v4"),
              AllOf(HasSubstr(R"("amount": "1.00")"), HasSubstr(R"("type": "7")"), HasSubstr("alipay")));
}

TEST_F(CashNatives, TheOtherDomainMovesAllButEvents) {
  const host::SdkServer second({});
  pelora::sdkSettings().secondCashServer = second.address();
  for (const int domainType : {5, -3}) {
    callJava(cashClass, "nativeSetDomainType", {domainType});
    callJava(cashClass, "nativeReportBalance", {domainType, 0});
    callJava(cashClass, "nativeCustomerEvent", {"a", "b"});
  }
  settle();
  EXPECT_THAT(second.arrived("/diamondtotalpoint/v4", 1).at(0).text, HasSubstr(R"("redBalance": "5")"));
  EXPECT_THAT(server.lastText("/diamondtotalpoint/v4"), HasSubstr(R"("redBalance": "-3")"));
  EXPECT_EQ(server.arrived("/v2/eventpostpoint").size(), 2u);
}
