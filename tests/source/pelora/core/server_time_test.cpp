/*
 * Feeds chosen replies to getServerTime() and getServerTimeMicros() through a loopback server set
 * as the configuration server.
 */
#include "source/pelora/core/server_time.h"

#include <gtest/gtest.h>

#include "source/pelora/core/sdk_settings.h"
#include "tests/source/pelora/core/loopback_server.h"

namespace pelora {
namespace {

TEST(ServerTime, TakesWhatTheServerSays) {
  int status = 200;
  std::string body;
  LoopbackServer<> server;
  // The handler reads both variables by reference, so each case changes the reply without a new
  // route.
  server.server.Get("/getTime", [&](const httplib::Request&, httplib::Response& response) {
    response.status = status;
    response.set_content(body, "text/plain");
  });
  server.start();
  sdkSettings().configServer = server.url("");

  // Differs from every expected result and so shows whether a call wrote to its argument.
  constexpr long long untouched = -99;
  const struct {
    int status;
    const char* body;
    long long seconds, micros;
  } cases[] = {
      {200, " 1700000000\n", 1700000000, 1700000000000000},
      {200, "0", 0, untouched},
      {200, "-5", -5, untouched},
      {200, "<html>", 0, untouched},
      {200, "9223372036854775807", 9223372036854775807, untouched},
      {503, "1700000000", untouched, untouched},
  };
  for (const auto& expected : cases) {
    status = expected.status;
    body = expected.body;
    long long seconds = untouched;
    long long micros = untouched;
    EXPECT_EQ(getServerTime(seconds), expected.seconds > 0) << body;
    EXPECT_EQ(seconds, expected.seconds) << body;
    EXPECT_EQ(getServerTimeMicros(micros), expected.micros != untouched) << body;
    EXPECT_EQ(micros, expected.micros) << body;
  }
  sdkSettings() = {};
}

}  // namespace
}  // namespace pelora
