/*
 * Runs the HTTP client against a server in the same process, with routes for a good answer, an
 * error, an endless body, a redirect and a delayed answer. Callbacks arrive as posted functions,
 * so a test hears nothing until it calls runPosted, which runUntil does between its checks.
 * letSlowGo_ holds back the delayed route until a test sets it, and so fixes the order of the
 * answers.
 */
#include "engine/http/http_client.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/post.h"

namespace engine {
namespace {

using namespace std::chrono_literals;

class HttpClientTest : public testing::Test {
 protected:
  HttpClientTest() {
    server_.Get("/head.png", [](const auto&, auto& answer) {
      answer.set_content(std::string("\x89PNG\0\1", 6), "image/png");
    });
    server_.Get("/missing", [](const auto&, auto& answer) {
      answer.status = 404;
      answer.set_content("no such page", "text/plain");
    });
    server_.Get("/endless", [](const auto&, auto& answer) {
      answer.set_chunked_content_provider("image/png", [](size_t, httplib::DataSink& sink) {
        static const std::string piece(1 << 20, 'x');
        // Nothing marks the body as finished, so it goes on until write fails because the client
        // has hung up.
        return sink.write(piece.data(), piece.size());
      });
    });
    server_.Get("/moved", [](const auto&, auto& answer) { answer.set_redirect("/head.png"); });
    server_.Get("/slow", [this](const auto&, auto& answer) {
      slowAsked_ = true;
      while (!letSlowGo_) std::this_thread::sleep_for(1ms);
      answer.set_content("late", "text/plain");
    });
    server_.set_keep_alive_max_count(1);  // else stopping waits for idle connections
    // The system picks a free port. Binding before the thread starts makes the address known
    // before any test asks for it.
    base_ = "http://127.0.0.1:" + std::to_string(server_.bind_to_any_port("127.0.0.1"));
    thread_ = std::thread([this] { server_.listen_after_bind(); });
  }
  // The slow route is released first: a handler still waiting in it would keep the server from
  // ending, and join would hang.
  ~HttpClientTest() override {
    letSlowGo_ = true;
    server_.stop();
    thread_.join();
  }

  // Runs posted functions, as the frames do, until the condition holds.
  template <class Condition>
  static bool runUntil(Condition holds, std::chrono::milliseconds limit = 10s) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!holds() && std::chrono::steady_clock::now() < end) {
      runPosted();
      std::this_thread::sleep_for(1ms);
    }
    // Asks once more, so a condition met in the last round counts even when the time is up.
    return holds();
  }

  // The client is declared last and so destroyed first, before the locals its callback writes to.
  // After a timeout the result is still a default answer.
  HttpAnswer fetch(const std::string& url) {
    HttpAnswer result;
    bool answered = false;
    HttpClient client;
    client.get(url, "GET_IMAGE", [&](const HttpAnswer& answer) {
      result = answer;
      answered = true;
    });
    EXPECT_TRUE(runUntil([&] { return answered; })) << url;
    return result;
  }

  httplib::Server server_;
  std::string base_;
  std::thread thread_;
  // Both flags are atomic because route handlers run on server threads while the test reads or
  // sets them on its own.
  std::atomic<bool> slowAsked_ = false;
  std::atomic<bool> letSlowGo_ = false;
};

TEST_F(HttpClientTest, FetchesBytesAndTellsFailuresApart) {
  const HttpAnswer image = fetch(base_ + "/head.png");
  EXPECT_TRUE(image.succeeded);
  EXPECT_EQ(image.status, 200);
  EXPECT_EQ(image.tag, "GET_IMAGE");
  EXPECT_EQ(image.data, std::string("\x89PNG\0\1", 6));
  EXPECT_EQ(fetch(base_ + "/moved").data, image.data);

  const HttpAnswer missing = fetch(base_ + "/missing");
  EXPECT_FALSE(missing.succeeded);
  EXPECT_EQ(missing.status, 404);

  // The client has to give up by itself within the ten seconds that runUntil allows.
  EXPECT_FALSE(fetch(base_ + "/endless").succeeded);
  for (const std::string url : {"http://127.0.0.1:1/", "file:///etc/hostname", "", "no url at all"}) {
    const HttpAnswer answer = fetch(url);
    EXPECT_FALSE(answer.succeeded) << url;
    // No HTTP answer came, so the status stays 0, which tells these failures from the 404 above.
    // The file URL must fail too.
    EXPECT_EQ(answer.status, 0) << url;
    EXPECT_EQ(answer.data, "") << url;
  }
}

TEST_F(HttpClientTest, GivesUpWhatTakesTooLong) {
  // Both ask for the held route. Only the callback of hasty, after its limit of one second,
  // releases it, so "late" can only come second.
  HttpClient patient, hasty({.seconds = 1});
  std::string order;
  patient.get(base_ + "/slow", "", [&](const HttpAnswer& answer) { order += answer.data; });
  hasty.get(base_ + "/slow", "", [&](const HttpAnswer& answer) {
    order += answer.succeeded ? "in time," : "given up,";
    letSlowGo_ = true;
  });
  EXPECT_TRUE(runUntil([&] { return order.ends_with("late"); }));
  EXPECT_EQ(order, "given up,late");
}

TEST_F(HttpClientTest, RunsSeveralAtOnceAndAnAnswerMayStartTheNext) {
  HttpClient client;
  std::string order;
  // Asked first but answered last: the route is released in the third callback, so a client that
  // took one request at a time would never get past this one.
  client.get(base_ + "/slow", "slow", [&](const HttpAnswer& answer) { order += answer.tag; });
  client.get(base_ + "/head.png", "first", [&](const HttpAnswer& answer) {
    order += answer.tag + ",";
    client.get(base_ + "/head.png", "next", [&](const HttpAnswer& next) {
      order += next.tag + ",";
      letSlowGo_ = true;
    });
  });
  EXPECT_EQ(order, "");  // never inside the call
  EXPECT_TRUE(runUntil([&] { return order.ends_with("slow"); }));
  EXPECT_EQ(order, "first,next,slow");
}

TEST_F(HttpClientTest, NoCallbackAfterTheClientHasGone) {
  bool called = false;
  auto client = std::make_unique<HttpClient>();
  client->get(base_ + "/slow", "", [&](const HttpAnswer&) { called = true; });
  ASSERT_TRUE(runUntil([&] { return slowAsked_.load(); }));
  letSlowGo_ = true;
  std::this_thread::sleep_for(100ms);  // the answer is posted but has not run
  client.reset();
  // Running posted functions for another 100 ms gives a callback that was wrongly kept its chance
  // to show.
  EXPECT_FALSE(runUntil([&] { return called; }, 100ms));

  // A callback may destroy its own client; the other answers are dropped then.
  int answers = 0;
  client = std::make_unique<HttpClient>();
  for (int i = 0; i < 3; ++i)
    client->get(base_ + "/head.png", "", [&](const HttpAnswer&) {
      ++answers;
      client.reset();
    });
  EXPECT_TRUE(runUntil([&] { return answers > 0; }));
  // Three answers were asked for, but the first one destroys the client, so the count stays at 1.
  EXPECT_FALSE(runUntil([&] { return answers > 1; }, 100ms));
}

}  // namespace
}  // namespace engine
