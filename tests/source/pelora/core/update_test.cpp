#include "source/pelora/core/update.h"

#include <gtest/gtest.h>

#include "engine/base/background_work.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/pelora/core/loopback_server.h"

namespace pelora {
namespace {

TEST(Update, KeepsWhatTheServerSaid) {
  int status = 200;
  std::string body;
  std::string asked;
  LoopbackServer<> server;
  server.server.Get("/upac/v1", [&](const httplib::Request& request, httplib::Response& response) {
    asked = request.target;
    response.status = status;
    response.set_content(body, "text/plain");
  });
  server.start();
  sdkSettings().configServer = server.url("");

  // The record lives as long as the process.
  body = R"({"response": {"version": "", "downurl": "", "tips": "", "flag": 0}})";
  Update::check();
  ASSERT_TRUE(engine::BackgroundWork::waitFor(0, std::chrono::seconds(30)));

  const struct {
    int status;
    const char* body;
    const char *version, *downurl, *tips;
    int flag;
  } cases[] = {
      {404, R"({"response": {"version": "9"}})", "", "", "", 0},
      {200, "", "", "", "", 0},
      {200, "<html>", "", "", "", 0},
      {200, "[1, 2]", "", "", "", 0},
      {200, R"({"version": "9"})", "", "", "", 0},
      {200,
       R"({"response": {"version": "2.0", "downurl": "https://a/b", "tips": "new", "flag": 1, "more": {}}})",
       "2.0", "https://a/b", "new", 1},
      {200, R"({"response": {"tips": "newer"}})", "2.0", "https://a/b", "newer", 1},
      {200, R"({"response": {"flag": "3"}})", "2.0", "https://a/b", "newer", 1},
      {200, R"({"response": {"flag": "2x"}})", "2.0", "https://a/b", "newer", 2},
      {200, R"({"response": {"flag": "x"}})", "2.0", "https://a/b", "newer", 0},
  };
  for (const auto& expected : cases) {
    status = expected.status;
    body = expected.body;
    Update::check();
    ASSERT_TRUE(engine::BackgroundWork::waitFor(0, std::chrono::seconds(30)));
    const AppUpdateInfo info = Update::getUpdateInfo();
    EXPECT_EQ(info.version, expected.version) << body;
    EXPECT_EQ(info.downurl, expected.downurl) << body;
    EXPECT_EQ(info.tips, expected.tips) << body;
    EXPECT_EQ(info.flag, expected.flag) << body;
  }
  EXPECT_EQ(asked, "/upac/v1?p=&v=&imei=&lsn=&pid=");  // no device here that would tell
  sdkSettings() = {};
}

}  // namespace
}  // namespace pelora
