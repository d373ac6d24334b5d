#include "source/pelora/core/update.h"

#include <gmock/gmock.h>

#include <latch>

#include "source/pelora/core/sdk_settings.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/pelora/core/loopback_server.h"

namespace {

using UpdateTest = JavaTest;

void waitForChecks(const LogLines& lines) {
  while (!lines.has("ThreadPool total 10, task 0")) std::this_thread::yield();
}

std::vector<std::string> updatesIn(std::vector<std::string> calls) {
  std::erase_if(calls, [](const std::string& call) { return call.find("doUpdate") == call.npos; });
  return calls;
}

}  // namespace

TEST_F(UpdateTest, HandsTheAnswerToJava) {
  std::string asked;
  LoopbackServer<> server;
  server.server.Get("/upac/v1", [&](const httplib::Request& request, httplib::Response& response) {
    asked = request.target;
    response.set_content(R"({"response": {"flag": "3"}})", "text/plain");
  });
  server.start();
  pelora::sdkSettings().configServer = server.url("");
  LogLines lines;
  pelora::Update::check();
  waitForChecks(lines);
  EXPECT_THAT(updatesIn(takeCalls()), testing::ElementsAre("CoreNative.doUpdate({flag=3})"));
  EXPECT_THAT(asked,
              testing::MatchesRegex("/upac/v1\\?p=com.quimbel.game&v=1.0.0&imei=.*&lsn=.+&pid=desktop"));
}

// The class that the first check found goes with the first report.
TEST_F(UpdateTest, ReportsOnceForTwoChecksAtOnce) {
  std::latch bothAsked(2);
  LoopbackServer<> server;
  server.server.Get("/upac/v1", [&](const httplib::Request&, httplib::Response& response) {
    bothAsked.arrive_and_wait();
    response.set_content(R"({"response": {"tips": "new"}})", "text/plain");
  });
  server.start();
  pelora::sdkSettings().configServer = server.url("");
  LogLines lines;
  pelora::Update::check();
  pelora::Update::check();
  waitForChecks(lines);
  EXPECT_EQ(updatesIn(takeCalls()).size(), 1u);
}
