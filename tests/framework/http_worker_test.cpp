/*
 * Sends requests to a small server on the local machine and checks that the body comes back as a
 * string, whatever the status, and that a failed request gives an empty one.
 */
#include "framework/http_worker.h"

#include <gtest/gtest.h>

#include "tests/source/pelora/core/loopback_server.h"

namespace {

TEST(HttpWorker, GivesTheBodyWhateverTheStatus) {
  LoopbackServer<> loopback;
  // The target page answers GET alone, so a redirected POST has to be followed by a GET to
  // succeed.
  loopback.server.Get("/moved", [](const auto&, auto& reply) { reply.set_redirect("/page"); });
  loopback.server.Post("/moved", [](const auto&, auto& reply) { reply.set_redirect("/page"); });
  // The explicit length keeps the zero byte, which shows that bodies are not cut as C strings.
  loopback.server.Get(
      "/page", [](const auto&, auto& reply) { reply.set_content(std::string("a\0b", 3), "text/plain"); });
  loopback.server.Get("/error", [](const auto&, auto& reply) {
    reply.status = 500;
    reply.set_content("broken", "text/plain");
  });
  loopback.server.Post("/echo", [](const auto& request, auto& reply) {
    reply.set_content('<' + request.body + '>', "text/plain");
  });
  loopback.start();
  EXPECT_EQ(HttpWorker::http_get(loopback.url("/moved")), std::string("a\0b", 3));
  EXPECT_EQ(HttpWorker::http_post(loopback.url("/moved"), "x"), std::string("a\0b", 3));
  // An error page is handed over like any other, so callers cannot tell the status from the
  // result.
  EXPECT_EQ(HttpWorker::http_get(loopback.url("/error")), "broken");
  EXPECT_EQ(HttpWorker::http_post(loopback.url("/echo"), std::string_view("x\0y", 3)),
            std::string("<x\0y>", 5));
  EXPECT_EQ(HttpWorker::http_post(loopback.url("/echo"), {}), "<>");
}

TEST(HttpWorker, FailuresGiveNothing) {
  EXPECT_EQ(HttpWorker::http_get("http://127.0.0.1:1/"), "");
  EXPECT_EQ(HttpWorker::http_get("no url"), "");
  // Other schemes are refused even though the HTTP library might be able to read local files.
  EXPECT_EQ(HttpWorker::http_get("file:///etc/hostname"), "");
}

}  // namespace
