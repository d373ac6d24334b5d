/*
 * Plays the Java side of the promotion module against a local server and looks at two outcomes:
 * the load result that Java is told after each download, and the click report that the server
 * receives. The order matters, as the good reply at the end supplies the configuration that is
 * then read.
 */
#include <gmock/gmock.h>

#include "engine/java/call.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

using PromotionNatives = JavaTest;
using engine::java::call;
using testing::Contains;

TEST_F(PromotionNatives, JavaHearsOfDownloadsAndReadsTheOneInForce) {
  if (!hearsLoadResults()) GTEST_SKIP();
  constexpr const char* natives = "com/pelora/xyx/XYXNative";
  ServedSdk server;
  const auto download = [](const std::string& url) {
    pelora::XYXManager::getInstance()->downloadRemoteConfig(url);
    settle();
    return takeCalls();
  };
  const std::string url = pelora::sdkSettings().promotionUrl;
  call(natives, "init");
  EXPECT_THAT(download(""), Contains("CoreNative.cfgLoaded(2, 4)"));
  // This reply arrives but is no configuration, and Java hears the same 4 as for the empty
  // address.
  server.answer(ServedSdk::promotionPath, "<html/>");
  EXPECT_THAT(download(url), Contains("CoreNative.cfgLoaded(2, 4)"));
  server.restore(ServedSdk::promotionPath);
  EXPECT_THAT(download(url), Contains("CoreNative.cfgLoaded(2, 0)"));
  EXPECT_THAT(call<std::string>(natives, "nativeGetConfigString"), testing::HasSubstr("/promotion/click"));

  call(natives, "exposure", {server.address() + "/promotion/click", "a/Icon.png"});
  EXPECT_EQ(server.lastText("/promotion/click"), "t=icon&k=desktop");
}
